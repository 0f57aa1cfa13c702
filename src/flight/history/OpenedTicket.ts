import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { permissionsOf } from './ticket_facts'
import { loadTicket, type FlightTicketRecord } from './ticket_record'

/** The booking that the history shows over its list, and which of its tickets is chosen. */
export class OpenedTicket extends Controller {
  /** The last booking that was opened; it stays while its dialog closes. */
  TicketData: FlightTicketRecord | null = null
  SelectedIndex = 0
  open = false
  /** Of two answers only that for the last opened booking counts. */
  private wanted = ''

  constructor(
    private readonly shell: Shell,
    private readonly ProcessID: string,
  ) {
    super()
  }

  async OpenTicket(Booking_RefNo: string) {
    this.wanted = Booking_RefNo
    const question = { Booking_RefNo, Fare_Option: 0 } as const
    const record = await loadTicket(this.shell, question, { processId: this.ProcessID })
    if (!record || this.wanted !== Booking_RefNo) return
    this.TicketData = record
    this.SelectedIndex = 0
    this.open = true
  }

  /** Chooses one of the booking's tickets. By its place: both directions may carry the same PNR. */
  SelectTrip(index: number) {
    this.SelectedIndex = index
  }

  get AirlineTicketData() {
    return this.TicketData?.AirPNRDetails ?? []
  }

  get selected() {
    return this.AirlineTicketData[this.SelectedIndex]!
  }

  get permissions() {
    return permissionsOf(this.selected)
  }
}
