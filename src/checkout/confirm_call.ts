import { idOf, type Order } from '@/payment/orders'
import { accountFields, isAtGateway } from '@/payment/payment_base'
import { errorOf, isLoginMissing, type CallOptions, type Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { ownerOf } from '@/shell/user_record'
import type { OrderAnswer, PaidPayment } from './ordered_product'

/** Milliseconds. Nobody waits longer to learn how an order stands. */
export const ANSWERED_WITHIN = 60_000

/** The usual meaning of the agency's answer to a confirm call. */
export function orderAnswer<Data>(outcome: Outcome<Data>): OrderAnswer<Data> | null {
  if (outcome.kind === 'success') return { state: 'confirmed', data: outcome.data }
  if (isLoginMissing(outcome)) return null
  return outcome.kind === 'noAnswer' ? { state: 'unanswered' } : { state: 'refused', error: errorOf(outcome) }
}

/**
 * The agency is asked about an order on the account on which it was ordered, whoever uses the client now. The token of
 * another login has no business there.
 */
export function onItsAccount(shell: Shell, order: Order): CallOptions {
  return {
    processId: idOf(order),
    headerFields: accountFields(order.base),
    forAnybody: true,
    ...(order.owner !== ownerOf(shell.root.UserInfo) && { bearer: false }),
  }
}

/** The same for its record at the agency: the mobile number proves that it is the customer's. */
export function forItsRecord(shell: Shell, order: Order): CallOptions {
  const { headerFields, ...options } = onItsAccount(shell, order)
  const CustomerMobileNumber = order.base.CustomerMobile
  return {
    ...options,
    headerFields: { ...headerFields, CustomerMobileNumber },
    quiet: true,
    within: ANSWERED_WITHIN,
  }
}

/** How an order was paid, as confirm calls tell it. */
export function paidWith({ base, outcome }: PaidPayment) {
  const atGateway = isAtGateway(base)
  return {
    Payment_Mode: atGateway ? ('Payment_Gateway' as const) : ('PrePaid_Money' as const),
    Payment_Gateway: atGateway ? base.PGInfo : '',
    Payment_Data: atGateway ? outcome.data : '',
  }
}
