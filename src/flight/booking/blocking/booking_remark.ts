/*
 * Builds a one-line remark from a booking, its parts set apart by two spaces. Several cities are
 * read from the chosen trips; other types use the booking's own route and dates, followed by the
 * name.
 */
import dayjs from 'dayjs'
import advancedFormat from 'dayjs/plugin/advancedFormat'
import { FormatDate, SCREEN_DATE } from '@/shell/dates'
import type { FlightBooking } from '../../flight_booking'
import { dateOf } from '../../flight_texts'
import { chosenTrips } from '../reprice_request'

// The "Do" in the format below, as in 5th or 22nd, comes from this plugin.
dayjs.extend(advancedFormat)

/** What the agency's staff see of a booking at first: where to, when, and who. */
export function bookingRemark(booking: FlightBooking, firstAdult: string): string {
  const { BookingType, OriginCode, DestinationCode, OngoingDate, ReturnDate } = booking
  if (BookingType === 'MULTICITY') {
    const trips = chosenTrips(booking)
    // Needs at least one trip. DEL-BOM and BOM-GOI become DEL, BOM, GOI: later origins are left
    // out.
    const places = [trips[0]!.Origin, ...trips.map(({ Destination }) => Destination)]
    const days = trips.map(({ Segments }) =>
      FormatDate(dateOf(Segments[0]!.Departure_DateTime), 'MM/DD/YYYY', 'Do MMM YY'),
    )
    return `${places.join('-')}  ${days.join('-')}`
  }
  const day = (date: string) => FormatDate(date, SCREEN_DATE, 'DD-MMMM-YYYY')
  const dates = BookingType === 'ROUNDTRIP' ? `${day(OngoingDate)} -  ${day(ReturnDate)}` : day(OngoingDate)
  return [`${OriginCode}-${DestinationCode}`, dates, firstAdult].filter(Boolean).join('  ')
}
