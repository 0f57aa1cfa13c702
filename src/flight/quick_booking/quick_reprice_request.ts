import type { Shell } from '@/shell/shell'
import type { BookingKind } from '../booking/booking_kind'
import { chosenTrips, PushTripInfos, type Asker } from '../booking/reprice_request'
import type { FlightBooking } from '../flight_booking'

/** A quick booking's request for its price: it says less than the booking screen's, and always who is signed in. */
const quickRepriceRequest = (
  { root }: Shell,
  booking: FlightBooking,
  leg: number,
  { PaxMobileNumber, GSTMandatory }: Asker,
) => ({
  ProcessID: booking.ProcessID,
  Trips: PushTripInfos(booking, leg),
  Search_Key: chosenTrips(booking)[0]!.Search_Key,
  Customer_Mobile: PaxMobileNumber,
  GST_Input: GSTMandatory,
  B2BFlag: root.UserInfo ? root.UserInfo.B2BFlag : 1,
})

/** The booking of one flight for whoever is signed in: without anything beside the flight. */
export const quickBooking: BookingKind = {
  reprice: quickRepriceRequest,
  services: false,
  alone: true,
  whatsapp: false,
}
