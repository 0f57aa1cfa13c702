/*
 * Gathers the fares, amounts, travellers and extras that a charge for one payment mode is asked
 * with. It only reads the booking as it stands, so a change of fares, extras or deal needs a new
 * request.
 */
import type { PGInfo } from '@/payment/payment_modes'
import { hundredths } from '@/shell/money'
import type { OpenBooking } from '../OpenBooking'
import { chosenTrips } from '../reprice_request'

/** What a gateway's charge for a booking depends on. */
export function chargeRequest(booking: OpenBooking, mode: PGInfo) {
  const { fares, extras, shell } = booking
  const { BookingType, Adult_Count, Child_Count, Infant_Count } = booking.record
  const trips = chosenTrips(booking.record)
  // Relies on the order of the trips: the first is the way out, the second the way back. With a
  // single trip, back is undefined.
  const [onward, back] = trips.map(({ SelectedFare }) => SelectedFare.FareDetails)
  const roundTrip = BookingType === 'ROUNDTRIP'
  const { TotalTicketCost, GrossCommission, OnwardTicketCost, ReturnTicketCost } = fares
  // A round trip sends the cost of each way as the fares hold it. Otherwise one amount is worked
  // out: tickets of 5000, add-ons of 300 and a commission of 120 give 5180.
  return {
    SelectedFares: onward,
    RoundTripFares: roundTrip ? back : undefined,
    FlightCount: trips.length,
    Adult_Count,
    Child_Count,
    Infant_Count,
    OngoingBookingAmount: roundTrip
      ? OnwardTicketCost
      : hundredths(TotalTicketCost + extras.AddOn_Fees - GrossCommission),
    ReturnBookingAmount: roundTrip ? ReturnTicketCost : 0,
    TransType: 'B',
    Channel: shell.Config.ChannelId,
    PaymentTypeCode: mode.PaymentTypeCode,
    BookingType,
    Flights: trips,
    GatewayName: mode.GatewayName,
    PaymentType: mode.PaymentType,
    DealCode: booking.deals.applied?.DealCode ?? '',
    ActualInsurancePremium: extras.ActualInsurancePremium,
    VASAmount: extras.VASAmount,
    PGSSRDetails: (extras.BookingSSRDetails ?? []).map((PaymentSSRDetails) => ({ PaymentSSRDetails })),
  }
}
