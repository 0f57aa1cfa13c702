import { loadCheckout } from './gateway_scripts'
import { flowOf, paymentFlows, withId } from '../payment_flows'
import { gatewayOf, type Gateway } from '../payment_modes'
import { outcomeText, type PaymentOutcome, type PaymentResult } from '../payment_outcome'
import { encodeRecord } from '../payment_record'
import { RazorValidateOrder, settlePayment } from '../payment_result'
import { beginPayment, writePayment, type RunningPayment } from '../running_payment'
import { parseJson, readRecord, writeRecord } from '@/platform/storage'
import { isWebAddress } from '@/platform/web_address'
import type { Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { beginPaying } from '../begin_paying'
import { OpenRazor } from './card_gateway'
import type { CheckoutAnswer, CheckoutOrder } from './gateway_order'
import { OpenPayU } from './hosted_gateway'
import { encodePaymentInfo } from '../payment_info'
import { OpenEasebuzz } from './web_gateway'

const checkouts: Record<
  Gateway,
  (shell: Shell, order: CheckoutOrder, payment: RunningPayment) => Promise<CheckoutAnswer>
> = { card: OpenRazor, hosted: OpenPayU, web: OpenEasebuzz, payLater: openPayLater }

/** A gateway's own checkout takes the payment, on an order of the booking server. */
export async function payAtCheckout(shell: Shell, payment: RunningPayment): Promise<PaymentOutcome | null> {
  const answer = await requestOrder(shell, payment)
  if (answer.kind === 'supplier') return showPending(shell, payment, answer.text)
  const order =
    answer.kind === 'success'
      ? parseJson<{ HashRequest?: CheckoutOrder }>(answer.data?.Filler1)?.HashRequest
      : undefined
  const gateway = gatewayOf(order?.PGInfo?.GatewayName)
  if (!order || !gateway || !(await isLoaded(shell, gateway))) return refuse(shell, answer)
  if (!beginPaying(shell, payment)) return { kind: 'unpaid', text: '' }
  // A checkout that breaks may have taken the money before.
  const broken = (error: Error): CheckoutAnswer => ({ kind: 'unknown', text: error.message })
  return conclude(shell, payment, await checkouts[gateway](shell, order, payment).catch(broken))
}

const isLoaded = ({ Config }: Shell, gateway: Gateway) =>
  loadCheckout(Config, gateway).then(
    () => true,
    () => false,
  )

function requestOrder(shell: Shell, { base }: RunningPayment) {
  const [BillerID, SupplierID, SubBillerCode] = base.PaymentBiller.split('$')
  const { RetailerId, SubRetailerId } = base.Header
  return shell.server.post<{ Filler1?: string }>(
    'Payment/Initiate',
    {
      PaymentData: encodePaymentInfo(shell, base),
      BillerID: Number(BillerID),
      SupplierID: Number(SupplierID),
      SubBillerCode,
      InsuranceAmt: base.ActualInsurancePremium,
      VASAmt: base.VASAmount,
      TravelType: base.TravelType,
      RetailerId,
      SubRetailerId,
    },
    { blocking: true, headerFields: flowOf(base) === paymentFlows.topUp ? { ProductID: base.ModuleID } : {} },
  )
}

/** No payment has begun, for want of an order or of one that can be used. */
function refuse(shell: Shell, answer: Outcome): PaymentOutcome {
  const text = (answer.kind !== 'success' && answer.text) || 'Please Try Again'
  shell.tellAnswer(answer, text)
  return { kind: 'unpaid', text }
}

/** Keeps what the checkout gave before anything else, has a charge checked, and shows what came of it. */
async function conclude(
  shell: Shell,
  payment: RunningPayment,
  answer: CheckoutAnswer,
): Promise<PaymentOutcome | null> {
  const { local } = shell.platform
  if (!answer) return null
  if (answer.kind === 'charged') {
    const charged = { ...payment, proof: answer.proof }
    writePayment(local, charged)
    shell.root.ShowPreLoader = true
    const outcome = await RazorValidateOrder(shell, charged)
    shell.root.ShowPreLoader = false
    return showOutcome(shell, payment, outcome)
  }
  if (answer.kind === 'cancelled') {
    const outcome: PaymentOutcome = { kind: 'unpaid', text: answer.text }
    settlePayment(local, payment, outcome)
    void shell.dialogs.tell(answer.text)
    return outcome
  }
  settlePayment(local, payment, answer)
  return showOutcome(shell, payment, answer)
}

function showOutcome(shell: Shell, { base }: RunningPayment, outcome: PaymentOutcome): PaymentOutcome | null {
  const flow = flowOf(base)
  if (outcome.kind === 'paid') {
    // Products whose record does not hold the result find it in their address.
    shell.platform.address.open(base.ReturnURL + (flow?.record ? '' : paymentData(base.ReturnURL, outcome)))
  } else if (outcome.kind === 'pending') shell.platform.address.open(base.ReturnURL)
  else if (outcome.kind === 'unpaid' && flow === paymentFlows.flight)
    shell.LoadPage(`paymentfailure?refno=${base.Header.ProcessId}`)
  else {
    void shell.dialogs.tell(outcome.text || outcomeText(outcome))
    return outcome
  }
  return null
}

/** The result as the payment server would give it. */
function paymentData(ReturnURL: string, { data, text }: Extract<PaymentOutcome, { kind: 'paid' }>) {
  const PayUResponse = parseJson(data) ?? data
  const result: PaymentResult = { ReturnURL, Status: 1, StatusDesc: text, PayUResponse }
  return `?PAYMENTDATA=${encodeRecord(JSON.stringify(result))}`
}

/** The booking server already knows of a payment for this booking that its bank has not confirmed. */
function showPending(shell: Shell, payment: RunningPayment, text: string): PaymentOutcome | null {
  const { local } = shell.platform
  const { base } = payment
  const { flight } = paymentFlows
  const { ProcessId } = base.Header
  const pending: PaymentOutcome = { kind: 'pending', text }
  beginPayment(local, { ...payment, outcome: pending })
  const key = withId(flight.record, ProcessId)
  const booking = flowOf(base) === flight && readRecord<FlightRecord>(local, key)
  if (!booking) {
    shell.platform.address.open(base.ReturnURL)
    return null
  }
  booking.PaymentDetails = { ...booking.PaymentDetails, PaymentStatus: 1 }
  booking.BookingDetails = { ...booking.BookingDetails, Status: 2 }
  writeRecord(local, key, booking)
  const isResultOpen = ['flightconfirmation', 'paymentfailure'].includes(shell.screenName)
  if (!isResultOpen) shell.ShowProviderError({ Error_Desc: text }, withId(flight.returns, ProcessId), 'Ok')
  return pending
}

interface FlightRecord {
  PaymentDetails?: object
  BookingDetails?: object
}

/** The gateway's own page, outside the client; the payment server brings the user back. */
async function openPayLater(shell: Shell, { PostURL }: CheckoutOrder): Promise<CheckoutAnswer> {
  const address = PostURL && new URL(PostURL, shell.href).href
  if (!isWebAddress(address)) return { kind: 'cancelled', text: 'Please try later' }
  shell.platform.address.open(address)
  return null
}
