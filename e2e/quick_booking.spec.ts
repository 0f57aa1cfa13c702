/*
 * Books a flight with Quick Book as a signed-in user, through a changed fare and a cancelled
 * checkout, up to the notice that the flights are reserved but unpaid. Requests that place an
 * order are counted from before the sign-in, and the whole course may cause just one.
 */
import { expect, test } from '@playwright/test'
import { countRequests } from './book_flight'
import { checkScreen } from './check_screen'
import { search, showAirline } from './flight_results'
import { signIn, tap } from './steps'

// It is a long way from the search to the ticket.
test.slow()

test('a flight is booked from its card at a new price, and stays reserved after a cancelled checkout', async ({
  page,
}) => {
  const orders = countRequests(page, 'FlightBooking/Blocking')
  await signIn(page)
  await search(page, { destination: 'COK', adult: '1', child: '0', BType: 'ONE_WAY' })
  await showAirline(page, 'Air India')
  await checkScreen(page)
  // Refusing the new fare must lead back to the card, where the same button brings the question
  // again. Waiting for it to vanish keeps the second turn from reading the first one's notice.
  for (const answer of ['Cancel', 'Ok']) {
    await tap(page, 'Quick Book')
    await expect(page.getByText('The fare has changed')).toBeVisible()
    await checkScreen(page)
    await tap(page, answer)
    await expect(page.getByText('The fare has changed')).toBeHidden()
  }
  await tap(page, 'Edit Details')
  await checkScreen(page)
  await tap(page, 'CONFIRM')
  await page.getByRole('radio', { name: 'Debit Card' }).tap()
  await checkScreen(page)
  await tap(page, 'Book Ticket')
  await tap(page, 'Cancel')
  await expect(page.getByText('Transaction cancelled by user')).toBeVisible()
  await tap(page, 'Ok')
  await expect(page.getByText('Your flights are reserved, and not paid yet.')).toBeVisible()
  await checkScreen(page)

  // After a reload the reservation must still be known, and showing it again must not place a
  // second order.
  await page.reload()
  await expect(page.getByText('Your flights are reserved, and not paid yet.')).toBeVisible()
  expect(orders).toHaveLength(1)
})
