import type { OrderAnswer } from '@/checkout/ordered_product'
import type { CallOptions } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { loadTicket, type FlightTicketRecord } from '../ticket/ticket_record'

interface TicketOrder extends Pick<CallOptions, 'processId' | 'headerFields' | 'bearer'> {
  Booking_RefNo: string
  isTapped: boolean
  /** Whether the ticket shows that it has been carried out; nothing when nobody can tell. */
  isDone(ticket: FlightTicketRecord): boolean | null | Promise<boolean | null>
}

/**
 * How an order for a ticket stands whose request got no answer. What the agency may have carried out is ordered again
 * only by a tap, and only when the ticket does not show it: then this gives nothing.
 */
export async function findCarriedOut(shell: Shell, order: TicketOrder): Promise<OrderAnswer | null> {
  const { Booking_RefNo, isTapped, isDone, ...options } = order
  const ticket = isTapped ? await loadTicket(shell, Booking_RefNo, { ...options, Fare_Option: 0 }) : null
  const isFound = ticket && (await isDone(ticket))
  if (isFound) return { state: 'confirmed', data: null }
  return isFound === null ? { state: 'unanswered' } : null
}
