/*
 * Looks for hotels in Goa as a family and as an agent, and checks that an unfinished search
 * survives a reload. The family narrows the list, picks a hotel from the map, reads its details
 * and goes on to the booking. The agent collects three hotels, adds a markup and mails them. Both
 * rely on searchGoa, which returns once all 250 hotels are in.
 */
import { expect, test, type Page } from '@playwright/test'
import { checkScreen } from './check_screen'
import { searchGoa } from './hotels'
import { signInAgent, tap, tapOn, tapOnTop } from './steps'

const cards = (page: Page) => page.getByRole('article')

test('a family of five compares hotels in Goa on the map and takes a room with breakfast', async ({
  page,
}) => {
  await page.goto('/#/HotelSearch')
  await expect(page.getByRole('button', { name: 'Search Hotel' })).toBeVisible()
  await checkScreen(page)
  await searchGoa(page)
  await expect(page.getByRole('heading', { name: 'Panaji' })).toContainText('2 Rooms, 5 Guests')
  await checkScreen(page)

  await tap(page, 'Filter')
  await page.getByRole('checkbox', { name: 'Swimming Pool' }).tap()
  await tap(page, '4 Star')
  // Before filtering, the button would offer all 250 hotels. The negated check waits until the
  // number on it has changed.
  await expect(page.getByRole('button', { name: /^Show \d+ hotels/ })).not.toHaveText(/ 250 /)
  await checkScreen(page)
  await tap(page, /^Show \d+ hotels/)

  await tap(page, 'View on Map')
  await expect(page.getByText('250 Hotels Found')).toBeVisible()
  // The zoom controls are buttons of the map too; the pattern leaves out names that begin with
  // Zoom.
  const pin = page
    .getByRole('region', { name: 'Map' })
    .getByRole('button', { name: /^(?!Zoom)/ })
    .last()
  // The pin is opened with the keyboard, so this also checks that it can take the focus and
  // answers to Enter.
  await pin.focus()
  await pin.press('Enter')
  await expect(page.getByRole('button', { name: 'Select', exact: true })).toBeVisible()
  await checkScreen(page)
  await tap(page, 'Select')

  const hotel = page.getByRole('dialog')
  await expect(hotel.getByRole('tab', { name: 'Home' })).toBeVisible()
  await tap(page, 'Cancellation Policy')
  await expect(page.getByText('Times are local.')).toBeVisible()
  await checkScreen(page)
  await tapOnTop(page, 'Close')
  // Home comes last, and the room is booked from there.
  for (const tab of ['Photo', 'Amenties', 'Map', 'Home']) {
    await hotel.getByRole('tab', { name: tab }).tap()
    await checkScreen(page)
  }
  await tap(page, /^Book Now: .*Breakfast/)
  await expect(page).toHaveURL(/HotelBooking/)
})

test('an agent sends a shortlist of three, with a markup that nobody sees', async ({ page }) => {
  await signInAgent(page)
  await page.goto('/#/HotelSearch')
  await searchGoa(page)
  for (const place of [0, 1, 2])
    await tapOn(
      cards(page)
        .nth(place)
        .getByRole('button', { name: /^Shortlist/ }),
    )
  await tap(page, 'Shortlist 3')
  // This amount is not accepted: tapping Email puts the focus back into the field, and the address
  // of the mail stays hidden. With 250 the same tap leads on.
  await page.getByLabel('Markup Amount').fill('49.50')
  await tap(page, 'Email')
  await expect(page.getByLabel('Markup Amount')).toBeFocused()
  await expect(page.getByLabel('To Mail')).toBeHidden()
  await page.getByLabel('Markup Amount').fill('250')
  await tap(page, 'Baga')
  // One distance to Baga for each of the three hotels on the shortlist.
  await expect(page.getByText('Kms · Baga')).toHaveCount(3)
  await checkScreen(page)
  await tap(page, 'Email')
  await page.getByLabel('To Mail').fill('asha@mail.test')
  await checkScreen(page)
  // The wait starts before the tap, since the request may leave immediately. Its body is then read
  // to see what is really mailed.
  const sent = page.waitForRequest(/Shareicket/)
  await tap(page, 'Send Mail')
  expect((await sent).postDataJSON().Content).toContain('Hotel Information')
  await expect(page.getByText('Email Sent Successfully !')).toBeVisible()
})

test('a reload during a search takes it up again', async ({ page }) => {
  await page.goto('/#/HotelSearch')
  await tap(page, 'Search Hotel')
  // A locator is looked up afresh at each use, so the same one serves before and after the reload.
  // Seeing it first makes sure that the reload interrupts a search that is still running.
  const isIncomplete = page.getByText(/Hotels Found · still searching/)
  await expect(isIncomplete).toBeVisible()
  await page.reload()
  await expect(isIncomplete).toBeVisible()
})
