/*
 * Checks how a flight search behaves after its first results: on a change of day, on coming back
 * from a booking, while late answers arrive, and after a failure. The tests compare what the list
 * shows before and after a step, and use countSearches to tell whether the client really asked
 * again.
 */
import { expect, test, type Page } from '@playwright/test'
import { checkScreen } from './check_screen'
import { cards, nameOf, ofFirstFlight, search } from './flight_results'
import { tap } from './steps'

/** Counts the questions to the fare threads from now on. */
function countSearches(page: Page) {
  // The returned function reads the running count at the time of the call, so it can be handed to
  // expect.poll as it is. A URL with anything after 'FlightSearch/Search' is not counted.
  let count = 0
  page.on('request', (request) => void (request.url().endsWith('FlightSearch/Search') && count++))
  return () => count
}

/** How many there are, and those that a screen shows: how far the list is drawn below it changes. */
const firstFlights = async (page: Page) => [
  await page.getByText(/^\d+ flights/).innerText(),
  ...(await cards(page).allInnerTexts()).slice(0, 5),
]

test('another day is searched in place, and the way back shows the same flights without asking', async ({
  page,
}) => {
  await search(page, { child: '0' })
  const day = page.getByRole('navigation', { name: 'Other days' }).getByRole('button')
  // The position of the day marked as current; the button after it is the next day.
  const chosen = await day.evaluateAll((days) => days.findIndex((one) => one.ariaCurrent === 'date'))
  await day.nth(chosen + 1).tap()
  await expect(page.locator('#ModuleName')).toContainText(
    (await day.nth(chosen + 1).innerText()).split('\n')[0]!,
  )
  // The notice has to be seen first. Otherwise the check that it is hidden could pass before the
  // new search had begun.
  await expect(page.getByText('still searching')).toBeVisible()
  await expect(page.getByText('still searching')).toBeHidden({ timeout: 20_000 })

  const found = await firstFlights(page)
  await ofFirstFlight(page, /^Select/).tap()
  await page.waitForURL(/#FlightBooking\/refno=/)
  // The address changes before the client starts afresh there.
  await expect(page.locator('#ModuleName')).toContainText('FLIGHT')
  // This part, 'refno=' and the id, ties the way back to the same search.
  const run = page.url().split('#FlightBooking/')[1]
  const asked = countSearches(page)
  await page.goto(`/#flights/originName=new delhi&destinationName=mumbai&ReSearch=1&${run}`)
  await expect(cards(page).first()).toBeVisible()
  expect(await firstFlights(page)).toEqual(found)
  expect(asked()).toBe(0)
})

test('nothing moves in a list that is in use; what has come in since is a tap away', async ({ page }) => {
  // One thread answers late to this city.
  const open = search(page, { destination: 'IMF' })
  // The search is left running here, so the first card is tapped for and named while answers are
  // still coming in.
  await expect(cards(page).first()).toBeVisible()
  await page.getByRole('status').tap()
  const first = await nameOf(cards(page).first())
  await open
  // The name holds airline and times without the price, so a changed fare alone does not fail
  // this.
  expect(await nameOf(cards(page).first())).toBe(first)
  await tap(page, /more flights$|^Lower fares/)
  await expect(page.getByRole('button', { name: /more flights$|^Lower fares/ })).toBeHidden()
})

test('a search that fails says why and can be tried again or changed', async ({ page }) => {
  await page.goto('/#flights/delhi-gorakhpur')
  await expect(page.getByText('The airline did not answer in time.')).toBeVisible()
  await checkScreen(page)
  const asked = countSearches(page)
  await tap(page, 'Try again')
  // Counting began after the failure, so these five requests belong to the second attempt alone.
  await expect.poll(asked).toBe(5)
  await expect(page.getByText(/^Ref No : FS10/)).toBeVisible()
  await page.getByRole('status').getByRole('button', { name: 'Modify Search' }).tap()
  await expect(page.getByRole('dialog').getByText('GORAKHPUR')).toBeVisible()
  await checkScreen(page)
})
