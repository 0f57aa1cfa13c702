import type { OrderAnswer } from '@/checkout/PaidOrder'
import type { Shell } from '@/shell/shell'
import { loadTicket, type FlightTicketRecord } from '../ticket/ticket_record'

/** What was ordered for a ticket, and whether the agency was asked for it before. */
interface TicketOrder {
  Booking_RefNo: string
  isSent: boolean
  processId?: string
  /** The ticket shows that it has been carried out. */
  isDone(ticket: FlightTicketRecord): boolean
  send(): Promise<OrderAnswer | null>
}

/**
 * Orders for a ticket whose answer may get lost. What the agency may have carried out is ordered again only by a tap,
 * and only when the ticket does not show it.
 */
export class OrderOnce {
  /** The traveller has been told how the order stands: the next request for it is a tap. */
  private isTold = false

  constructor(private readonly shell: Shell) {}

  /** Opened anew: the next request for an old order is nobody's tap. */
  reopen() {
    this.isTold = false
  }

  async confirm(order: TicketOrder): Promise<OrderAnswer | null> {
    const { Booking_RefNo, isSent, processId } = order
    const isTapped = this.isTold
    this.isTold = true
    if (!isSent) return order.send()
    const ticket = isTapped && (await loadTicket(this.shell, Booking_RefNo, { processId, Fare_Option: 0 }))
    if (!ticket) return { state: 'unanswered' }
    return order.isDone(ticket) ? { state: 'confirmed', data: null } : order.send()
  }
}
