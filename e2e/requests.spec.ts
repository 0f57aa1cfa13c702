/*
 * Covers two ways to ask for flights other than the plain search: an offer that carries its
 * discount into the search, and a fare request for a group. Both fill in cities and dates through
 * the same two helpers, `chooseRoute` before `chooseDates`. The group's request is sent three
 * times: incomplete, without an answer, and with success.
 */
import { expect, test, type Page } from '@playwright/test'
import { checkScreen } from './check_screen'
import { cards } from './flight_results'
import { tap, tapOn } from './steps'

test.beforeEach(({ page }) => page.goto('/#home'))

/**
 * The field is tapped just once, because the picker goes on to the next city by itself. The code
 * in brackets picks the entry, so a city whose name merely contains the typed letters is not
 * taken.
 */
async function chooseRoute(page: Page, ...cities: string[]) {
  await tap(page, /^From/)
  for (const city of cities) {
    await page.getByPlaceholder('Type City here').fill(city)
    await tapOn(page.locator('#CityModal').getByText(`(${city})`))
  }
}

/** There in the next month, and back ten days later. */
async function chooseDates(page: Page) {
  const pick = (day: number) => tap(page, new RegExp(`^${day}\\b`))
  await tap(page, /^Departure/)
  // In the next month both the 10th and the 20th lie ahead, whatever day the test runs on.
  await tap(page, 'Next month')
  await pick(10)
  await tap(page, /^Return/)
  await checkScreen(page)
  await pick(20)
}

test('an offer leads to flights with its discount', async ({ page }) => {
  await page.getByRole('button', { name: '10% off flights to the Gulf' }).tap()
  await expect(page.getByRole('heading', { name: 'Terms and Conditions' })).toBeVisible()
  await checkScreen(page)
  await tap(page, 'Search Flights')
  await chooseRoute(page, 'BOM', 'DXB')
  await tap(page, 'Round Trip')
  await chooseDates(page)
  await tap(page, 'Search Flight')
  // The discount was not set in the form, so it must have come along from the offer. "return=20-"
  // shows that the second date was taken as well.
  await page.waitForURL(/#flights.*origin=BOM&destination=DXB.*return=20-.*discount=true/)
  await expect(cards(page).first()).toBeVisible({ timeout: 20_000 })
})

test('a group asks for its fare, and asks again when no answer came', async ({ page }) => {
  await tap(page, /Get Exclusive Group Fares/)
  // Sent empty first, to see that the client asks for the name.
  await tap(page, 'Send Request')
  await expect(page.getByText('Please Enter Name')).toBeVisible()
  await checkScreen(page)
  // The request under this name gets no answer; the one under the other name below does.
  await page.getByLabel('Full Name').fill('Asha Silent')
  await page.getByLabel('Email').fill('asha@brellavon.com')
  await page.getByLabel('Phone Number').fill('9840000001')
  await chooseRoute(page, 'MAA', 'GOI')
  await page.getByText('Return Trip').tap()
  await chooseDates(page)
  await page.getByLabel('No. of Passenger').fill('24')
  await tap(page, 'Airline Preference:')
  await page.getByRole('checkbox', { name: 'IndiGo' }).tap()
  await tap(page, 'Done')
  await page.getByRole('checkbox', { name: 'Night' }).tap()
  await page.getByRole('textbox', { name: 'Message' }).fill('A school trip')
  await tap(page, 'Send Request')
  await expect(page.getByText(/we do not know whether/)).toBeVisible()
  await tap(page, 'Ok')
  // Only the name is changed before sending again, so everything else that was typed has to
  // survive the unanswered request. After success the message must be empty.
  await page.getByLabel('Full Name').fill('Asha Raman')
  await tap(page, 'Send Request')
  await expect(page.getByText('has reached our group desk')).toBeVisible()
  await tap(page, 'Ok')
  await expect(page.getByRole('textbox', { name: 'Message' })).toHaveValue('')
})
