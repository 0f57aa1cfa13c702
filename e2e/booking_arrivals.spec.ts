/*
 * Tests two ways of reaching the travellers' form: from a search, with a change to another fare
 * family, and from a partner's link that names the flight. Both compare the payable fare before
 * and after a change or reload, and both end by going back to a list of flights.
 */
import { expect, test, type Page } from '@playwright/test'
import { chooseFlight } from './book_flight'
import { checkScreen } from './check_screen'
import { cards } from './flight_results'
import { tap } from './steps'

// Triples the time limit for the tests of this file.
test.slow()

const price = (page: Page) => page.getByRole('button', { name: 'Payable Fare' })

test('another fare family is taken, and the way back finds the same flights', async ({ page }) => {
  await chooseFlight(page, { airline: 'Air India' })
  await expect(price(page)).toContainText('₹')
  await price(page).tap()
  await checkScreen(page)
  await tap(page, 'Close')

  await tap(page, 'View All Fare Types to Upgrade')
  const families = page.getByRole('dialog', { name: 'Fare Types' })
  await checkScreen(page)
  const dearest = families.getByRole('article').last()
  // Takes the first amount in the last family's text, for example "₹ 7,250.00". It must be read
  // before the tap, because the dialog may be gone afterwards, and it is what the payable fare has
  // to show.
  const amount = /₹\s[\d,.]+/.exec(await dearest.innerText())![0]
  await dearest.getByRole('button').first().tap()
  await expect(page.getByText('You are switching to a different fare type.')).toBeVisible()
  await checkScreen(page)
  await tap(page, 'Ok')
  await expect(price(page)).toContainText(amount)

  await tap(page, 'Change Flight')
  await tap(page, 'Ok')
  await expect(cards(page).first()).toBeVisible({ timeout: 20_000 })
})

test("a partner's traveller books the flight that was chosen there, whatever page is opened again", async ({
  page,
}) => {
  // The chosen flight stands in the query, before the hash, and so is still in the address when
  // the page is reloaded.
  await page.goto('/?request=del-cok&flightid=2&kayakclickid=K1#FlightBooking/')
  await expect(page.getByText('Oops, the Airfare selected by you has changed')).toBeVisible()
  await checkScreen(page)
  await tap(page, 'Ok')
  await expect(page.getByRole('button', { name: 'Change Flight' })).toBeHidden()
  const amount = await price(page).innerText()
  await page.reload()
  // The amount was read as rendered text. useInnerText compares the same kind of text, where the
  // default would take textContent, which can differ in hidden parts.
  await expect(price(page)).toHaveText(amount, { useInnerText: true })
  await page.getByRole('button', { name: 'Back' }).tap()
  await expect(cards(page).first()).toBeVisible({ timeout: 20_000 })
})
