import { expect, test, type Page } from '@playwright/test'
import { memoryStore } from '../src/platform/storage'
import { handOverTicket } from '../standin/flight/reschedule'
import { checkScreen } from './check_screen'
import { tap } from './flight_results'

/** Opens the new flights of a ticket, takes the first one and pays for the change by net banking. */
async function payForChange(page: Page) {
  const store = memoryStore()
  await handOverTicket(store)
  await page.goto('/#/aboutus')
  await page.evaluate(
    (flights) => localStorage.setItem('RescheduleFlightObject', flights),
    store.read('RescheduleFlightObject')!,
  )
  await page.goto('/#/flights/Reschedule=1')
  await tap(page, /^Select/)
  await expect(page.getByText('₹ 2,750.00')).toBeVisible()
  await checkScreen(page)
  await tap(page, 'CONFIRM')
  await expect(page.getByText('Please Select Payment Mode')).toBeVisible()
  await page.getByRole('radio', { name: 'Net Banking' }).tap()
  await expect(page.getByText('Some banks confirm net banking')).toBeVisible()
  await tap(page, 'CONFIRM')
  await expect(inWindow(page).getByText('INR 4290.50')).toBeVisible()
}

const inWindow = (page: Page) => page.frameLocator('iframe')

test('a ticket moves to another flight once the difference is paid, at the second attempt', async ({
  page,
}) => {
  await payForChange(page)
  await inWindow(page).getByText('Let it fail').click()
  await expect(page.getByText('So far your ticket has not been changed.')).toBeVisible()
  await tap(page, 'retry payment')
  await inWindow(page).getByRole('button', { name: 'Pay', exact: true }).click()
  await expect(page.getByText('Your flight has been successfully rescheduled...')).toBeVisible()
  await tap(page, 'Ok')
  await expect(page).toHaveURL(/#home$/)
})

for (const [what, happen] of [
  ['is left by closing its window', (page: Page) => tap(page, 'Close window')],
  ['is cut off by a restart of the client', (page: Page) => page.reload()],
] as const)
  test(`a payment for a change that ${what} is not called failed, nor asked for again unasked`, async ({
    page,
  }) => {
    await payForChange(page)
    await happen(page)
    await expect(page.getByText('Unable to Get Payment Status')).toBeVisible()
    await tap(page, 'retry payment')
    await expect(page.getByText('Has your account been debited?')).toBeVisible()
  })
