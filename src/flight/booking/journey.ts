/*
 * Translates a booking record into the few facts that the traveller rules work with.
 */
import type { Journey } from '@/travellers/PassengerForms'
import type { FlightBooking } from '../flight_booking'
import { chosenTrips } from './reprice_request'

/** What the rules about travellers want to know of a booking. */
export function journeyOf(booking: FlightBooking): Journey {
  const { Adult_Count, Child_Count, Infant_Count, Travel_Type, OngoingDate, ReturnDate, BookingType } =
    booking
  // The referenceDate is the ReturnDate only for a ROUNDTRIP that has one; without it, and for
  // other booking types, it is the OngoingDate.
  return {
    adults: Adult_Count,
    children: Child_Count,
    infants: Infant_Count,
    international: Travel_Type === 'INTERNATIONAL',
    referenceDate: (BookingType === 'ROUNDTRIP' && ReturnDate) || OngoingDate,
    isRoundTrip: BookingType === 'ROUNDTRIP',
    airlines: chosenTrips(booking).map(({ Airline_Code }) => Airline_Code),
  }
}
