import { loadCheckout } from './gateway_scripts'
import { markBookingPending } from '../payment_details'
import { accountFields } from '../payment_base'
import { flowOf } from '../payment_flows'
import { gatewayOf, type Gateway } from '../payment_modes'
import { outcomeText, type PaymentOutcome, type PaymentResult } from '../payment_outcome'
import { encodeRecord } from '../base64_record'
import { markResult, RazorValidateOrder, settlePayment, tellHere, tellUnkept } from '../payment_result'
import { idOf, isReceived, readOrder, writeOrder, type Order } from '../orders'
import { parseJson } from '@/platform/storage'
import { isWebAddress } from '@/platform/web_address'
import { screenName } from '@/shell/address'
import type { Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { beginPaying } from '../begin_paying'
import { showReceived } from '../earlier_payments'
import { OpenRazor } from './card_gateway'
import type { CheckoutAnswer, CheckoutOrder } from './gateway_order'
import { OpenPayU } from './hosted_gateway'
import { encodePaymentInfo } from '../payment_info'
import { OpenEasebuzz } from './web_gateway'

/** Milliseconds. Nothing is charged before the order is there: it can simply be asked for again. */
const ORDERED_WITHIN = 60_000

const checkouts: Record<
  Gateway,
  (shell: Shell, checkout: CheckoutOrder, order: Order) => Promise<CheckoutAnswer>
> = { card: OpenRazor, hosted: OpenPayU, web: OpenEasebuzz, payLater: openPayLater }

/** A gateway's own checkout takes the payment, on an order of the booking server. */
export async function payAtCheckout(shell: Shell, order: Order): Promise<PaymentOutcome | null> {
  const answer = await requestOrder(shell, order)
  // On a poor connection that takes long.
  if (showReceived(shell, idOf(order))) return null
  if (answer.kind === 'supplier') return showPending(shell, order, answer.text)
  const checkout =
    answer.kind === 'success'
      ? parseJson<{ HashRequest?: CheckoutOrder }>(answer.data?.Filler1)?.HashRequest
      : undefined
  const gateway = gatewayOf(checkout?.PGInfo?.GatewayName)
  if (!checkout || !gateway || !(await isLoaded(shell, gateway))) return refuse(shell, answer)
  const leaves = shell.Config.ChannelId !== '4' || gateway === 'web' || gateway === 'payLater'
  if (!beginPaying(shell, { ...order, leaves })) return { kind: 'unpaid', text: '' }
  // A checkout that breaks may have taken the money before.
  const broken = (error: Error): CheckoutAnswer => ({ kind: 'unknown', text: error.message })
  return conclude(shell, order, await checkouts[gateway](shell, checkout, order).catch(broken))
}

const isLoaded = ({ Config }: Shell, gateway: Gateway) =>
  loadCheckout(Config, gateway).then(
    () => true,
    () => false,
  )

function requestOrder(shell: Shell, { base }: Order) {
  const [BillerID, SupplierID, SubBillerCode] = base.PaymentBiller.split('$')
  const { RetailerId, SubRetailerId } = base.Header
  return shell.server.post<{ Filler1?: string }>(
    'Payment/Initiate',
    {
      PaymentData: encodePaymentInfo(base),
      BillerID: Number(BillerID),
      SupplierID: Number(SupplierID),
      SubBillerCode,
      InsuranceAmt: base.ActualInsurancePremium,
      VASAmt: base.VASAmount,
      TravelType: base.TravelType,
      RetailerId,
      SubRetailerId,
    },
    {
      blocking: true,
      headerFields: { ...accountFields(base), ProductID: flowOf(base)?.ProductID },
      within: ORDERED_WITHIN,
    },
  )
}

/** No payment has begun, for want of an order or of one that can be used. */
function refuse(shell: Shell, answer: Outcome): PaymentOutcome {
  const text = answer.text || 'Please Try Again'
  shell.tellAnswer(answer, text)
  return { kind: 'unpaid', text }
}

/** Keeps what the checkout gave before anything else, has a charge checked, and shows what came of it. */
async function conclude(shell: Shell, order: Order, answer: CheckoutAnswer): Promise<PaymentOutcome | null> {
  if (!answer) return null
  if (answer.kind === 'charged') {
    const { root, platform } = shell
    root.paying = 'received'
    // Another tab may have had the same paid and confirmed meanwhile: that stays on record.
    const known = readOrder(platform.local, idOf(order))
    const charged = { ...(known && isReceived(known) ? known : order), proof: answer.proof }
    const isKept = writeOrder(platform.local, charged)
    const outcome = await shell.hold(() => RazorValidateOrder(shell, charged))
    if (outcome.kind === 'pending' && !isKept) tellUnkept(shell, charged)
    await shell.dialogs.allRead()
    return showOutcome(shell, order, outcome)
  }
  if (answer.kind === 'cancelled') {
    const outcome: PaymentOutcome = { kind: 'unpaid', text: answer.text }
    settlePayment(shell, order, outcome)
    return tellHere(shell, order, outcome, answer.text)
  }
  settlePayment(shell, order, answer)
  await shell.dialogs.allRead()
  return showOutcome(shell, order, answer)
}

function showOutcome(shell: Shell, order: Order, outcome: PaymentOutcome): PaymentOutcome | null {
  const { base } = order
  const flow = flowOf(base)
  if (outcome.kind === 'paid') {
    // Without room for the result the address carries it.
    const isKept = readOrder(shell.platform.local, idOf(order))?.outcome
    shell.open(base.ReturnURL + (isKept ? '' : paymentData(shell, base.ReturnURL, outcome)))
  } else if (outcome.kind === 'pending') shell.open(base.ReturnURL)
  else if (outcome.kind === 'unpaid' && flow?.fails) shell.LoadPage(flow.fails(base.Header.ProcessId))
  else return tellHere(shell, order, outcome, outcome.text || outcomeText(outcome, base))
  return null
}

/** The result as the payment server would give it. */
function paymentData(
  shell: Shell,
  ReturnURL: string,
  { data, text }: Extract<PaymentOutcome, { kind: 'paid' }>,
) {
  const PayUResponse = parseJson(data) ?? data
  const result = JSON.stringify({
    ReturnURL,
    Status: 1,
    StatusDesc: text,
    PayUResponse,
  } satisfies PaymentResult)
  markResult(shell, result)
  return `?PAYMENTDATA=${encodeRecord(result)}`
}

/** The booking server already knows of a payment for this booking that its bank has not confirmed. */
function showPending(shell: Shell, order: Order, text: string): PaymentOutcome | null {
  const { base } = order
  const { ProcessId } = base.Header
  const flow = flowOf(base)
  const pending: PaymentOutcome = { kind: 'pending', text }
  settlePayment(shell, order, pending)
  markBookingPending(shell.platform.local, base)
  const results = [flow?.returns, flow?.fails].map((path) => screenName(`#${path?.(ProcessId)}`))
  if (!results.includes(shell.screenName))
    shell.ShowProviderError({ Error_Desc: text }, flow?.returns(ProcessId), 'Ok')
  return pending
}

/** The gateway's own page, outside the client; the payment server brings the user back. */
async function openPayLater(shell: Shell, { PostURL }: CheckoutOrder): Promise<CheckoutAnswer> {
  const address = PostURL && new URL(PostURL, shell.href).href
  if (!isWebAddress(address)) return { kind: 'cancelled', text: 'Please try later' }
  shell.open(address)
  return null
}
