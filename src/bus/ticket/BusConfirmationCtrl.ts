import { PaidOrder } from '@/checkout/PaidOrder'
import { findOrder, idOf, isOfTab, readOrder, unmarkTab, type Order } from '@/payment/orders'
import { hundredths } from '@/shell/money'
import { markShown } from '@/shell/page_flow'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { TicketViewer } from '@/tickets/TicketViewer'
import { readChosenSeats, removeChosenSeats, type BlockedSeats, type ChosenSeats } from '../bus_booking'
import { busOrder, paySeats, type BusTicketing } from './bus_order'
import { busTickets, loadTicket } from './bus_ticket'

/** What became of the seats' payment and ticket. */
export class BusConfirmationCtrl extends Controller {
  readonly order: PaidOrder<BusTicketing, BlockedSeats>
  readonly tickets: TicketViewer
  /** Nothing of an earlier booking once other seats have been chosen. */
  booked: ChosenSeats | null = null

  constructor(private readonly shell: Shell) {
    super()
    this.order = new PaidOrder(shell, busOrder(shell))
    this.tickets = new TicketViewer(shell)
  }

  async start() {
    const { shell } = this
    const order = findOrder(shell, 'bus') as Order<BlockedSeats> | null
    // A result that was left is not shown again by itself.
    if (!order || (order.endedAt && !isOfTab(shell, order))) return shell.LoadPage('BusSearch')
    if (!order.startedAt) return paySeats(shell, order)
    const chosen = readChosenSeats(shell.platform)
    this.booked = chosen?.booking.ProcessID === idOf(order) ? chosen : (order.details ?? null)
    markShown(shell.platform.local)
    await this.order.arrive(idOf(order))
  }

  back() {
    this.BacktoBus()
  }

  /** What was paid, and with a deal what comes back. */
  get amounts() {
    const { TotalAmount, Gateway_Charges } = this.order.payment!.base
    const paid = hundredths(Number(TotalAmount) + Gateway_Charges)
    const cashback = this.booked?.booking.DealDetails?.DealValue ?? 0
    return { paid, cashback, total: hundredths(paid - cashback) }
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

  /** "Book Another": what is done leaves nothing private behind. */
  BacktoBus() {
    const { shell, order } = this
    const { local } = shell.platform
    if (order.payment && readOrder(local, idOf(order.payment))?.endedAt) {
      removeChosenSeats(shell.platform, idOf(order.payment))
      unmarkTab(shell)
    }
    shell.LoadPage('BusSearch')
  }
}
