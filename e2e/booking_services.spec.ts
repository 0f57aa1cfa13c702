/*
 * Adds a meal, a bag and three seats to a return flight for a family and checks the sums. Each
 * price is read from the screen at the moment of choosing and collected in one list. Its total
 * must equal the add-on row and the rise of the payable fare, so the test holds whatever the
 * prices are.
 */
import { expect, test, type Page } from '@playwright/test'
import { checkScreen } from './check_screen'
import { day, search, showAirline } from './flight_results'
import { tap } from './steps'

/**
 * Reads the first rupee amount: "₹ 1,250.50" becomes 1250.5. Every comma has to go, as Number
 * would otherwise give NaN. A text without an amount throws, which ends the test there.
 */
const amountOf = (text: string) => Number(/₹\s*([\d,.]+)/.exec(text)![1]!.replaceAll(',', ''))
const payable = async (page: Page) =>
  amountOf(await page.getByRole('button', { name: 'Payable Fare' }).innerText())

/** Takes a service for a traveller on the way out and gives its price. */
async function take(page: Page, traveller: string, service: string) {
  await page.getByRole('combobox', { name: traveller }).first().tap()
  const option = page.getByRole('option', { name: service })
  // Read before the tap, since the option disappears together with its list.
  const price = amountOf(await option.innerText())
  await option.tap()
  await expect(page.getByRole('listbox')).toBeHidden()
  return price
}

test('a family takes a meal, a bag and seats', async ({ page }) => {
  await search(page, { return: day(40), BType: 'ROUNDTRIP' })
  await showAirline(page, 'IndiGo')
  await tap(page, /^Select/)
  await expect(page.getByRole('tab', { name: 'Return' })).toHaveAttribute('aria-selected', 'true')
  await tap(page, /^Select/)
  await tap(page, 'Book')
  await tap(page, 'Ok')
  await expect(page.getByText('Buy Additional Services')).toBeVisible({ timeout: 20_000 })
  // The starting point for the last check, so it must be read before any add-on is taken.
  const fare = await payable(page)

  await tap(page, 'Meals')
  const prices = [await take(page, 'Child 1', 'Junior snack box')]
  await checkScreen(page)
  await tap(page, 'Baggage')
  prices.push(await take(page, 'Adult 2', 'Extra 10 Kg'))

  for (const [index, name] of ['Asha', 'Vikram', 'Ravi'].entries()) {
    // Only the two adults are given a title here. The child shows up in the seat map as "Mstr."
    // without a choice.
    if (index < 2) await page.getByRole('button', { name: 'Mr', exact: true }).nth(index).tap()
    await page.getByLabel('First Name').nth(index).fill(name)
  }
  await tap(page, 'Seat')
  const seatMap = page.getByRole('dialog', { name: 'Seat Map' })
  const seats = seatMap.getByRole('button', { name: /^\d+[A-F]/ })
  for (const [index, name] of ['Mr.Asha', 'Mr.Vikram', 'Mstr.Ravi'].entries()) {
    // Nobody selects a traveller: after each seat the map itself must move on to the next one.
    await expect(seatMap.getByRole('radio', { name })).toBeChecked()
    prices.push(amountOf(await seats.nth(index).innerText()))
    await seats.nth(index).tap()
  }
  await checkScreen(page)
  await seatMap.getByRole('button', { name: 'Done' }).tap()
  // Seats were taken for the way out only, so "Done" has to ask about the return flight before the
  // map closes.
  await expect(page.getByRole('alertdialog')).toContainText(
    'would you like to continue without return journey',
  )
  await page.getByRole('alertdialog').getByRole('button', { name: 'Ok' }).tap()
  await expect(seatMap).toBeHidden()

  const total = prices.reduce((sum, price) => sum + price, 0)
  // The button holds only the label. Two steps up is the element that contains the amount as well.
  const row = page.getByRole('button', { name: 'Add-on Services', exact: true }).locator('../..')
  // Sums of decimal fractions carry small floating-point errors, so the totals are compared to two
  // decimals and not exactly.
  expect(amountOf(await row.innerText())).toBeCloseTo(total)
  expect(await payable(page)).toBeCloseTo(fare + total)
})
