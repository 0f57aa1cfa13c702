/*
 * Moves a ticket to another flight, lets the first payment of the difference fail and pays at the
 * second attempt. The ticket is handed over through local storage, as the text that
 * `handOverTicket` writes into a store in the test's own process. Between the attempts the client
 * has to say that the ticket is unchanged.
 */
import { expect, test } from '@playwright/test'
import { memoryStore } from '../src/platform/storage'
import { handOverTicket } from '../standin/flight/reschedule'
import { checkScreen } from './check_screen'
import { paymentWindow, tap, tapInWindow } from './steps'

test('a ticket moves to another flight once the difference is paid, at the second attempt', async ({
  page,
}) => {
  const store = memoryStore()
  await handOverTicket(store)
  // Local storage belongs to the address of the open page, so some page of the client must be
  // loaded before the flights can be put there, and the reschedule page is opened only afterwards.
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
  await expect(paymentWindow(page).getByText('INR 4290.50')).toBeVisible()
  await tapInWindow(page, 'Let it fail')
  await expect(page.getByText('So far your ticket has not been changed.')).toBeVisible()
  // The retry must open a new payment window without the flight or the mode being chosen again.
  await tap(page, 'retry payment')
  await tapInWindow(page, 'Pay')
  await expect(page.getByText('Your flight has been successfully rescheduled...')).toBeVisible()
  await tap(page, 'Ok')
  await expect(page).toHaveURL(/#home$/)
})
