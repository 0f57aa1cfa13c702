import { hundredths } from '@/shell/money'
import type { FareBreakUp } from '../fare_break_up'
import type { Extras } from '../flight_booking'

/** What belongs to paying: the gateway's charge, and what is taken off. */
interface PaymentTerms {
  Gateway_Charges: number
  /** Value of the deal or promo code. */
  TotalDealValue: number
  /** Taken off for paying with another mode. */
  PGDiscount: number
}

/** The amounts of a booking, the same on every screen, in the booking request and at the gateway. */
export interface BookingAmounts {
  /** What the traveller pays. */
  payable: number
  /** The same before the commission, for the booking request. */
  NetAmount: number
  /** For the payment; the gateway's charge travels beside it. */
  TotalAmount: number
}

type Fares = Pick<
  FareBreakUp,
  'TotalTicketCost' | 'GrossCommission' | 'Adult_Markup' | 'Child_Markup' | 'Infant_Markup'
>

export function bookingAmounts(
  fares: Fares,
  { AddOn_Fees, ActualInsurancePremium, VASAmount }: Extras,
  { Gateway_Charges, TotalDealValue, PGDiscount }: PaymentTerms,
  agent: boolean,
): BookingAmounts {
  const chosen = fares.TotalTicketCost + AddOn_Fees + ActualInsurancePremium + VASAmount
  // A deal is never worth more than what it is taken from.
  const reduced = Math.max(0, chosen - TotalDealValue - PGDiscount)
  const markups = fares.Adult_Markup + fares.Child_Markup + fares.Infant_Markup
  const less = (amount: number) => hundredths(Math.max(0, reduced - amount))
  return {
    payable: hundredths(less(agent ? 0 : fares.GrossCommission) + Gateway_Charges),
    NetAmount: hundredths(reduced + Gateway_Charges),
    TotalAmount: less(agent ? markups : fares.GrossCommission),
  }
}
