import type { AirRefundDetail } from '@/flight/aftersales/refund/refund_amounts'
import type { RefundStatusDetail } from '@/flight/aftersales/refund/refund_status'
import { priceOf, type Booking } from '../world'
import type { BookedPart } from './part_states'
import { priceOfParts } from './ticket_price'

const hundredths = (amount: number) => Math.round(amount * 100) / 100

/** What comes back for a part of a booking: the airline keeps at most half its price. */
export function refundFor(booking: Booking<'flight'>, details: BookedPart[]) {
  const price = priceOfParts(booking, details)
  const leaving = new Set(details.map(({ PassengerId }) => PassengerId)).size
  const CancellationPenalty = Math.min(3000 * leaving, Math.floor(price / 2))
  const ProcessingFee = 300 * leaving
  const TotalTicketCost = priceOfParts({ ...booking, amount: priceOf(booking).total }, details)
  return {
    TotalTicketCost,
    CancellationPenalty,
    ProcessingFee,
    PGCharges: hundredths(TotalTicketCost - price),
    TotalRefund: hundredths(price - CancellationPenalty - ProcessingFee),
  } satisfies AirRefundDetail
}

/** A date as the agency writes it. */
const dateText = (date: Date) => {
  const [year, month, day] = date.toISOString().slice(0, 10).split('-')
  return `${month}/${day}/${year}`
}

/** Notes that a refund has been asked for, and whether the money is on its way already. Gives the amount. */
export function noteRefund(
  booking: Booking<'flight'>,
  details: BookedPart[],
  at: Date,
  isReturned: boolean,
): number {
  const { TotalTicketCost, ...returned } = refundFor(booking, details)
  const refund: RefundStatusDetail = {
    CurrencyCode: 'INR',
    Remarks: isReturned ? 'The refund is on its way to you.' : 'Our team is looking at your request.',
    // Some suppliers send amounts as text.
    TotalTicketCost: String(TotalTicketCost),
    BookedDate: dateText(booking.made),
    RequestedDate: dateText(at),
    ...(isReturned && { ...returned, ProcessedDate: dateText(at) }),
  }
  ;(booking.booked.refunds ??= []).push(refund)
  return returned.TotalRefund
}
