import { hundredths } from '@/shell/money'
import { toNumber } from '@/shell/outside_values'
import type { CancellationResponse } from '../cancellation/Cancellation'

type Amount = number | string | null

/** What a guest would get back, as the server reckons it before anything is cancelled. */
export interface AirRefundDetail {
  TotalTicketCost: Amount
  CancellationPenalty: Amount
  ProcessingFee: Amount
  PGCharges: Amount
  TotalRefund?: Amount
}

/** What comes back of what was paid. The fees that the traveller agrees to count; before, those of the preview. */
export function refundAmounts(refund: AirRefundDetail, agreed: CancellationResponse | null) {
  const paid = toNumber(refund.TotalTicketCost)
  const airline = toNumber(agreed?.CancellationFee ?? refund.CancellationPenalty)
  const agency = toNumber(agreed?.ProcessingFee ?? refund.ProcessingFee)
  const net = paid - airline - agency
  const dearer = hundredths(
    airline + agency - toNumber(refund.CancellationPenalty) - toNumber(refund.ProcessingFee),
  )
  const promised = toNumber(refund.TotalRefund ?? net + dearer)
  return {
    paid,
    airline,
    agency,
    gateway: toNumber(refund.PGCharges),
    total: Math.max(0, hundredths(dearer ? Math.min(promised - dearer, net) : promised)),
    isApproximate: Boolean(agreed?.IsApproxCancellationFee) && airline > 0,
  }
}
