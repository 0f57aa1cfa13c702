import { bookingAmounts } from '../booking/booking_amounts'
import { FareDetails } from '../fare_break_up'
import type { PaidBooking } from '../flight_events'

/** What a booking costs, as the payment counted it: fares, what was chosen beside them, and the gateway's charge. */
export function bookingCost(booking: PaidBooking, agent: boolean): number {
  const { Adult_Count, Child_Count, Infant_Count, Trips, PaymentDetails, DealDetails } = booking
  const party = { adults: Adult_Count, children: Child_Count, infants: Infant_Count }
  const { Service_AddOn, ActualInsurancePremium = 0, VASAmount = 0, Gateway_Charges } = PaymentDetails
  return bookingAmounts(
    FareDetails(Trips, party, { agent, splitTaxes: true }),
    { AddOn_Fees: Service_AddOn, ActualInsurancePremium, VASAmount },
    { Gateway_Charges, TotalDealValue: DealDetails?.DealValue ?? 0, PGDiscount: 0 },
    agent,
  ).payable
}
