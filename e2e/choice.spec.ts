/*
 * Takes two searches from the results list to a stored booking: a one-way fare with hand baggage
 * only, and a round trip whose first choice of return is turned down. Each test answers the
 * client's dialogs on the way. Both end in expectBooking, which reads the record from local
 * storage instead of trusting the screen.
 */
import { expect, test, type Page } from '@playwright/test'
import { checkScreen } from './check_screen'
import { cards, day, search, showAirline } from './flight_results'
import { tap, tapOn } from './steps'

/** The booking screen is open, with this record under the process id of its address. */
const expectBooking = (page: Page, record: Record<string, unknown>) =>
  expect(async () => {
    // An address ending in '#FlightBooking/refno=7' reads the key FO_7. Until the address has
    // changed, the split has no second part, the parsed value is null and the match fails, so
    // toPass tries again for up to ten seconds.
    const stored = await page.evaluate(() =>
      localStorage.getItem(`FO_${window.location.hash.split('#FlightBooking/refno=')[1]}`),
    )
    expect(JSON.parse(stored!)).toMatchObject(record)
  }).toPass({ timeout: 10_000 })
const alert = (page: Page, text: string) => page.getByRole('alertdialog').getByText(text)

test('a fare with hand baggage only is confirmed before it is booked', async ({ page }) => {
  await search(page)
  const card = cards(page).filter({ hasText: 'Hand baggage only' }).first()
  await tapOn(card.getByRole('button', { name: 'Flight Details' }))
  await tapOn(page.getByRole('tab', { name: 'Fare Policy' }))
  await expect(page.getByRole('row', { name: '4 HOUR - 4 DAYS' }).first()).toContainText('₹ 3500')
  await checkScreen(page)
  await tap(page, 'Book Now')
  await expect(alert(page, 'This fare includes hand baggage only')).toBeVisible()
  await checkScreen(page)
  await tap(page, 'Cancel')
  await tap(page, 'Book Now')
  await tap(page, 'Ok')
  // An empty object matches any object, but array lengths must agree, so this asks for exactly one
  // trip.
  await expectBooking(page, { BookingType: 'ONE_WAY', Adult_Count: 2, Trips: [{}] })
})

test('a way back that leaves before the landing is refused, a later one is booked', async ({ page }) => {
  await search(page, { return: day(35), BType: 'ROUNDTRIP' })
  await showAirline(page, 'IndiGo')
  const pick = async (departure: string) => {
    await tap(page, 'Sort')
    await page.getByRole('group', { name: 'Departure Time' }).getByRole('button', { name: departure }).tap()
    await tap(page, /^Show \d+ flights?$/)
    await tap(page, /^Select/)
  }
  // Both directions are searched for day(35), so the earliest return leaves before the earliest
  // outward flight has landed.
  await pick('Earliest')
  await pick('Earliest')
  await tap(page, 'Book')
  await expect(alert(page, 'Selected return flight departs before the arrival')).toBeVisible()
  await tap(page, 'Ok')
  await pick('Latest')
  await tap(page, 'Book')
  await tap(page, 'Ok')
  await expectBooking(page, {
    BookingType: 'ROUNDTRIP',
    Trips: [
      { Origin: 'DEL', Airline_Code: '6E' },
      { Origin: 'BOM', Airline_Code: '6E' },
    ],
  })
})
