import { parseJson, type KeyStore } from '@/platform/storage'
import type { Shell } from '@/shell/shell'
import { findOrder, isOfUser, isToTell } from './find_orders'
import {
  allOrders,
  idOf,
  isReceived,
  noteOrder,
  readOrder,
  paymentIdOf,
  type CardProof,
  type Order,
} from './orders'
import { accountFields } from './payment_base'
import { UpdatePaymentData } from './payment_details'
import { flowOf, type FlowName } from './payment_flows'
import { hasCheckout } from './payment_modes'
import {
  outcomeOf,
  returnedResult,
  transactionOf,
  type PaymentOutcome,
  type PaymentResult,
} from './payment_outcome'

/** Milliseconds. Whoever waits longer is told that the check can be repeated. */
const CHECKED_WITHIN = 30_000

/** An order whose payment has begun, and how that stands. */
export type EndedOrder<Details = unknown> = Order<Details> & { outcome: PaymentOutcome }

/**
 * What a result screen has to know: the order that led there, and how its payment stands. `of` is the process id or the
 * booking reference; without it the flow's order of this tab counts, or its latest. Nothing when none has been paid for.
 */
export async function readPaymentOutcome(
  shell: Shell,
  flow: FlowName,
  of?: string,
): Promise<EndedOrder | null> {
  const order = findOrder(shell, flow, of)
  // As long as the address has the result.
  const isTold = order !== null && isToTell(shell, order)
  const returned = takeReturnedResult(shell)
  if (!order || !isTold) return null
  const outcome = await findOutcome(shell, order, returned)
  const ended = { ...order, proof: undefined, outcome }
  // Money that has arrived stays what the user has to come back to. Nobody else is told.
  if (!isReceived(ended) && isOfUser(shell, order))
    noteOrder(shell.platform.local, idOf(order), { seen: true })
  return ended
}

interface ReturnedResult {
  text: string
  /** The client itself has put it into the address. Any other address may have been written by anybody. */
  isOwn: boolean
}

/** Gateways that lead away from the client bring their result in the address. It counts once, for one payment. */
function takeReturnedResult({ platform: { address, run } }: Shell): ReturnedResult {
  const href = address.href()
  const text = returnedResult(href)
  if (text) address.replace(href.replace(/[?&]PAYMENTDATA=[^&#]*/i, ''))
  const isOwn = run.read(RESULT_KEY) === text
  run.remove(RESULT_KEY)
  return { text, isOwn }
}

async function findOutcome(shell: Shell, order: Order, returned: ReturnedResult): Promise<PaymentOutcome> {
  const { base, proof, outcome: known = { kind: 'unknown' } } = order
  const { text, isOwn } = returned
  // What was pending may have been decided since, and what failed in another tab have been paid in this one.
  if (known.kind === 'paid' || (known.kind !== 'unknown' && !text)) return known
  if (proof) return RazorValidateOrder(shell, { ...order, proof })
  const isBelieved = isOwn || (order.leaves && !isOfAnother(shell.platform.local, order, text))
  if (!text || !isBelieved) return known
  const outcome = outcomeOf(parseJson<PaymentResult>(text))
  const isWhole = flowOf(base)?.wholeResult && hasCheckout(base.PGInfo)
  if (isWhole && outcome.kind === 'paid') outcome.data = text
  // The agency checks what is called paid. Nobody checks a failure: the money may have gone, and the words be anybody's.
  if (!isOwn && outcome.kind !== 'paid') outcome.text = ''
  if (isOwn || outcome.kind !== 'unpaid') settlePayment(shell, order, outcome)
  return outcome
}

/**
 * Whether a payment's result tells of another order on this phone. Some results name none: they count for whoever finds
 * them.
 */
export function isOfAnother(local: KeyStore, order: Order, text: string): boolean {
  const result = parseJson<PaymentResult>(text)
  const transaction = transactionOf(result)
  // A reference may be the beginning of a longer one, or belong to several orders for the same booking.
  const match = ({ base }: Order) => {
    const reference = String(base.BookRefNo).toUpperCase()
    const isReturn = result?.ReturnURL === base.ReturnURL
    return (transaction.includes(reference) ? reference.length : 0) + (isReturn ? 0.5 : 0)
  }
  const own = match(order)
  return allOrders(local).some((other) => match(other) > own)
}

/** The result that the client itself has put into the address. */
const RESULT_KEY = 'PaymentResult'
export const markResult = ({ platform }: Shell, result: string) => platform.run.write(RESULT_KEY, result)

/**
 * Has the booking server check what the card checkout gave. Until it has answered the money counts as received:
 * the same check is repeated, never the payment.
 */
export async function RazorValidateOrder(
  shell: Shell,
  order: Order & { proof: CardProof },
): Promise<PaymentOutcome> {
  const paymentId = order.proof.Payment_ID
  const answer = await shell.server.post<{
    Filler3?: string | number
    Filler4?: string
    Filler5?: string
  } | null>('Payment/RazorOrder', order.proof, {
    headerFields: accountFields(order.base),
    within: CHECKED_WITHIN,
    forAnybody: true,
  })
  const { Filler3, Filler4, Filler5 } = (answer.kind === 'success' && answer.data) || {}
  const status = String(Filler3 ?? '')
  if (!status) return { kind: 'pending', paymentId, text: answer.text }
  const result = { data: Filler4 ?? '', text: Filler5 ?? '' }
  const outcome: PaymentOutcome =
    status === '1' ? { kind: 'paid', paymentId, ...result } : { kind: 'unpaid', ...result }
  settlePayment(shell, order, outcome)
  return outcome
}

/** Keeps how a payment ended, also in the flow's own record where it has one. What is unknown may still be learnt. */
export function settlePayment(shell: Shell, order: Order, outcome: PaymentOutcome) {
  const { local, now } = shell.platform
  const id = idOf(order)
  if (outcome.kind === 'unknown') return
  const known = readOrder(local, id)
  // What another tab has paid stays paid.
  if (outcome.kind !== 'paid' && known?.outcome?.kind === 'paid') return
  // Another tab may have given this payment up, which has begun all the same: unless it is confirmed, it is open again.
  const startedAt = order.startedAt ?? now().getTime()
  const endedAt = known?.answer ? known.endedAt : undefined
  const isKept = noteOrder(local, id, { startedAt, endedAt, proof: undefined, outcome, seen: undefined })
  if (outcome.kind !== 'pending') UpdatePaymentData(local, order.base, outcome)
  const settled = { ...order, proof: undefined, outcome }
  if (!isKept && isReceived(settled)) tellUnkept(shell, settled)
}

/** A failure that is told where the payment began needs no other screen to tell it. */
export function tellHere({ dialogs, platform }: Shell, order: Order, outcome: PaymentOutcome, text: string) {
  if (outcome.kind === 'unpaid') noteOrder(platform.local, idOf(order), { seen: true })
  void dialogs.tell(text)
  return outcome
}

/** Without room on the phone the user has to keep the payment's number. */
export const tellUnkept = ({ dialogs }: Shell, order: Order) =>
  void dialogs.tell(
    'Your payment has arrived, but your phone has no room left to keep track of it. Please note this number and do not pay again.',
    paymentIdOf(order) ?? order.base.BookRefNo,
  )
