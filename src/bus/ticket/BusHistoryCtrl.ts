/*
 * Runs the page of booked bus journeys: it signs the customer in, loads one list at a time and
 * opens a ticket from it. An opened ticket goes both to the viewer and to the cancellation, which
 * reports back when seats are given up, so that list and ticket are loaded again. One ProcessID
 * goes with all these requests.
 */
import { signedIn } from '@/account/account_dialogs'
import { Fetched } from '@/account/Fetched'
import { newId } from '@/shell/request_header'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { listRequest, type BookingList } from '@/tickets/booking_lists'
import { TicketViewer } from '@/tickets/TicketViewer'
import { postBus } from '../bus_server'
import { readHistory, type HistoryRow } from './bus_history'
import { busTickets, loadTicket } from './bus_ticket'
import { BusCancellation } from './BusCancellation'

/** The customer's journeys by bus, with their tickets. */
export class BusHistoryCtrl extends Controller {
  readonly ProcessID = newId()
  Type: BookingList = 'BOOKING_DATE_LIVE'
  readonly bookings: Fetched<HistoryRow[]>
  readonly tickets: TicketViewer
  readonly cancellation: BusCancellation

  constructor(private readonly shell: Shell) {
    super()
    this.bookings = new Fetched(shell, { ask: () => this.askHistory(), read: readHistory })
    this.tickets = new TicketViewer(shell)
    // Field initialisers run before this, so ProcessID is already set.
    this.cancellation = new BusCancellation(shell, this.ProcessID, (isSure) => this.showCancelled(isSure))
  }

  async start() {
    // The agency knows journeys by the number of who booked them.
    await signedIn(this.shell)
    await this.GetHistory('BOOKING_DATE_LIVE')
  }

  back() {
    this.shell.LoadPage(this.shell.Config.ProductMenu.Hotel ? 'HotelHistory' : 'home')
  }

  async GetHistory(Type: BookingList) {
    // Set before loading, because askHistory reads the list's type from here.
    this.Type = Type
    // Never the journeys of one list under another.
    this.bookings.clear()
    await this.bookings.load()
  }

  private askHistory() {
    const { shell, ProcessID: processId } = this
    const { CustomerMobile = '' } = shell.root.UserInfo!
    const request = listRequest(this.Type, CustomerMobile, shell.platform.now())
    return postBus(shell, 'BusHistory/History', request, { processId })
  }

  async OpenTicket(reference: string) {
    const ticket = await loadTicket(this.shell, reference, { processId: this.ProcessID })
    if (!ticket) return
    // Clears the seats and penalties picked for the last ticket before this one is shown.
    this.cancellation.take(ticket)
    this.tickets.show(busTickets(ticket, true))
  }

  /** Without an answer the ticket tells what has become of its seats. */
  private showCancelled(isSure: boolean) {
    const { ticket } = this.cancellation
    // The ticket on show still has the old state of its seats.
    this.tickets.open = false
    void this.GetHistory('BOOKING_DATE_LIVE')
    // The cancellation keeps its ticket after it ends, so the reference is still there to load it
    // afresh.
    if (!isSure) void this.OpenTicket(ticket!.Booking_RefNo)
  }
}
