import { bookingAmounts } from '../booking/booking_amounts'
import { FareDetails } from '../fare_break_up'
import type { PaidBooking } from '../flight_events'
import { partyOf } from '../party'

export const bookingFares = (booking: PaidBooking, agent: boolean) =>
  FareDetails(booking.Trips, partyOf(booking), { agent, splitTaxes: true })

/** What a booking costs, as the payment counted it: fares, what was chosen beside them, and the gateway's charge. */
export function bookingCost(booking: PaidBooking, agent: boolean): number {
  const { PaymentDetails, DealDetails } = booking
  const { Service_AddOn, ActualInsurancePremium = 0, VASAmount = 0, Gateway_Charges } = PaymentDetails
  return bookingAmounts(
    bookingFares(booking, agent),
    { AddOn_Fees: Service_AddOn, ActualInsurancePremium, VASAmount },
    { Gateway_Charges, TotalDealValue: DealDetails?.DealValue ?? 0, PGDiscount: booking.PGDiscount ?? 0 },
    agent,
  ).payable
}
