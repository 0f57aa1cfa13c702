import type { PaymentBase } from './payment_base'
import { hasCheckout } from './payment_modes'
import { outcomeOf, type PaymentOutcome, type PaymentResult } from './payment_outcome'
import { encodeRecord } from './base64_record'
import { settlePayment } from './payment_result'
import { earlierPayment, isReceived, type RunningPayment } from './running_payment'
import { postForm } from '@/platform/post_form'
import { parseJson } from '@/platform/storage'
import type { Shell } from '@/shell/shell'
import { beginPaying } from './begin_paying'
import { payAtCheckout } from './gateways/gateway_road'
import { holdBackKey } from './open_window'
import { encodePaymentInfo } from './payment_info'
import { showPaymentWindow } from './payment_window'

const underWay = new WeakMap<Shell, Promise<PaymentOutcome | null>>()

/**
 * Takes a payment, for every product. The product has stored its own record before. Gives how the payment stands
 * when the user is still on the screen that started it, and nothing when the result screen opens.
 */
export function InitiatePayment(shell: Shell, base: PaymentBase): Promise<PaymentOutcome | null> {
  // A second tap is the same payment.
  const begun = underWay.get(shell)
  if (begun) return begun
  shell.root.paying = 'begun'
  const releaseBackKey = holdBackKey(shell)
  const payment = pay(shell, base).finally(() => {
    underWay.delete(shell)
    shell.root.paying = ''
    releaseBackKey()
  })
  underWay.set(shell, payment)
  return payment
}

async function pay(shell: Shell, base: PaymentBase): Promise<PaymentOutcome | null> {
  const earlier = earlierPayment(shell.platform.local, base)
  if (earlier && isReceived(earlier)) {
    shell.platform.address.open(earlier.base.ReturnURL)
    return null
  }
  if (earlier && !(await isSureNotPaid(shell))) return earlier.outcome ?? { kind: 'unknown' }
  const payment = { base, startedAt: shell.platform.now().getTime() }
  return hasCheckout(base.PGInfo) ? payAtCheckout(shell, payment) : payAtServer(shell, payment)
}

/** Asked before anything is paid for whose earlier payment has no known end. */
export const isSureNotPaid = ({ dialogs }: Shell) =>
  dialogs.ask({
    title: 'Has your account been debited?',
    text: 'We do not know yet whether your earlier payment went through. Please check your bank messages or statement first, so that you do not pay twice.',
    ok: 'Not debited, pay again',
    cancel: 'Not now',
  })

/** The agency's payment server takes the payment, on the phone in a window over the client. */
async function payAtServer(shell: Shell, payment: RunningPayment): Promise<PaymentOutcome | null> {
  const { base } = payment
  const PAYMENTINFO = encodePaymentInfo(shell, base)
  if (!beginPaying(shell, payment)) return { kind: 'unpaid', text: '' }
  let text: string | null
  try {
    if (shell.Config.ChannelId !== '4') {
      postForm(base.PostURL, { PAYMENTINFO })
      return null
    }
    text = await showPaymentWindow(shell, base, PAYMENTINFO)
  } catch (error) {
    // The payment server's address cannot be opened.
    const notPaid: PaymentOutcome = { kind: 'unpaid', text: (error as Error).message }
    settlePayment(shell, payment, notPaid)
    void shell.dialogs.tell(notPaid.text)
    return notPaid
  }
  const result = parseJson<PaymentResult>(text)
  settlePayment(shell, payment, outcomeOf(result))
  await shell.dialogs.allRead()
  shell.platform.address.open(base.ReturnURL + (text && result ? `?PAYMENTDATA=${encodeRecord(text)}` : ''))
  return null
}
