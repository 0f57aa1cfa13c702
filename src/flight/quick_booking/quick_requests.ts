/*
 * Builds the bodies of the requests for a booking by one signed-in traveller, and hands them out
 * as one BookingKind. An OpenBooking created with that object takes its price request, its charge
 * and its passenger list from here. The functions work from the record, the fares and the
 * passenger forms as they stand at the call, so a later change in these needs a new request.
 */
import type { PGInfo } from '@/payment/payment_modes'
import { serverDate } from '@/shell/dates'
import { hundredths } from '@/shell/money'
import type { Shell } from '@/shell/shell'
import { genderOf } from '@/travellers/passenger'
import type { BookingKind } from '../booking/booking_kind'
import type { OpenBooking } from '../booking/OpenBooking'
import { chosenTrips, PushTripInfos, type Asker } from '../booking/reprice_request'
import type { FlightBooking } from '../flight_booking'

/** What a quick booking sends: less than the booking screen, and always who is signed in. */

const repriceRequest = (
  { root }: Shell,
  record: FlightBooking,
  leg: number,
  { PaxMobileNumber, GSTMandatory }: Asker,
) => ({
  ProcessID: record.ProcessID,
  Trips: PushTripInfos(record, leg),
  Search_Key: chosenTrips(record)[0]!.Search_Key,
  Customer_Mobile: PaxMobileNumber,
  GST_Input: GSTMandatory || undefined,
  B2BFlag: root.UserInfo ? root.UserInfo.B2BFlag : 1,
})

/**
 * Needs at least one chosen trip: the fare details are read from the first one without a check.
 */
function chargeRequest({ record, fares, shell }: OpenBooking, mode: PGInfo) {
  const Flights = chosenTrips(record)
  // Commission comes off the ticket cost: 5000 with a commission of 120 passes 4880 to hundredths.
  // The result is sent twice, as the whole amount and as that of the way out, so the way back is
  // left at 0.
  const BookingAmount = hundredths(fares.TotalTicketCost - fares.GrossCommission)
  return {
    SelectedFares: Flights[0]!.SelectedFare.FareDetails,
    FlightCount: Flights.length,
    Adult_Count: record.Adult_Count,
    Child_Count: record.Child_Count,
    Infant_Count: record.Infant_Count,
    OngoingBookingAmount: BookingAmount,
    ReturnBookingAmount: 0,
    BookingAmount,
    TransType: 'B',
    Channel: shell.Config.ChannelId,
    PaymentTypeCode: mode.PaymentTypeCode,
    BookingType: record.BookingType,
    Flights,
    GatewayName: mode.GatewayName,
    RescheduledDate: record.OngoingDate,
  }
}

/**
 * Names lose their outer spaces, and the gender follows from the title. A date of birth goes out
 * when the form has that field, otherwise as an empty text, even if the passenger has one on file.
 */
const PushPassengerDetails = ({ travellers }: OpenBooking) =>
  travellers.PassengerDetail.map(({ passenger, Pax_Id, Pax_type, fields }) => ({
    Title: passenger.Title,
    First_Name: passenger.First_Name.trim(),
    Last_Name: passenger.Last_Name.trim(),
    Gender: genderOf(passenger.Title),
    Pax_Id,
    Pax_Type: Pax_type,
    DOB: fields.includes('DOB') ? serverDate(passenger.DOB) : '',
    Passport_Issuing_Country: passenger.Passport_Issuing_Country,
    Passport_Number: passenger.Passport_Number,
    Passport_Expiry: serverDate(passenger.Passport_Expiry),
  }))

/** The booking of one flight for whoever is signed in, alone and without anything beside the flight. */
export const quickBooking: BookingKind = {
  quick: true,
  reprice: repriceRequest,
  charge: chargeRequest,
  passengers: PushPassengerDetails,
}
