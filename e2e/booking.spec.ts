/*
 * Follows flight bookings that are interrupted: an answer that does not come, a client closed
 * halfway, a cancelled checkout and a closed payment window. The first three tests count the
 * requests to FlightBooking/Blocking and expect exactly one, however often the payment step is
 * repeated, because a second one would order the same flights twice. The shared steps from
 * book_flight lead to the payment, and each test then breaks off at its own point.
 */
import { expect, test } from '@playwright/test'
import { bookBy, chooseFlight, countRequests, enterTraveller } from './book_flight'
import { checkScreen } from './check_screen'
import { tap, tapInWindow } from './steps'

// It is a long way from the search to the ticket.
test.slow()

test('flights whose order got no answer are not ordered again without a look', async ({ page }) => {
  const orders = countRequests(page, 'FlightBooking/Blocking')
  await chooseFlight(page)
  // enterTraveller ends with a "Proceed" of its own. The one here passes the next step, after
  // which the payment modes appear.
  const book = async () => {
    await enterTraveller(page, { lastName: 'Unheard' })
    await tap(page, 'Proceed')
    await bookBy(page, 'UPI')
  }
  await book()
  await expect(page.getByText('We do not know whether your flights are booked')).toBeVisible()
  await checkScreen(page)
  await page.reload()
  await expect(page.getByText('These flights may be booked already')).toBeVisible()
  await checkScreen(page)
  await book()
  await expect(page.getByText('Are these flights booked already?')).toBeVisible()
  await tap(page, 'Not now')
  // Although book ran twice, only the first run ordered: the second was stopped by the question
  // and answered with "Not now".
  expect(orders).toHaveLength(1)
})

test('a client that is closed while tickets are blocked goes on with the same flights', async ({ page }) => {
  const orders = countRequests(page, 'FlightBooking/Blocking')
  // The first request is never answered.
  await page.route('**/FlightBooking/BlockTicket', () => {}, { times: 1 })
  // Requests held back by the route above are counted as well, since the request event comes when
  // the page issues them.
  const ticketBlockings = countRequests(page, 'FlightBooking/BlockTicket')
  await chooseFlight(page, { airline: 'SpiceJet' })
  await enterTraveller(page)
  await tap(page, 'Proceed')
  await bookBy(page, 'Net Banking')
  // The reload must come after the request has gone out. An earlier reload would interrupt the
  // booking at a different stage from the one tested here.
  await expect.poll(() => ticketBlockings.length).toBe(1)
  await page.reload()
  await expect(page.getByText('Your flights are reserved, and not paid yet.')).toBeVisible()
  await checkScreen(page)
  await bookBy(page, 'Net Banking')
  await tapInWindow(page, 'Pay')
  await expect(page.getByText('Booking Confirmed')).toBeVisible({ timeout: 20_000 })
  expect(orders).toHaveLength(1)
})

test('a checkout is cancelled, and the same flights are paid in another way', async ({ page }) => {
  const orders = countRequests(page, 'FlightBooking/Blocking')
  await chooseFlight(page, { destination: 'SXR' })
  await enterTraveller(page)
  await tap(page, 'Proceed')
  // Both card attempts meet this notice and must confirm it. The Net Banking attempt at the end
  // goes straight on to the payment window.
  const readNotice = async () => {
    await page.getByRole('checkbox', { name: 'I have read and understood' }).tap()
    await tap(page, 'Continue')
  }

  await bookBy(page, 'Credit Card')
  await readNotice()
  const offer = page.getByRole('dialog', { name: 'Choose the Smarter way' })
  await expect(offer).toContainText('UPI and save ₹ 150.00')
  await checkScreen(page)
  // Closing the offer returns to the review beneath it, which has to be left by its own "Back"
  // before another mode can be chosen.
  await offer.getByRole('button', { name: 'Close' }).tap()
  await expect(offer).toBeHidden()
  const review = page.getByRole('dialog', { name: 'REVIEW YOUR BOOKING' })
  await review.getByRole('button', { name: 'Back' }).tap()
  await expect(review).toBeHidden()

  await bookBy(page, 'Debit Card')
  await readNotice()
  await tap(page, 'Cancel')
  await expect(page.getByText('Transaction cancelled by user')).toBeVisible()
  await tap(page, 'Ok')
  await expect(page.getByText('Your flights are reserved, and not paid yet.')).toBeVisible()
  await bookBy(page, 'Net Banking')
  await tapInWindow(page, 'Pay')
  await expect(page.getByText('Booking Confirmed')).toBeVisible({ timeout: 20_000 })
  expect(orders).toHaveLength(1)
})

test('flights that are held at the price of one payment mode say so, and lead back to the search', async ({
  page,
}) => {
  await chooseFlight(page)
  await enterTraveller(page)
  await tap(page, 'Proceed')
  await bookBy(page, 'Credit Card')
  // Taking the offer moves the booking from Credit Card to UPI. The flights are then held at that
  // mode's price, as the message below says, although the payment window is closed unpaid.
  await tap(page, 'Pay by UPI')
  await tap(page, 'Close window')
  await tap(page, 'Choose another payment mode')
  await expect(page.getByText('Your flights are held at the price for UPI.')).toBeVisible()
  await checkScreen(page)
  await tap(page, 'Search again')
  await expect(page.getByRole('button', { name: /^Select/ }).first()).toBeVisible()
})
