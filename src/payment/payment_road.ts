import { postForm } from '@/platform/post_form'
import { parseJson } from '@/platform/storage'
import { screenName } from '@/shell/address'
import { markChoosing, markPaying } from '@/shell/page_flow'
import type { Shell } from '@/shell/shell'
import { beginPaying } from './begin_paying'
import { payAtCheckout } from './gateways/gateway_road'
import { holdBackKey } from './open_window'
import {
  earlierOrder,
  forgetOrder,
  giveUp,
  idOf,
  isBegun,
  isReceived,
  isUnchanged,
  noteOrder,
  readOrder,
  showOrder,
  shownTitle,
  type Order,
  type Purchase,
} from './orders'
import { isAtGateway, type PaymentBase } from './payment_base'
import { flowOf } from './payment_flows'
import { encodePaymentInfo } from './payment_info'
import { hasCheckout } from './payment_modes'
import { outcomeOf, type PaymentOutcome, type PaymentResult } from './payment_outcome'
import { encodeRecord } from './base64_record'
import { markResult, settlePayment } from './payment_result'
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
  // Another tab may have paid it in the meantime.
  const order = readOrder(shell.platform.local, base.Header.ProcessId)
  if (!order) throw new Error('Nothing has been ordered')
  if (isReceived(order)) {
    showOrder(shell, order)
    return null
  }
  const outcome: PaymentOutcome = order.outcome ?? { kind: 'unknown' }
  if (isBegun(order) && !(await isNotDebited(shell))) return outcome
  const take = async () => (isStillSo(shell, order) ? takePayment(shell, order, base) : null)
  return payAlone(shell, order.purchase, take, outcome)
}

/** Lets one tab at a time pay for something; another one says so, and gives `otherwise`. */
export const payAlone = <T, U>(
  { platform, dialogs }: Shell,
  purchase: string,
  pay: () => Promise<T>,
  otherwise: U,
) =>
  platform.alone(`Payment ${purchase}`, pay, () => {
    void dialogs.tell('This is being paid in another window. Please finish or close the payment there first.')
    return otherwise
  })

/** Another tab may have gone further with an order since it was read: then that is shown. */
function isStillSo(shell: Shell, order: Order): boolean {
  const now = readOrder(shell.platform.local, idOf(order))
  if (isUnchanged(now, order)) return true
  showOrder(shell, now ?? order)
  return false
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
  if (!isAtGateway(base) || Number(base.TotalAmount) === 0) return payFromWallet(shell, payment)
  return hasCheckout(base.PGInfo) ? payAtCheckout(shell, payment) : payAtServer(shell, payment)
}

/**
 * Asked before an order is written over with another attempt: another tab may have gone further with it, or have bought
 * it. False after showing how that stands, or when nobody knows whether it was paid.
 */
export async function isStillDue(shell: Shell, processId: string, purchase: string): Promise<boolean> {
  const order = readOrder(shell.platform.local, processId)
  if (!order || !(order.endedAt ? order.purchase === purchase : isBegun(order))) return true
  if (!order.endedAt && !isReceived(order)) return isSureNotPaid(shell, order)
  showOrder(shell, order)
  return false
}

/** Asked before anything is paid for whose earlier payment has no known end. */
export const isSureNotPaid = async (shell: Shell, order: Order) =>
  (await isNotDebited(shell)) && isLeftAlone(shell, order)

const isNotDebited = ({ dialogs }: Shell) =>
  dialogs.ask({
    title: 'Has your account been debited?',
    text: 'We do not know yet whether your earlier payment went through. Please check your bank messages or statement first, so that you do not pay twice.',
    ok: 'Not debited, pay again',
    cancel: 'Not now',
  })

/** An answer about a payment counts only if no other tab has gone on with it meanwhile, nor is doing so. */
const isLeftAlone = (shell: Shell, order: Order) =>
  payAlone(shell, order.purchase, async () => isStillSo(shell, order), false)

/**
 * Asked before anything is ordered: whether the same was bought before, perhaps in another tab. False when it was, after
 * showing how that stands.
 */
export async function isNotBought(shell: Shell, purchase: Purchase): Promise<boolean> {
  const { local, now } = shell.platform
  const earlier = earlierOrder(shell, purchase)
  if (!earlier) return true
  const { endedAt, lapsesAt, base } = earlier
  const isPaid = isReceived(earlier)
  // What still has no answer then may have failed, and the money be back.
  const isOver = Boolean(endedAt) || (isPaid && now().getTime() >= lapsesAt)
  if (isOver || !isPaid) {
    const isAgain = isOver
      ? await shell.dialogs.ask({
          title: 'You have bought this already',
          text: [...new Set([shownTitle(earlier), base.BookRefNo])].join(' · '),
          ok: 'Buy it again',
          cancel: 'Show it',
        })
      : await isNotDebited(shell)
    if (isAgain) {
      if (!isOver && !(await isLeftAlone(shell, earlier))) return false
      // From now on the new one counts. Home still tells what becomes of money that has arrived.
      if (endedAt) forgetOrder(local, idOf(earlier))
      else if (isPaid) noteOrder(local, idOf(earlier), { purchase: '' })
      else giveUp(local, idOf(earlier), now().getTime())
      return true
    }
  }
  showOrder(shell, earlier)
  return false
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
  shell.platform.address.open(ReturnURL)
  return null
}

/** The agency's payment server takes the payment, on the phone in a window over the client. */
async function payAtServer(shell: Shell, order: Order): Promise<PaymentOutcome | null> {
  const { base } = order
  const PAYMENTINFO = encodePaymentInfo(shell, base)
  const leaves = shell.Config.ChannelId !== '4'
  if (!beginPaying(shell, { ...order, leaves })) return { kind: 'unpaid', text: '' }
  let text: string | null
  try {
    if (leaves) {
      postForm(base.PostURL, { PAYMENTINFO })
      return null
    }
    text = await showPaymentWindow(shell, order, PAYMENTINFO)
  } catch (error) {
    // The payment server's address cannot be opened.
    const notPaid: PaymentOutcome = { kind: 'unpaid', text: (error as Error).message }
    settlePayment(shell, order, notPaid)
    void shell.dialogs.tell(notPaid.text)
    return notPaid
  }
  const result = parseJson<PaymentResult>(text)
  settlePayment(shell, order, outcomeOf(result))
  await shell.dialogs.allRead()
  if (text) markResult(shell, text)
  shell.platform.address.open(base.ReturnURL + (text && result ? `?PAYMENTDATA=${encodeRecord(text)}` : ''))
  return null
}
