import type { Shell } from '@/shell/shell'
import { ownerOf } from '@/shell/user_record'
import {
  allOrders,
  idOf,
  isBegun,
  isGivenUp,
  isOpen,
  isReceived,
  isRefused,
  noteOrder,
  type Order,
} from './orders'
import { flowOf, paymentFlows, type FlowName } from './payment_flows'
import { returnedResult } from './payment_outcome'

/** Whether it is of whoever uses the client now. */
export const isOfUser = ({ root }: Shell, { owner }: Order) => !owner || owner === ownerOf(root.UserInfo)

/** The orders of whoever uses the client now, newest first. */
export const ordersOf = (shell: Shell) =>
  allOrders(shell.platform.local).filter((order) => isOfUser(shell, order))

/** Theirs that have something left to do. What has been ordered and paid anew is not to be paid once more. */
export function openOrders(shell: Shell) {
  const now = shell.platform.now().getTime()
  const orders = ordersOf(shell)
  const begun = orders.filter((order) => isBegun(order) && !isGivenUp(order))
  const isReplaced = ({ purchase }: Order) => begun.some((other) => other.purchase === purchase)
  return orders.filter(
    (order) => isOpen(order, now) && !isRefused(order) && (isBegun(order) || !isReplaced(order)),
  )
}

/** The order that this tab has begun to pay: some result screens learn nothing of it from their address. */
const TAB_KEY = 'OrderOfTab'
export const isOfTab = ({ platform }: Shell, order: Order) => idOf(order) === platform.run.read(TAB_KEY)
export const markTab = ({ platform }: Shell, processId: string) => platform.run.write(TAB_KEY, processId)
/** Its result has been left. */
export const unmarkTab = ({ platform }: Shell) => platform.run.remove(TAB_KEY)

/** Another tab may be paying it at this moment. */
export const isPaidElsewhere = (shell: Shell, order: Order) =>
  !order.outcome &&
  !isOfTab(shell, order) &&
  shell.platform.now().getTime() - (order.startedAt ?? 0) < shell.Config.PgTimeout * 60_000

/** There is something to tell of its payment, also of one that comes back after another tab has given it up. */
export const isToTell = (shell: Shell, { startedAt, leaves }: Order) =>
  Boolean(startedAt || (leaves && returnedResult(shell.href)))

/** Opens the screen that shows how an order stands, or where it can still be paid; also when it was told before. */
export function showOrder(shell: Shell, order: Order) {
  markTab(shell, idOf(order))
  noteOrder(shell.platform.local, idOf(order), { seen: undefined })
  shell.open(order.base.ReturnURL)
}

export const isOfFlow = (flow: FlowName) => (order: Order) => flowOf(order.base) === paymentFlows[flow]

/**
 * A flow's order, by its process id or booking reference where one is given. Else that of this tab counts, then one that
 * has something left to do, then the newest. Somebody else may have logged in since an order was begun: it is found all
 * the same, by its name or where its payment comes back.
 */
export function findOrder(shell: Shell, flow: FlowName, of?: string): Order | null {
  const orders = allOrders(shell.platform.local).filter(isOfFlow(flow))
  const own = orders.filter((order) => isOfUser(shell, order))
  if (of) {
    const isWanted = (order: Order) => idOf(order) === of || isSameReference(order.base.BookRefNo, of)
    return own.find(isWanted) ?? orders.find(isWanted) ?? null
  }
  const now = shell.platform.now().getTime()
  const isToEnd = (order: Order) => isToTell(shell, order) && isOpen(order, now)
  const isHere = (order: Order) => isOfTab(shell, order) && (isOfUser(shell, order) || isToEnd(order))
  return orders.find(isHere) ?? unfinishedOrders(shell, flow)[0] ?? own[0] ?? null
}

/** People write references in either case. */
const isSameReference = (one: string, other: string) =>
  String(one).toUpperCase() === String(other).toUpperCase()

/**
 * A flow's orders whose payment has begun and has something left to tell or to do, this tab's first. What another tab is
 * just paying is left alone.
 */
export const unfinishedOrders = (shell: Shell, flow: FlowName): Order[] =>
  openOrders(shell)
    .filter(isOfFlow(flow))
    .filter(
      (order) => order.startedAt && (isReceived(order) || !order.seen) && !isPaidElsewhere(shell, order),
    )
    .sort((one, other) => Number(isOfTab(shell, other)) - Number(isOfTab(shell, one)))
