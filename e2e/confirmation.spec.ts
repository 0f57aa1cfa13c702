/*
 * Pays for a flight through a separate payment window and checks that the ticket is requested
 * exactly once, whatever happens around it. bookFlight brings both tests to that window and hands
 * them the record of ticket requests. One test then fails a payment, repeats it and uses the
 * ticket; the other reloads while the booking is under way.
 */
import { expect, test, type Page } from '@playwright/test'
import { bookBy, chooseFlight, countRequests, enterTraveller } from './book_flight'
import { checkScreen } from './check_screen'
import { tap, tapInWindow } from './steps'

/** Books the first flight for one traveller, as far as the payment window. Gives how often tickets are asked for. */
async function bookFlight(page: Page) {
  // Counting starts before the first step, so that no request is missed. The tests read the length
  // again later, when the payment has been made.
  const asked = countRequests(page, 'FlightConfirmation/Booking')
  await chooseFlight(page)
  await enterTraveller(page)
  await page.getByRole('checkbox', { name: 'Trip Cancellation' }).tap()
  await checkScreen(page)
  await tap(page, 'Proceed')
  await bookBy(page, 'Net Banking')
  return asked
}

// It is a long way from the search to the ticket.
test.slow()

test('a payment fails, is made again, and brings the ticket', async ({ page }) => {
  const asked = await bookFlight(page)
  await tapInWindow(page, 'Let it fail')
  await expect(page.getByText('Payment Failure')).toBeVisible()
  await checkScreen(page)
  await tap(page, 'retry payment')
  await tapInWindow(page, 'Pay')
  await expect(page.getByText('Booking Confirmed')).toBeVisible({ timeout: 20_000 })
  await expect(page.getByText('Policy Issued Successfully')).toBeVisible()
  await checkScreen(page)
  await page.reload()
  await expect(page.getByText('Booking Confirmed')).toBeVisible()
  // One request has to cover the failed payment, the second attempt and the reload of the
  // confirmed booking.
  expect(asked).toHaveLength(1)

  await tap(page, 'Save Ticket Copy')
  const tickets = page.getByRole('dialog', { name: 'View / Print' })
  await expect(tickets.getByText('Delhi – Mumbai')).toBeVisible()
  await checkScreen(page)
  await tap(page, 'More')
  await tap(page, 'SMS')
  await expect(page.getByRole('button', { name: 'Send SMS' })).toBeVisible()
  await checkScreen(page)
  await page.getByLabel('Mobile number').press('Enter')
  await expect(page.getByText('SMS Sent Successfully !')).toBeVisible()
  await tap(page, 'Ok')
  // The wait is set up before the tap, because a download that starts at once would otherwise be
  // missed.
  const download = page.waitForEvent('download')
  await tap(page, 'Save')
  expect((await download).suggestedFilename()).toBe('DEL-BOM.pdf')
})

test('a client that is closed while the airline is asked does not ask again', async ({ page }) => {
  const asked = await bookFlight(page)
  await tapInWindow(page, 'Pay')
  await expect(page.getByText('Your booking is in progress')).toBeVisible()
  // The reload may come only after the request has left. Earlier, the client would close before
  // asking, and the length of 1 below would say nothing about a repeated request.
  await expect.poll(() => asked.length).toBe(1)
  await page.reload()
  await expect(page.getByText('Your Booking is Being Confirmed Offline.')).toBeVisible()
  await checkScreen(page)
  expect(asked).toHaveLength(1)
})
