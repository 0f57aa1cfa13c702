/*
 * Journeys that sell add-ons: a meal and a seat on a ticket, seats on the way to a web check-in,
 * and add-ons behind a link. The first two start with `openTicket`, which logs the traveller in
 * and opens a listed booking; the third goes to its address without a login. All of them choose
 * net banking, settle the payment with `tapInWindow` and wait for the message that follows, and
 * the first and last then come back to see what the purchase has left behind.
 */
import { expect, test, type Page } from '@playwright/test'
import { checkScreen } from './check_screen'
import { signIn, tap, tapInWindow } from './steps'

/**
 * `reference` becomes a case-sensitive pattern that may match anywhere in a button's name, and
 * just one button may match it.
 */
async function openTicket(page: Page, reference = 'DEMO16') {
  await signIn(page)
  await page.getByRole('button', { name: RegExp(reference) }).tap()
}

test('a traveller buys a meal and a seat for a ticket', async ({ page }) => {
  await openTicket(page)
  await tap(page, 'Buy Add on Services')
  await page.getByRole('combobox').first().click()
  await page.getByRole('option', { name: /Paneer/ }).tap()
  await checkScreen(page)
  await page.getByRole('tab', { name: 'Seat' }).tap()
  // The selector is looked up anew at each use and skips places that are already pressed.
  await page.locator('.place[aria-pressed=false]').first().tap()
  await checkScreen(page)
  await tap(page, 'Done')
  await tap(page, 'Buy Now')
  await page.getByRole('radio', { name: 'Net Banking' }).tap()
  await expect(page.getByText('Some banks confirm net banking')).toBeVisible()
  await checkScreen(page)
  await tap(page, 'Confirm Add SSR')
  await tapInWindow(page, 'Pay')
  await expect(page.getByText('Your SSR added successfully !')).toBeVisible({ timeout: 20_000 })
  await tap(page, 'Ok')
  await tap(page, 'Buy Add on Services')
  await page.getByRole('tab', { name: 'Seat' }).tap()
  // The purchase has to outlast its own screen: no booked seat or two of them fail here.
  await expect(page.getByRole('radio', { name: 'Seat booked' })).toHaveCount(1)
})

test('a traveller buys the seats that the airline wants before the check-in, and is checked in', async ({
  page,
}) => {
  await openTicket(page, 'DEMO19')
  await tap(page, 'Web Check-in')
  await page.getByRole('checkbox', { name: /Asha/ }).tap()
  await checkScreen(page)
  await tap(page, 'Continue')
  await expect(page.getByText('The airline wants a seat')).toBeVisible()
  await tap(page, 'Seat Map')
  // `all()` lists the tabs once, before the first round, so the taps inside don't change the
  // number of rounds.
  for (const flight of await page.getByRole('dialog').last().getByRole('tab').all()) {
    await flight.tap()
    await page.locator('.place[aria-pressed=false]').first().tap()
  }
  await tap(page, 'Done')
  await tap(page, 'Buy Now')
  await page.getByRole('radio', { name: 'Net Banking' }).tap()
  await tap(page, 'Confirm Add SSR')
  await tapInWindow(page, 'Pay')
  await expect(page.getByText(/^Your Seat is added successfully/)).toBeVisible({ timeout: 20_000 })
  await tap(page, 'Ok')
  await expect(page.getByText(/^Web Check-In done/)).toBeVisible()
  await tap(page, 'Ok')
  await expect(page.getByText('Checked in')).toBeVisible()
  await checkScreen(page)
})

test('a link to a booking sells add-ons, once', async ({ page }) => {
  // The address carries the text as hex digits, two for each character: `DEMO14|QP` becomes
  // 44454d4f31347c5150.
  const link = `/#/addON/val?${Buffer.from('DEMO14|QP').toString('hex')}`
  await page.goto(link)
  await page.getByRole('checkbox').tap()
  await page.getByLabel('MOBILE NUMBER').last().fill('9840000001')
  await page.getByLabel('EMAIL ID').last().fill('asha@example.com')
  await page.getByRole('radio', { name: 'Net Banking' }).tap()
  await checkScreen(page)
  await tap(page, 'Submit')
  await tapInWindow(page, 'Pay')
  await expect(page.getByText('Booking Success', { exact: true })).toBeVisible({ timeout: 20_000 })
  await checkScreen(page)
  // The same address again, now that it is paid for, must lead to the congratulations.
  await page.goto(link)
  await expect(page.getByText('Congratulations!')).toBeVisible()
  await checkScreen(page)
})
