import { markChoosing, markShown } from '@/checkout/page_flow'
import { PaidOrder } from '@/checkout/PaidOrder'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { forgetChangeFlight } from '../search/change_flight'
import { bookingCost } from './booking_cost'
import { FlightTicketing } from './FlightTicketing'
import type { TicketData } from './ticketing'

/** What became of a booking: paid or not, booked or not, and what to do next. */
export class FlightConfirmationCtrl extends Controller {
  readonly ticketing: FlightTicketing
  readonly order: PaidOrder<TicketData>

  constructor(private readonly shell: Shell) {
    super()
    this.ticketing = new FlightTicketing(shell, shell.screenProcessId())
    this.order = new PaidOrder(shell, this.ticketing)
  }

  async start() {
    const { shell, ticketing, order } = this
    const { ProcessID } = ticketing
    const { local } = shell.platform
    if (!ticketing.load()) return shell.LoadPage('home')
    forgetChangeFlight(local, ProcessID)
    if (ticketing.booking!.PaymentDetails.PaymentMode === 'PrePaid_Money') return order.confirm()
    await order.arrive(ProcessID)
    // Its payment has not begun.
    if (!order.state) return shell.LoadPage(`FlightBooking/refno=${ProcessID}`)
    if (order.payment?.outcome.kind === 'unknown') markShown(local)
  }

  back() {
    this.BacktoFlight()
  }

  /** What is missing or still to come, in the agency's words; it may carry formatting. */
  get reason(): string {
    const { answer } = this.order
    return (answer?.state === 'pending' && answer.text) || this.ticketing.result?.reason || ''
  }

  get TotalTicketCost() {
    return bookingCost(this.ticketing.booking!, this.shell.root.B2BFlag === '1')
  }

  /** Home, for another flight. */
  BacktoFlight() {
    markChoosing(this.shell.platform.local)
    this.shell.LoadPage('home')
  }
}
