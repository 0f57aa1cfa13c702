import { CheckLogin } from '@/account/account_dialogs'
import { markChoosing, markShown } from '@/shell/page_flow'
import { PaidOrder } from '@/checkout/PaidOrder'
import { isToTell } from '@/payment/find_orders'
import { readOrder } from '@/payment/orders'
import { FormatDate, SCREEN_DATE } from '@/shell/dates'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { TicketViewer } from '@/tickets/TicketViewer'
import { chosenTrips } from '../booking/reprice_request'
import { currencyOf } from '../currency'
import { cityOf, shortDate } from '../flight_texts'
import { forgetChangeFlight } from '../search/change_flight'
import { flightTickets } from '../ticket/flight_tickets'
import { loadTicket } from '../ticket/ticket_record'
import { bookingCost } from './booking_cost'
import { FlightTicketing } from './FlightTicketing'
import type { TicketData } from './ticketing'

/** What became of a booking: paid or not, booked or not, and what to do next. */
export class FlightConfirmationCtrl extends Controller {
  readonly ticketing: FlightTicketing
  readonly order: PaidOrder<TicketData>
  readonly tickets: TicketViewer

  constructor(private readonly shell: Shell) {
    super()
    this.ticketing = new FlightTicketing(shell, shell.screenProcessId())
    this.order = new PaidOrder(shell, this.ticketing)
    this.tickets = new TicketViewer(shell)
  }

  async start() {
    const { shell, ticketing, order } = this
    const { ProcessID } = ticketing
    const { local } = shell.platform
    const kept = readOrder(local, ProcessID)
    // Its payment has not begun.
    if (kept && !isToTell(shell, kept)) return shell.LoadPage(`FlightBooking/refno=${ProcessID}`)
    if (!kept || !ticketing.load()) return shell.LoadPage('home')
    forgetChangeFlight(local, ProcessID)
    await order.arrive(ProcessID)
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

  /** Which flights of a part of the booking no airline has confirmed: "Mumbai – Delhi, Mon, 01 Mar". */
  get missingFlights(): string[] {
    const { result, booking } = this.ticketing
    if (result?.kind !== 'partial') return []
    return chosenTrips(booking!).flatMap(({ Segments }, trip) => {
      const route = `${cityOf(Segments[0]!.Origin_City)} – ${cityOf(Segments.at(-1)!.Destination_City)}`
      return result.missing.includes(trip) ? `${route}, ${shortDate(Segments[0]!.Departure_DateTime)}` : []
    })
  }

  /** As it was ordered, whoever has logged in or out since. */
  get TotalTicketCost() {
    const booking = this.ticketing.booking!
    return bookingCost(booking, Boolean(booking.Order?.byAgent))
  }

  /** "Save Ticket Copy": the tickets, to be saved, printed and sent. */
  async OpenTicket() {
    const { shell, ticketing } = this
    const { OriginCode, DestinationCode, OngoingDate, CustomerInfo, BookingDetails } = ticketing.booking!
    const date = FormatDate(OngoingDate, SCREEN_DATE, 'DD, MMM, YYYY')
    const { ProcessID: processId } = ticketing
    const record = await loadTicket(shell, BookingDetails.Booking_RefNo, { processId })
    if (!record) return
    const tickets = flightTickets(shell, processId, record, {
      contact: { EmailID: CustomerInfo?.EmailID ?? '', MobileNumber: CustomerInfo?.MobileNo ?? '' },
      subject: `${OriginCode} - ${DestinationCode} | ${date}`,
      filename: `${OriginCode}-${DestinationCode}`,
      currency: currencyOf(shell, ticketing.booking!),
      clearsContact: true,
    })
    this.tickets.show(tickets)
  }

  /** Where the booking can be followed: guests have no list of bookings, and find it by reference and mobile number. */
  showBooking() {
    const { shell, ticketing } = this
    if (shell.root.UserInfo) return CheckLogin(shell, 'History?list=1')
    const { BookingDetails, CustomerInfo } = ticketing.booking!
    shell.root.refundOf = { RefNo: BookingDetails.Booking_RefNo, MobileNumber: CustomerInfo?.MobileNo ?? '' }
    shell.root.refundOpen = true
  }

  /** Home, for another flight. */
  BacktoFlight() {
    markChoosing(this.shell.platform.local)
    this.shell.LoadPage('home')
  }
}
