import { symbolOf } from '@/components/money_currency'
import { CL } from '@/localisation/localisation'
import { formatAmount } from '@/shell/money'
import type { Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { ownerOf } from '@/shell/user_record'
import { readOrder, writeOrder, type Order } from '@/payment/orders'
import { createPaymentBase, type PaymentBase } from '@/payment/payment_base'
import type { PaymentChoice } from '@/payment/payment_choice'
import type { FlowName } from '@/payment/payment_flows'
import type { PaymentOutcome } from '@/payment/payment_outcome'
import { isNotBought, isStillDue, payAlone } from '@/payment/earlier_payments'
import { InitiatePayment } from '@/payment/payment_road'

/** What has been ordered: what it comes to, by and for whom, and what confirming it needs. */
export type Ordered<Details = unknown> = Parameters<typeof createPaymentBase>[3] &
  Pick<Order<Details>, 'title' | 'purchase' | 'owner' | 'details'> & {
    /** When the agency was asked, if that was not just now. */
    orderedAt?: number
  }

/** Who orders, and on whose account. */
export type Orderer = Pick<Ordered, 'owner' | 'Header'>

/** Taken as the agency is asked: somebody may log in before it has answered. */
export const orderer = (shell: Shell, processId: string): Orderer => ({
  owner: ownerOf(shell.root.UserInfo),
  Header: shell.GetHeader(processId),
})

/** Why nothing could be reserved, where the agency gives no reason: what it forgets again can simply be ordered anew. */
export function silentRefusal({ kind }: Outcome): string {
  if (kind === 'noAnswer') return 'No answer has come. You have not paid anything. Please try again.'
  if (kind === 'success')
    return 'We do not know whether your order was taken. You have not paid anything. Please try again.'
  return ''
}

/** When the agency gives up what was ordered then, unless it is paid. */
const lapseOf = ({ Config }: Shell, orderedAt: number) => orderedAt + Config.MaximumTime * 60_000

const NOT_HELD =
  'Your order was not paid in time and is no longer held. Please check the total before you order it again.'

/** Whether it was not paid in time. Then it is ordered anew, once the customer has seen what that costs now. */
export function hasLapsed(shell: Shell, orderedAt: number, text = NOT_HELD): boolean {
  const isLapsed = shell.platform.now().getTime() >= lapseOf(shell, orderedAt)
  if (isLapsed) void shell.dialogs.tell(text)
  return isLapsed
}

/**
 * Whether the payment can begin: the fee of its mode is known, and what is to be paid is what was on show. Another total
 * is asked about. `currency` is its code; without one it is that of the selected country.
 */
export async function isTotalAgreed(
  shell: Shell,
  choice: PaymentChoice,
  payable: () => number,
  currency?: string,
): Promise<boolean> {
  const shown = payable()
  return (await choice.settle()) && isStillAgreed(shell, shown, payable(), currency)
}

/** Whether what is to be paid now is what was on show. Another total is asked about. */
export async function isStillAgreed(
  shell: Shell,
  shown: number,
  payable: number,
  currency?: string,
): Promise<boolean> {
  if (payable === shown) return true
  const total = `${symbolOf(shell, currency)}\u00a0${formatAmount(payable)}`
  return shell.dialogs.ask({ text: CL('The total is now {total}. Do you want to go on?', { total }) })
}

/**
 * Keeps an order as soon as the agency has its reference, so that everything later reads it there. Nothing, after
 * saying so, when the phone has no room for it.
 */
export async function keepOrder(
  shell: Shell,
  flow: FlowName,
  choice: PaymentChoice | null,
  ordered: Ordered,
): Promise<Order | null> {
  const { local, now } = shell.platform
  const { title, purchase, details, owner, orderedAt = now().getTime(), ...facts } = ordered
  // What is held stays on the account on which it was ordered, whoever has logged in since.
  const known = readOrder(local, facts.Header.ProcessId)
  const held = known?.base.BookRefNo === facts.BookRefNo ? known : null
  const { Header } = held?.base ?? facts
  const order: Order = {
    base: await createPaymentBase(shell, flow, choice, { ...facts, Header }),
    title,
    purchase,
    details,
    owner: held?.owner ?? owner,
    orderedAt,
    lapsesAt: lapseOf(shell, orderedAt),
  }
  if (writeOrder(local, order)) return order
  void shell.dialogs.tellNoRoom('payment')
  return null
}

/**
 * Has an order paid, by a gateway or from the wallet alike; without a choice nothing is due. `keep` writes what the
 * product's own result screen needs. Gives how the payment stands when nothing has opened.
 */
export async function handOver(
  shell: Shell,
  flow: FlowName,
  choice: PaymentChoice | null,
  ordered: Ordered,
  keep: (base: PaymentBase) => boolean | Promise<boolean> = () => true,
): Promise<PaymentOutcome | null> {
  const unpaid: PaymentOutcome = { kind: 'unpaid', text: '' }
  if (choice && !(await choice.settle())) return unpaid
  const { purchase, Header } = ordered
  const processId = Header.ProcessId
  const pay = async () => {
    if (!(await isStillDue(shell, processId, purchase))) return null
    // Another tab may have bought the same while the agency was asked.
    if (!(await isNotBought(shell, { flow, purchase, processId }))) return null
    const order = await keepOrder(shell, flow, choice, ordered)
    if (!order || !(await keep(order.base))) return unpaid
    return InitiatePayment(shell, order.base)
  }
  return payAlone(shell, purchase, pay, unpaid)
}
