/*
 * Turns the state of an order into what its screen says, with at most one button. An order in the
 * state `unpaid` is judged by the outcome of its payment, any other by the agency's answer.
 * Nothing is stored here: the buttons call back into the order, which confirms, looks again or
 * pays anew.
 */
import {
  matCheckCircle,
  matErrorOutline,
  matHelpOutline,
  matHourglassTop,
  matThumbDown,
} from '@quasar/extras/material-icons'
import { idOf } from '@/payment/orders'
import { isFromWallet } from '@/payment/payment_base'
import { CHECK_WALLET, outcomeText } from '@/payment/payment_outcome'
import type { PaidOrder } from './PaidOrder'

/** What is said of an order, and the one right next step. */
interface OrderView {
  /** None while it is waited for. */
  icon?: string
  color?: string
  heading: string
  text?: string
  /** In the agency's or the bank's words. */
  reason?: string
  note?: string
  /**
   * `isUnsure` marks a retry that is offered although nobody knows how the earlier payment ended.
   */
  step?: { label: string; take: () => void; isUnsure?: boolean }
}

const waiting = { icon: matHourglassTop, color: 'primary' }

export function orderView(order: PaidOrder): OrderView {
  const { answer, product, state } = order
  const { texts } = product
  // Stays out unless `isPaid` holds, since an order from the wallet may be paid only when the
  // agency confirms it.
  const note = order.isPaid ? 'We have received your payment. Please do not pay again.' : undefined
  if (state === 'unpaid') return paymentView(order)
  if (answer?.state === 'confirmed')
    return answer.missing
      ? { icon: matErrorOutline, color: 'secondary', heading: texts.confirmed, reason: answer.missing }
      : { icon: matCheckCircle, color: 'positive', heading: texts.confirmed }
  if (answer?.state === 'refused')
    return {
      icon: matErrorOutline,
      color: 'negative',
      heading: texts.refused ?? '',
      reason: answer.error.Error_Desc,
      note,
    }
  if (answer?.state === 'pending')
    return { ...waiting, heading: texts.pending ?? '', reason: answer.text, note }
  // Also met while there is no answer at all. Past this line only `unanswered` is left, so
  // `answer.text` can be read without a check.
  if (answer?.state !== 'unanswered')
    return { heading: texts.confirming, text: 'Please keep this screen open.' }
  return {
    ...waiting,
    heading: texts.unanswered,
    text: order.isPaid
      ? 'Your money has arrived. Only the confirmation is missing: please do not pay again.'
      : 'No answer has come yet',
    reason: answer.text,
    step: { label: texts.again, take: () => void order.confirm() },
  }
}

/** A payment that is not confirmed. */
function paymentView(order: PaidOrder): OrderView {
  // Relies on the state `unpaid` coming with a payment; without one this would throw.
  const { outcome, base } = order.payment!
  const text = outcomeText(outcome, base)
  const retry = { label: 'retry payment', take: () => void order.RetryPayment() }
  // A reason from outside replaces the general text. An empty one, as `handOver` gives when
  // nothing was begun, lets the general text show.
  if (outcome.kind === 'unpaid')
    return {
      icon: matThumbDown,
      color: 'negative',
      heading: 'Payment Failure',
      text: outcome.text ? undefined : text,
      reason: outcome.text,
      step: retry,
    }
  // A payment id means that the money has arrived, so the button only looks again: a retry here
  // could charge twice.
  if (outcome.kind === 'pending' && outcome.paymentId)
    return {
      ...waiting,
      heading: 'Payment received, being checked',
      text: 'We have your money and are checking it with the bank. Please do not pay again.',
      reason: outcome.text,
      step: { label: 'Check again', take: () => void order.arrive(idOf(order.payment!)) },
    }
  // Left are pending payments without an id and those whose end is unknown. A pending one gets no
  // button where the product waits for the bank; otherwise a retry is offered, marked as unsure.
  const isPending = outcome.kind === 'pending'
  const isAwaited = isPending && order.product.awaitsBank
  return {
    icon: isPending ? matHourglassTop : matHelpOutline,
    color: 'secondary',
    heading: isPending ? 'Payment Under Progress' : 'Payment not confirmed',
    reason: outcome.text,
    ...(isFromWallet(base)
      ? { note: CHECK_WALLET }
      : {
          text,
          note: 'Please check your SMS notifications or bank account statements to verify your payment status.',
        }),
    step: isAwaited ? undefined : { ...retry, isUnsure: true },
  }
}
