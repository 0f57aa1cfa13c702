/*
 * Lists the stays of the signed-in user, opens the voucher of one and cancels its room. The list
 * loads after the login and again whenever its type changes or a cancellation was answered.
 * OpenTicket sets the voucher that the dialog shows, and the cancellation works on that same
 * voucher, so one has to be open first. The hotel's answer is only told to the user; how a stay
 * stands is always taken from the reloaded list.
 */
import { signedIn } from '@/account/account_dialogs'
import { Fetched } from '@/account/Fetched'
import { CL } from '@/localisation/localisation'
import { toText } from '@/shell/outside_values'
import { Controller, Latest } from '@/shell/screen'
import type { Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { listRequest, type BookingList } from '@/tickets/booking_lists'
import { TicketViewer } from '@/tickets/TicketViewer'
import { BOOKED, loadVoucher, voucherTickets, type HotelVoucher } from '../voucher/hotel_voucher'
import { readStays, type HistoryStay } from './hotel_history'

/** The hotel has given the room up. */
const CANCELLED = '11'

const UNSURE = 'There is no answer yet. See how your booking stands before you cancel it again.'
const REQUESTED = 'Your request has been received. The hotel has not confirmed the cancellation yet.'
const DONE =
  'Your Cancellation is successful with Penalty charge of Rs {penalty}. Your amount will be refunded in a short while'

/**
 * The fields come from outside and may be missing or of another type, so they go through toText
 * before they are compared or shown.
 */
interface CancellationAnswer {
  Response_Header?: { Status_Id?: unknown; Error_Desc?: unknown } | null
  CancellationPenalty?: unknown
}

/** The stays of whoever is signed in: their vouchers, and giving a room back. */
export class HotelHistoryCtrl extends Controller {
  Type: BookingList = 'BOOKING_DATE_LIVE'
  readonly stays: Fetched<HistoryStay[]>
  /** The dialog over the list. */
  readonly tickets: TicketViewer
  /** The stay that it shows. */
  voucher: HotelVoucher | null = null
  cancelling = false
  /** The stay on show is to be cancelled. */
  Selected = false
  private readonly latest = new Latest()

  constructor(private readonly shell: Shell) {
    super()
    this.tickets = new TicketViewer(shell)
    this.stays = new Fetched(shell, { ask: () => this.askHistory(), read: readStays })
  }

  async start() {
    // The request for the list needs the user's mobile number and the login, so nothing is loaded
    // before this has ended.
    await signedIn(this.shell)
    await this.stays.load()
  }

  back() {
    this.shell.LoadPage(this.shell.Config.ProductMenu.Airline ? 'FlightHistory' : 'home')
  }

  private askHistory() {
    const { root, platform, server } = this.shell
    const request = listRequest(this.Type, root.UserInfo?.CustomerMobile ?? '', platform.now())
    return server.post('HotelHistory/History', request, { bearer: true })
  }

  GetHistory(Type: BookingList) {
    this.Type = Type
    // Never the stays of one list under another's name.
    this.stays.clear()
    return this.stays.load()
  }

  /** Opens a stay's voucher; of two answers only that for the last one counts. */
  async OpenTicket({ Booking_RefNo }: HistoryStay) {
    // If a second stay is opened while the first voucher is on its way, only the second is shown.
    // Without a voucher the dialog stays as it was.
    const voucher = await this.latest.of(loadVoucher(this.shell, Booking_RefNo, {}))
    if (!voucher) return
    this.voucher = voucher
    // Cleared before the new voucher is shown, or a tick set for the stay before would count for
    // this one.
    this.cancelling = this.Selected = false
    this.tickets.show(voucherTickets(voucher))
  }

  get isCancellable() {
    return this.voucher?.Ticket_Status_Id === BOOKED
  }

  openCancellation() {
    this.Selected = false
    this.cancelling = true
  }

  /** "Cancellation" */
  async Cancellation() {
    const { shell } = this
    const { Booking_RefNo } = this.voucher!
    // Both are needed: the user's tick and a voucher that is still booked. Without them nothing is
    // sent.
    if (!this.Selected || !this.isCancellable) return shell.dialogs.ShowError('Please Select Hotel to Cancel')
    await this.doOnce(async () => {
      const request = { lobjHotelCancellationRequest: { Booking_RefNo } }
      const answer = await shell.hold(() =>
        shell.server.post<CancellationAnswer | null>('HotelHistory/Cancellation', request, { bearer: true }),
      )
      // Whatever was answered, the list tells how the stay stands.
      this.cancelling = this.Selected = this.tickets.open = false
      // Told without waiting for the message to be closed, so the list is reloaded behind it.
      this.tellCancelled(answer)
      await this.stays.load()
    })
  }

  private tellCancelled(answer: Outcome<CancellationAnswer | null>) {
    const { Response_Header, CancellationPenalty } = (answer.data ?? {}) as CancellationAnswer
    const reason = toText(Response_Header?.Error_Desc)
    // The order matters. A lost answer may hide a cancellation that went through, so it warns
    // against a blind repeat. A refusal gives the hotel's reason if there is one. A success counts
    // as cancelled only with status 11; any other is merely a received request. A penalty that is
    // missing is told as 0.
    if (answer.kind === 'noAnswer') this.shell.tellAnswer(answer, UNSURE)
    else if (answer.kind !== 'success') this.shell.tellAnswer(answer, reason || answer.text)
    else if (toText(Response_Header?.Status_Id) !== CANCELLED)
      void this.shell.dialogs.tell(reason || REQUESTED)
    else void this.shell.dialogs.tell(CL(DONE, { penalty: toText(CancellationPenalty) || 0 }))
  }
}
