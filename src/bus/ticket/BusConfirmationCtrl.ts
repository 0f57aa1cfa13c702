import { OrderResultCtrl } from '@/checkout/OrderResultCtrl'
import { sumOf } from '@/checkout/price_rows'
import type { PriceRow } from '@/checkout/PriceSummary.vue'
import { idOf, type Order } from '@/payment/orders'
import type { Shell } from '@/shell/shell'
import { TicketViewer } from '@/tickets/TicketViewer'
import {
  readChosenSeats,
  removeChosenSeats,
  writeBlockedSeats,
  type BlockedSeats,
  type ChosenSeats,
} from '../bus_booking'
import { busOrder, type BusTicketing } from './bus_order'
import { busTickets, loadTicket } from './bus_ticket'

/** What became of the seats' payment and ticket. */
export class BusConfirmationCtrl extends OrderResultCtrl<BusTicketing, BlockedSeats> {
  readonly tickets: TicketViewer
  /** Nothing of an earlier booking once other seats have been chosen. */
  booked: ChosenSeats | null = null

  constructor(shell: Shell) {
    super(shell, busOrder(shell), 'BusSearch')
    this.tickets = new TicketViewer(shell)
  }

  protected take(order: Order<BlockedSeats>) {
    const { platform } = this.shell
    const chosen = readChosenSeats(platform)
    // Home has removed the record, and the order has the seats only until it ends.
    if (order.details && !chosen) writeBlockedSeats(platform, order.details, order.base)
    this.booked = chosen?.booking.ProcessID === idOf(order) ? chosen : (order.details ?? null)
  }

  protected forget(processId: string) {
    removeChosenSeats(this.shell.platform, processId)
  }

  /** What is paid, and with a deal what comes back. */
  get price(): { rows: PriceRow[]; total: PriceRow } {
    const { state, isPaid, amount } = this.order
    const cashback = this.booked?.booking.DealDetails?.DealValue ?? 0
    const rows = [
      { label: state === 'unpaid' ? 'To be paid now' : isPaid ? 'Paid' : 'Amount', amount },
      { label: 'Cashback after your journey', amount: -cashback },
    ]
    return { rows: cashback ? rows : [], total: { label: 'Total Booking Cost', amount: sumOf(rows) } }
  }

  /** "View ticket" */
  async OpenTicket() {
    const { BookRefNo, CustomerMobile, Header } = this.order.payment!.base
    const ticket = await loadTicket(this.shell, BookRefNo, {
      processId: Header.ProcessId,
      headerFields: { CustomerMobileNumber: CustomerMobile },
    })
    if (ticket) this.tickets.show(busTickets(ticket))
  }
}
