import { parseJson } from '@/platform/storage'
import { screenName } from '@/shell/address'
import { markChoosing, markPaying } from '@/shell/page_flow'
import type { Shell } from '@/shell/shell'
import { encodeRecord } from './base64_record'
import { beginPaying } from './begin_paying'
import { isNotDebited, isStillSo, payAlone, showReceived } from './earlier_payments'
import { payAtCheckout } from './gateways/gateway_road'
import { holdBackKey } from './open_window'
import { isBegun, readOrder, type Order } from './orders'
import { isChargedAtGateway, type PaymentBase } from './payment_base'
import { flowOf } from './payment_flows'
import { encodePaymentInfo } from './payment_info'
import { hasCheckout } from './payment_modes'
import { outcomeOf, type PaymentOutcome, type PaymentResult } from './payment_outcome'
import { markResult, settlePayment, tellHere } from './payment_result'
import { showPaymentWindow } from './payment_window'

const underWay = new WeakMap<Shell, Promise<PaymentOutcome | null>>()

/**
 * Takes a payment, for every product. Its order is on record already. Gives how the payment stands when the user is
 * still on the screen that started it, and nothing when the result screen opens.
 */
export function InitiatePayment(shell: Shell, base: PaymentBase): Promise<PaymentOutcome | null> {
  // A second tap is the same payment.
  const begun = underWay.get(shell)
  if (begun) return begun
  shell.root.paying = 'begun'
  const releaseBackKey = holdBackKey(shell)
  const payment = markedPay(shell, base).finally(() => {
    underWay.delete(shell)
    shell.root.paying = ''
    releaseBackKey()
  })
  underWay.set(shell, payment)
  return payment
}

/** The page-flow marker says where the traveller is, also when nothing was paid. */
async function markedPay(shell: Shell, base: PaymentBase) {
  const { local } = shell.platform
  const marker = flowOf(base)?.marker
  if (marker) markPaying(local, marker)
  const outcome = await pay(shell, base)
  if (marker && outcome?.kind === 'unpaid') markChoosing(local)
  return outcome
}

async function pay(shell: Shell, base: PaymentBase): Promise<PaymentOutcome | null> {
  const { ProcessId } = base.Header
  if (showReceived(shell, ProcessId)) return null
  const order = readOrder(shell.platform.local, ProcessId)
  if (!order) throw new Error('Nothing has been ordered')
  const outcome: PaymentOutcome = order.outcome ?? { kind: 'unknown' }
  const take = async () => {
    if (isBegun(order) && !(await isNotDebited(shell, order))) return outcome
    return isStillSo(shell, order) ? takePayment(shell, order, base) : null
  }
  return payAlone(shell, order.purchase, take, outcome)
}

function takePayment(shell: Shell, order: Order, base: PaymentBase) {
  const payment: Order = {
    ...order,
    base,
    startedAt: shell.platform.now().getTime(),
    outcome: undefined,
    proof: undefined,
    seen: undefined,
    asked: undefined,
  }
  if (!isChargedAtGateway(base)) return payFromWallet(shell, payment)
  return hasCheckout(base.PGInfo) ? payAtCheckout(shell, payment) : payAtServer(shell, payment)
}

/**
 * The agency takes the money from the wallet when it confirms the order, and none where nothing is due: there is nothing
 * to wait for.
 */
function payFromWallet(shell: Shell, order: Order): PaymentOutcome | null {
  const outcome: PaymentOutcome = { kind: 'paid', data: '', text: '' }
  const { ReturnURL } = order.base
  if (!beginPaying(shell, { ...order, outcome })) return { kind: 'unpaid', text: '' }
  if (screenName(ReturnURL) === shell.screenName) return outcome
  shell.open(ReturnURL)
  return null
}

/** The agency's payment server takes the payment, on the phone in a window over the client. */
async function payAtServer(shell: Shell, order: Order): Promise<PaymentOutcome | null> {
  const { base } = order
  const PAYMENTINFO = encodePaymentInfo(base)
  const leaves = shell.Config.ChannelId !== '4'
  if (!beginPaying(shell, { ...order, leaves })) return { kind: 'unpaid', text: '' }
  let text: string | null
  try {
    if (leaves) {
      shell.open(base.PostURL, { PAYMENTINFO })
      return null
    }
    text = await showPaymentWindow(shell, order, PAYMENTINFO)
  } catch (error) {
    // The payment server's address cannot be opened.
    const notPaid: PaymentOutcome = { kind: 'unpaid', text: (error as Error).message }
    settlePayment(shell, order, notPaid)
    return tellHere(shell, order, notPaid, notPaid.text)
  }
  const result = parseJson<PaymentResult>(text)
  settlePayment(shell, order, outcomeOf(result))
  await shell.dialogs.allRead()
  if (text) markResult(shell, text)
  shell.open(base.ReturnURL + (text && result ? `?PAYMENTDATA=${encodeRecord(text)}` : ''))
  return null
}
