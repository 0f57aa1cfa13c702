/*
 * Works on the list of flights found: filters, other fares, the two ways of a round trip, and use
 * by keyboard. Tests note a text or an amount from a card before they act and compare it with what
 * the client shows afterwards, so they need no fixed prices.
 */
import { expect, test } from '@playwright/test'
import { checkScreen } from './check_screen'
import { cards, day, nameOf, search } from './flight_results'
import { tap } from './steps'

/**
 * Takes the first number with two decimals and drops its commas, so "₹ 4,820.50" gives 4820.5. A
 * text without such a number gives NaN.
 */
const amount = (text: string | null) => Number(text?.match(/[\d,]+\.\d\d/)?.[0].replaceAll(',', ''))

test('filters narrow the list at once, are seen, and can be lifted', async ({ page }) => {
  await search(page)
  const status = page.getByRole('status')
  const all = await status.textContent()
  await tap(page, 'Non-Stop')
  await tap(page, 'Sort')
  await checkScreen(page)
  await tap(page, 'Close')
  await tap(page, 'Filter')
  const sheet = page.getByRole('dialog')
  await checkScreen(page)
  await sheet.getByText('Air India', { exact: true }).tap()
  await tap(page, /^Show \d+ flights?$/)
  // `all()` below takes the cards as they are at that moment, without waiting, so the sheet has to
  // be gone first.
  await expect(sheet).toBeHidden()
  for (const card of await cards(page).all()) {
    await expect(card).toContainText('Air India')
    await expect(card).toContainText('Non- Stop')
  }
  await tap(page, 'Remove Air India')
  await tap(page, 'Remove Non-Stop')
  // Lifting both filters must bring back the very text that stood there before the first one.
  await expect(status).toHaveText(all!)
})

test('another fare of a flight is compared, taken and shown on its card', async ({ page }) => {
  await search(page)
  const card = cards(page).filter({ hasText: 'More Fares' }).first()
  // The card is looked up again by this name after the change, because a search for "More Fares"
  // could then find a different card.
  const name = await nameOf(card)
  await card.getByRole('button', { name: '+ More Fares' }).tap()
  const option = page.getByRole('dialog').getByRole('article').nth(1)
  await checkScreen(page)
  const dearer = amount(await option.textContent())
  await option.getByRole('button').first().tap()
  await tap(page, 'Close')
  const changed = cards(page).filter({ has: page.getByRole('button', { name }) })
  // Puts back the form in which the client writes amounts: 4820.5 becomes "4,820.50".
  await expect(changed).toContainText(dearer.toLocaleString('en-US', { minimumFractionDigits: 2 }))
})

test('a round trip is picked way by way, with its price for everybody always in sight', async ({ page }) => {
  await search(page, { return: day(40), BType: 'ROUNDTRIP' })
  // Skips amounts that stand before the word "Total" on the card and reads the first one after it.
  const total = (text: string | null) => amount(text!.split('Total')[1]!)
  const onward = total(await cards(page).first().textContent())
  await tap(page, 'Flight Details')
  await tap(page, 'Select')
  // The list must have changed to the way back before its first price is read; otherwise the
  // onward flight would be counted twice.
  await expect(page.getByRole('tab', { name: 'Return' })).toHaveAttribute('aria-selected', 'true')
  const back = total(await cards(page).first().textContent())
  await tap(page, /^Select/)
  const choice = page.getByRole('region', { name: 'Your choice' })
  const sum = (onward + back).toLocaleString('en-US', { minimumFractionDigits: 2 })
  await expect(choice).toContainText('Total Fare : 2 ADT, 1 CHD')
  await expect(choice).toContainText(sum)
  await expect(choice.getByRole('button', { name: 'Book' })).toBeVisible()
  await checkScreen(page)
})

test('the first flight is a few keys away, and the controls below give way to the flights', async ({
  page,
}) => {
  await search(page)
  const first = cards(page)
    .first()
    .getByRole('button', { name: /^Select/ })
  const reached = () => first.evaluate((button) => button === document.activeElement)
  // Stops as soon as the button has the focus and gives up after eight keys, in which case the
  // next check fails.
  for (let key = 0; key < 8 && !(await reached()); key++) await page.keyboard.press('Tab')
  await expect(first).toBeFocused()
  const sort = page.getByRole('button', { name: 'Sort' })
  // Scrolling down must hide the controls, and a short way up must bring them back, long before
  // the top is reached.
  const scroll = (by: number) => page.evaluate((top) => window.scrollBy({ top, behavior: 'smooth' }), by)
  await scroll(300)
  await expect(sort).not.toBeInViewport()
  await scroll(-100)
  await expect(sort).toBeInViewport()
})
