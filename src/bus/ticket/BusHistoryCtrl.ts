import dayjs from 'dayjs'
import { Fetched } from '@/account/Fetched'
import { SERVER_DATE } from '@/shell/dates'
import { newId } from '@/shell/request_header'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { TicketViewer } from '@/tickets/TicketViewer'
import { postBus } from '../bus_server'
import { readHistory, type HistoryRow } from './bus_history'
import { busTickets, loadTicket } from './bus_ticket'
import { BusCancellation } from './BusCancellation'

/** The lists of journeys, as the agency calls them. */
export const historyTabs = [
  { caption: 'Up Coming', type: 'BOOKING_DATE_LIVE' },
  { caption: 'Cancelled Booking', type: 'BOOKING_DATE_CANCELLED' },
  { caption: 'Completed Booking', type: '' },
] as const

/** The customer's journeys by bus, with their tickets. */
export class BusHistoryCtrl extends Controller {
  readonly ProcessID = newId()
  /** Its place among them. */
  tab = 0
  readonly bookings: Fetched<HistoryRow[]>
  readonly tickets: TicketViewer
  readonly cancellation: BusCancellation

  constructor(private readonly shell: Shell) {
    super()
    this.bookings = new Fetched(shell, { ask: () => this.askHistory(), read: readHistory })
    this.tickets = new TicketViewer(shell)
    this.cancellation = new BusCancellation(shell, this.ProcessID, (isSure) => this.showCancelled(isSure))
  }

  start() {
    // The agency knows journeys by the number of who booked them.
    if (this.shell.root.UserInfo) void this.GetHistory(0)
  }

  back() {
    this.shell.LoadPage(this.shell.Config.ProductMenu.Hotel ? 'HotelHistory' : 'home')
  }

  async GetHistory(tab: number) {
    this.tab = tab
    // Never the journeys of one list under another.
    this.bookings.clear()
    await this.bookings.load()
  }

  /** What was booked in the last six months. */
  private askHistory() {
    const { shell, ProcessID: processId } = this
    const today = dayjs(shell.platform.now())
    const request = {
      Month: today.format('MM'),
      Year: today.format('YYYY'),
      Type: historyTabs[this.tab]!.type,
      FromDate: today.subtract(6, 'month').format(SERVER_DATE),
      ToDate: today.format(SERVER_DATE),
      CustomerMobile: shell.root.UserInfo!.CustomerMobile,
    }
    return postBus(shell, 'BusHistory/History', request, { processId })
  }

  async OpenTicket(reference: string) {
    const ticket = await loadTicket(this.shell, reference, { processId: this.ProcessID })
    if (!ticket) return
    this.cancellation.take(ticket)
    this.tickets.show(busTickets(ticket, true))
  }

  /** Without an answer the ticket tells what has become of its seats. */
  private showCancelled(isSure: boolean) {
    const { ticket } = this.cancellation
    this.tickets.open = false
    void this.GetHistory(0)
    if (!isSure) void this.OpenTicket(ticket!.Booking_RefNo)
  }
}
