/*
 * Pins the exact text of the remark for three booking types, down to the double spaces between its
 * parts.
 */
import { expect, test } from 'vitest'
import type { FlightBooking } from '../../flight_booking'
import { bookingRemark } from './booking_remark'

const trip = (Origin: string, Destination: string, date: string) => ({
  Pushed: true,
  Origin,
  Destination,
  Segments: [{ Departure_DateTime: `${date} 09:10` }],
})

test.each([
  ['ONE_WAY', 'DEL-BOM  05-January-2027  Ravi Kumar'],
  ['ROUNDTRIP', 'DEL-BOM  05-January-2027 -  10-January-2027  Ravi Kumar'],
  ['MULTICITY', 'DEL-BOM-GOI  5th Jan 27-22nd Jan 27'],
])('%s', (BookingType, remark) => {
  // The two date notations differ on purpose: 05/01/2027 on the booking is day first, 01/05/2027
  // on a trip is month first, and both mean 5 January.
  const booking = {
    BookingType,
    OriginCode: 'DEL',
    DestinationCode: 'BOM',
    OngoingDate: '05/01/2027',
    ReturnDate: '10/01/2027',
    Trips: [trip('DEL', 'BOM', '01/05/2027'), trip('BOM', 'GOI', '01/22/2027')],
  } as unknown as FlightBooking
  expect(bookingRemark(booking, 'Ravi Kumar')).toBe(remark)
})
