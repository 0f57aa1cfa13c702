import { mayReplace } from '@/payment/earlier_payments'
import { isOfFlow, ordersOf, showOrder } from '@/payment/find_orders'
import { idOf, isBegun, isOpen, isReceived, type Order } from '@/payment/orders'
import type { CallOptions } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { loadTicket } from '../ticket/ticket_record'
import { heldServices, isAsChosen, type ChosenFlights } from './chosen_flights'

/** What is about to be paid for a ticket: other flights, or services. */
export interface TicketPurchase extends Pick<CallOptions, 'processId' | 'headerFields' | 'bearer'> {
  flow: 'reschedule' | 'services'
  Booking_RefNo: string
  /** Flights that an earlier version of the client has handed over lack it. */
  chosen?: ChosenFlights
  /** Process id of the order that is tried again. */
  again?: string
  /** Shows how the ticket stands. */
  show(): void
}

/**
 * Other flights and services that may have been paid for a ticket, or that still have an end to be told; all but the order
 * with that process id.
 */
export function openChanges(shell: Shell, Booking_RefNo: string, own?: string): Order[] {
  const now = shell.platform.now().getTime()
  const [isMove, isPurchase] = [isOfFlow('reschedule'), isOfFlow('services')]
  return ordersOf(shell).filter(
    (order) =>
      order.base.BookRefNo === Booking_RefNo &&
      idOf(order) !== own &&
      (isMove(order) || isPurchase(order)) &&
      isBegun(order) &&
      isOpen(order, now),
  )
}

/**
 * Whether the agency could take the money of another one for this order, as it only looks at how much has been paid for the
 * ticket: of one that has been paid, or that costs more, may have been and can still be carried out.
 */
export function mayBeMistaken(shell: Shell, order: Order): boolean {
  const now = shell.platform.now().getTime()
  const priceOf = ({ base }: Order) => Number(base.TotalAmount)
  return openChanges(shell, order.base.BookRefNo, idOf(order)).some(
    (other) =>
      isReceived(other) || (!other.outcome && now < other.lapsesAt && priceOf(other) > priceOf(order)),
  )
}

/**
 * Asked before a ticket is moved or given services, at the first try and at every other. False after showing what stands
 * in the way: another change that has been paid for, or what has become of the ticket since it was opened. Also when
 * nobody knows.
 */
export async function mayChange(
  shell: Shell,
  { flow, Booking_RefNo, chosen, again, show, ...options }: TicketPurchase,
): Promise<boolean> {
  const others = openChanges(shell, Booking_RefNo, again)
  const paid = others.find(isReceived)
  if (paid) {
    showOrder(shell, paid)
    return false
  }
  // Beside a payment without a known end a ticket may get other services, but not move once more.
  const unknown = flow === 'reschedule' ? others.filter(isOfFlow('reschedule')) : []
  for (const move of unknown) if (!(await mayReplace(shell, move))) return false
  if (!chosen) return true
  const ticket = await loadTicket(shell, Booking_RefNo, { ...options, Fare_Option: 0 })
  if (!ticket) return false
  const hasSameServices = String(heldServices(ticket)) === String(chosen.servicesBefore)
  if (hasSameServices && isAsChosen(ticket, chosen)) return true
  await shell.dialogs.tell('This ticket has changed since you opened it, so no payment was started.')
  show()
  return false
}
