import { parseJson } from '@/platform/storage'
import type { Shell } from '@/shell/shell'
import { UpdatePaymentData } from './payment_details'
import { flowOf, type FlowName } from './payment_flows'
import { hasCheckout } from './payment_modes'
import {
  isResultOf,
  outcomeOf,
  returnedResult,
  type PaymentOutcome,
  type PaymentResult,
} from './payment_outcome'
import {
  isReceived,
  latestPayment,
  paymentIdOf,
  readPayment,
  writePayment,
  type CardProof,
  type RunningPayment,
} from './running_payment'

/** Milliseconds. Whoever waits longer is told that the check can be repeated. */
const CHECKED_WITHIN = 30_000

/**
 * What a result screen has to know: how the payment stands that led there, and how it was started, for another
 * attempt. `of` is the process id or the booking reference; without it the flow's latest payment counts. Nothing
 * when no payment is on record. The screen ends the payment with `finishPayment` once the result has been used.
 */
export async function readPaymentOutcome(
  shell: Shell,
  flow: FlowName,
  of?: string,
): Promise<EndedPayment | null> {
  const { local } = shell.platform
  const returned = takeReturnedResult(shell)
  const payment = latestPayment(local, flow, of)
  if (!payment) return null
  const outcome = await findOutcome(shell, payment, returned)
  const kept = readPayment(local, payment.base.Header.ProcessId)
  // Money that was received stays on the list of what the user has to come back to.
  if (kept && !isReceived(kept)) writePayment(local, { ...kept, seen: true })
  return { ...payment, proof: undefined, outcome }
}

export type EndedPayment = RunningPayment & { outcome: PaymentOutcome }

/** Gateways that lead away from the client bring their result in the address. It counts once, for one payment. */
function takeReturnedResult({ platform: { address } }: Shell): string {
  const href = address.href()
  const text = returnedResult(href)
  if (text) address.replace(href.replace(/[?&]PAYMENTDATA=[^&#]*/i, ''))
  return text
}

async function findOutcome(shell: Shell, payment: RunningPayment, returned: string): Promise<PaymentOutcome> {
  const { base, proof } = payment
  if (payment.outcome) return payment.outcome
  if (proof) return RazorValidateOrder(shell, { ...payment, proof })
  const result = parseJson<PaymentResult>(returned)
  if (!isResultOf(result, base)) return { kind: 'unknown' }
  const outcome = outcomeOf(result)
  const isWhole = flowOf(base)?.wholeResult && hasCheckout(base.PGInfo)
  if (isWhole && outcome.kind === 'paid') outcome.data = returned
  settlePayment(shell, payment, outcome)
  return outcome
}

/**
 * Has the booking server check what the card checkout gave. Until it has answered the money counts as received:
 * the same check is repeated, never the payment.
 */
export async function RazorValidateOrder(
  shell: Shell,
  payment: RunningPayment & { proof: CardProof },
): Promise<PaymentOutcome> {
  const paymentId = payment.proof.Payment_ID
  const answer = await shell.server.post<{
    Filler3?: string | number
    Filler4?: string
    Filler5?: string
  } | null>('Payment/RazorOrder', payment.proof, { within: CHECKED_WITHIN })
  const { Filler3, Filler4, Filler5 } = (answer.kind === 'success' && answer.data) || {}
  const status = String(Filler3 ?? '')
  if (!status) return { kind: 'pending', paymentId, text: answer.text }
  const result = { data: Filler4 ?? '', text: Filler5 ?? '' }
  const outcome: PaymentOutcome =
    status === '1' ? { kind: 'paid', paymentId, ...result } : { kind: 'unpaid', ...result }
  settlePayment(shell, payment, outcome)
  return outcome
}

/** Keeps how a payment ended, also in the flow's own record where it has one. What is unknown may still be learnt. */
export function settlePayment(shell: Shell, payment: RunningPayment, outcome: PaymentOutcome) {
  const { local } = shell.platform
  if (outcome.kind === 'unknown') return
  const settled = { ...payment, proof: undefined, outcome }
  const isKept = writePayment(local, settled)
  if (outcome.kind !== 'pending') UpdatePaymentData(local, payment.base, outcome)
  if (!isKept && isReceived(settled)) tellUnkept(shell, settled)
}

/** Without room on the phone the user has to keep the payment's number. */
export const tellUnkept = ({ dialogs }: Shell, payment: RunningPayment) =>
  void dialogs.tell(
    'Your payment has arrived, but your phone has no room left to keep track of it. Please note this number and do not pay again.',
    paymentIdOf(payment) ?? payment.base.BookRefNo,
  )
