/*
 * Checks the two halves of acknowledging airline alerts: the ids that a trip reports for each kind
 * of search, and the dialog that must be agreed to afresh for each booking.
 */
import { expect, test } from 'vitest'
import type { BookingAlert } from '../flight_booking'
import type { TripType } from '../search_form/search_criteria'
import { BookingAlerts, bookingAlertIds } from './BookingAlerts'

const alert = (AlertId: string, Return_Flight = false): BookingAlert => ({
  AlertId,
  AlertMessage: '',
  Return_Flight,
})
const [onward, back] = [alert('11'), alert('22', true)]

// The number of expected ids is also the number of trips asked about, since the test maps over
// them by index. With the return alert alone, the way out gets "0" although that alert comes first
// in the list.
test.each<[TripType, BookingAlert[], ids: string[]]>([
  ['ONE_WAY', [], ['0']],
  ['ONE_WAY', [onward], ['11']],
  ['ROUNDTRIP', [], ['0', '0']],
  ['ROUNDTRIP', [onward, back], ['11', '22']],
  ['ROUNDTRIP', [back], ['0', '22']],
  ['SPECIALROUNDTRIP', [], ['0,0']],
  ['SPECIALROUNDTRIP', [onward, back], ['11,22']],
  ['MULTICITY', [onward], ['11', '0']],
])('%s with %o: %o', (tripType, alerts, ids) =>
  expect(ids.map((_, trip) => bookingAlertIds(alerts, tripType, trip))).toEqual(ids),
)

test('alerts are acknowledged anew for every booking', async () => {
  const alerts = new BookingAlerts()
  expect(await alerts.ShowBookingAlert({})).toBe(true)
  const first = alerts.ShowBookingAlert({ BookingConfirmationAlerts: [onward] })
  alerts.AlertAgree = true
  alerts.close(true)
  // Not awaited, as it stays pending until close. The agreement is reset before the first wait
  // inside, so the next line can check it at once.
  const second = alerts.ShowBookingAlert({ BookingConfirmationAlerts: [onward, back] })
  expect(alerts).toMatchObject({ open: true, AlertAgree: false })
  alerts.close(false)
  expect([await first, await second]).toEqual([true, false])
})
