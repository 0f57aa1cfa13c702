import type { OrderAnswer } from '@/checkout/ordered_product'
import type { Shell } from '@/shell/shell'
import { loadTicket, type FlightTicketRecord } from '../ticket/ticket_record'

interface TicketOrder {
  Booking_RefNo: string
  isTapped: boolean
  processId?: string
  /** The ticket shows that it has been carried out. */
  isDone(ticket: FlightTicketRecord): boolean
}

/**
 * How an order for a ticket stands whose request got no answer. What the agency may have carried out is ordered again
 * only by a tap, and only when the ticket does not show it: then this gives nothing.
 */
export async function findCarriedOut(shell: Shell, order: TicketOrder): Promise<OrderAnswer | null> {
  const { Booking_RefNo, isTapped, processId, isDone } = order
  const ticket = isTapped && (await loadTicket(shell, Booking_RefNo, { processId, Fare_Option: 0 }))
  if (!ticket) return { state: 'unanswered' }
  return isDone(ticket) ? { state: 'confirmed', data: null } : null
}
