import type { Shell } from '@/shell/shell'
import { isOfFlow, ordersOf, showOrder } from './find_orders'
import {
  forgetOrder,
  giveUp,
  idOf,
  isBegun,
  isForgotten,
  isGivenUp,
  isReceived,
  isUnchanged,
  noteOrder,
  readOrder,
  shownTitle,
  type Order,
} from './orders'
import { isFromWallet } from './payment_base'
import type { FlowName } from './payment_flows'
import { CHECK_WALLET } from './payment_outcome'

/**
 * Lets one tab at a time pay for something: a purchase, or whatever is bought for one booking. Another one says so, and
 * gives `otherwise`.
 */
export const payAlone = <T, U>(
  { platform, dialogs }: Shell,
  what: string,
  pay: () => Promise<T>,
  otherwise: U,
) =>
  platform.alone(`Payment ${what}`, pay, () => {
    void dialogs.tell('This is being paid in another window. Please finish or close the payment there first.')
    return otherwise
  })

/** Money that has arrived, perhaps in another tab, is not asked for again: its order is shown. */
export function showReceived(shell: Shell, processId: string): boolean {
  const order = readOrder(shell.platform.local, processId)
  if (!order || !isReceived(order)) return false
  showOrder(shell, order)
  return true
}

/** Another tab may have gone further with an order since it was read: then that is shown. */
export function isStillSo(shell: Shell, order: Order): boolean {
  const now = readOrder(shell.platform.local, idOf(order))
  if (isUnchanged(now, order)) return true
  showOrder(shell, now ?? order)
  return false
}

/** Only the user's bank can tell, or the statement of the wallet, as long as the end of a payment is not known. */
export const isNotDebited = ({ dialogs }: Shell, { base }: Order) =>
  dialogs.ask({
    title: 'Has your account been debited?',
    text: isFromWallet(base)
      ? CHECK_WALLET
      : 'We do not know yet whether your earlier payment went through. Please check your bank messages or statement first, so that you do not pay twice.',
    ok: 'Not debited, pay again',
    cancel: 'Not now',
  })

/**
 * Asked before anything is paid for whose earlier payment has no known end. While another tab is just paying for it, that
 * is said instead. "Not now" runs `notNow`.
 */
export const isSureNotPaid = (shell: Shell, order: Order, notNow = () => {}) =>
  payAlone(
    shell,
    order.purchase,
    async () => {
      if (await isNotDebited(shell, order)) return isStillSo(shell, order)
      notNow()
      return false
    },
    false,
  )

/** Asked before anything is ordered in place of what may have been paid: from then on the new one counts. */
export async function mayReplace(shell: Shell, earlier: Order, notNow?: () => void): Promise<boolean> {
  const isSure = await isSureNotPaid(shell, earlier, notNow)
  if (isSure) giveUp(shell.platform.local, idOf(earlier), shell.platform.now().getTime())
  return isSure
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

export interface Purchase {
  flow: FlowName
  purchase: string
  /** Of the flow that asks, where it may have an order of its own already. */
  processId?: string
}

/** The same purchase, ordered before in another flow: begun, or done a short while ago. */
const earlierOrder = (shell: Shell, { flow, purchase, processId }: Purchase) =>
  ordersOf(shell)
    .filter(isOfFlow(flow))
    .find(
      (order) =>
        idOf(order) !== processId &&
        order.purchase === purchase &&
        isBegun(order) &&
        !isGivenUp(order) &&
        !isForgotten(order, shell.platform.now().getTime()),
    )

/**
 * Asked before anything is ordered: whether the same was bought before, perhaps in another tab. False when it was, after
 * showing how that stands.
 */
export async function isNotBought(shell: Shell, purchase: Purchase): Promise<boolean> {
  const earlier = earlierOrder(shell, purchase)
  if (!earlier) return true
  const show = () => showOrder(shell, earlier)
  if (!earlier.endedAt && !isReceived(earlier)) return mayReplace(shell, earlier, show)
  const { local, now } = shell.platform
  // What still has no answer then may have failed, and the money be back.
  const isOver = earlier.endedAt !== undefined || now().getTime() >= earlier.lapsesAt
  if (!isOver || !(await isWantedAgain(shell, earlier))) {
    show()
    return false
  }
  // From now on the new one counts. Home still tells what becomes of money that has arrived.
  if (earlier.endedAt) forgetOrder(local, idOf(earlier))
  else noteOrder(local, idOf(earlier), { purchase: '' })
  return true
}

/** It may have been refused after its payment. */
const isWantedAgain = ({ dialogs }: Shell, order: Order) =>
  dialogs.ask({
    title: 'You have ordered this already',
    text: [...new Set([shownTitle(order), order.base.BookRefNo])].join(' · '),
    ok: 'Buy it again',
    cancel: 'Show it',
  })
