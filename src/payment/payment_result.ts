import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import type { Shell } from '@/shell/shell'
import type { PaymentBase } from './payment_base'
import { flowOf, withId, type FlowName } from './payment_flows'
import { readPaymentData, returnedPayment, type PaymentOutcome } from './payment_outcome'
import {
  isReceived,
  latestPayment,
  readPayment,
  writePayment,
  type CardProof,
  type RunningPayment,
} from './running_payment'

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
  return { ...payment, outcome }
}

export type EndedPayment = RunningPayment & { outcome: PaymentOutcome }

/** Gateways that lead away from the client bring their result in the address. It counts once, for one payment. */
function takeReturnedResult({ platform: { address } }: Shell): PaymentOutcome {
  const href = address.href()
  const text = returnedPayment(href)
  if (text) address.replace(href.replace(/[?&]PAYMENTDATA=[^&#]*/i, ''))
  return readPaymentData(text)
}

async function findOutcome(
  shell: Shell,
  payment: RunningPayment,
  returned: PaymentOutcome,
): Promise<PaymentOutcome> {
  if (payment.outcome) return payment.outcome
  if (payment.proof) return RazorValidateOrder(shell, { ...payment, proof: payment.proof })
  settlePayment(shell.platform.local, payment, returned)
  return returned
}

/**
 * Has the booking server check what the card checkout gave. Until it has answered the money counts as received:
 * the same check is repeated, never the payment.
 */
export async function RazorValidateOrder(
  shell: Shell,
  payment: RunningPayment & { proof: CardProof },
): Promise<PaymentOutcome> {
  const answer = await shell.server.post<{
    Filler3?: string | number
    Filler4?: string
    Filler5?: string
  } | null>('Payment/RazorOrder', payment.proof)
  const { Filler3, Filler4, Filler5 } = (answer.kind === 'success' && answer.data) || {}
  const status = String(Filler3 ?? '')
  if (!status) return { kind: 'pending', paymentId: payment.proof.Payment_ID, text: answer.text }
  const result = { data: Filler4 ?? '', text: Filler5 ?? '' }
  const outcome: PaymentOutcome = { kind: status === '1' ? 'paid' : 'unpaid', ...result }
  settlePayment(shell.platform.local, payment, outcome)
  return outcome
}

/** Keeps how a payment ended, also in the flow's own record where it has one. What is unknown may still be learnt. */
export function settlePayment(store: KeyStore, payment: RunningPayment, outcome: PaymentOutcome) {
  if (outcome.kind === 'unknown') return
  writePayment(store, { ...payment, proof: undefined, outcome })
  if (outcome.kind === 'paid' || outcome.kind === 'unpaid') UpdatePaymentData(store, payment.base, outcome)
}

function UpdatePaymentData(
  store: KeyStore,
  base: PaymentBase,
  { kind, text, data = text }: Extract<PaymentOutcome, { kind: 'paid' | 'unpaid' }>,
) {
  const flow = flowOf(base)
  const key = flow?.record && withId(flow.record, base.Header.ProcessId)
  const record = key && readRecord<{ PaymentDetails?: object }>(store, key)
  if (!record) return
  const details = flow.flat ? record : (record.PaymentDetails ??= {})
  Object.assign(details, {
    PaymentStatus: kind === 'paid' ? 1 : 0,
    PaymentStatusDesc: text,
    PaymentData: data,
  })
  writeRecord(store, key, record)
}
