import { openLoginHere, signedIn } from '@/account/account_dialogs'
import { Fetched } from '@/account/Fetched'
import type { Order } from '@/payment/orders'
import { addressParameter } from '@/shell/address'
import { saveTable } from '@/shell/documents'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { TicketViewer } from '@/tickets/TicketViewer'
import { Cancellation } from '../aftersales/cancellation/Cancellation'
import { GotoPostAddon } from '../aftersales/add_on/add_on_link'
import { changePath, unansweredChanges } from '../aftersales/reschedule/reschedule_payment'
import { RescheduleRequest } from '../aftersales/reschedule/RescheduleRequest'
import { forgetWaitingCheckIn } from '../aftersales/check_in/check_in_request'
import { WebCheckIn } from '../aftersales/check_in/WebCheckIn'
import type { ServicesPurchase } from '../aftersales/services/services_purchase'
import { TicketServices } from '../aftersales/services/TicketServices'
import { historyTickets } from '../ticket/flight_tickets'
import { actionsOf } from '../ticket/ticket_facts'
import { loadTicket, type FlightTicketRecord } from '../ticket/ticket_record'
import {
  createSearch,
  historyRequest,
  historyTable,
  isHeld,
  isSearchable,
  readHistory,
  type HistoryEntry,
  type HistorySearch,
  type Policy,
} from './history_list'

/** The bookings of a customer or an agent, and what can be done with each. */
export class TravelController extends Controller {
  readonly ProcessID: string
  /** Policies that were bought without a flight have a list of their own. */
  readonly product: 'Airline' | 'TravelInsurance'
  /** The dialog over the list. */
  readonly tickets: TicketViewer
  readonly reschedule: RescheduleRequest
  readonly cancellation: Cancellation
  readonly services: TicketServices
  readonly checkIn: WebCheckIn
  /** The booking that the dialog shows. */
  TicketData: FlightTicketRecord | null = null
  search: HistorySearch
  readonly TicketHistory: Fetched<HistoryEntry[]>
  SelectedPolicyContent: Policy[] = []
  policiesOpen = false
  /** Changes of flights that got no answer. */
  unansweredChanges: Order[] = []
  /** What the list was asked for; the form may say something else by now. */
  private listed: HistorySearch
  private wanted = ''

  constructor(private readonly shell: Shell) {
    super()
    this.ProcessID = shell.screenProcessId()
    this.product = addressParameter(shell.href, 'product') === 'insurance' ? 'TravelInsurance' : 'Airline'
    this.tickets = new TicketViewer(shell)
    this.reschedule = new RescheduleRequest(shell, this.ProcessID)
    this.cancellation = new Cancellation(shell, this.ProcessID, () => this.showChanged())
    this.services = new TicketServices(
      shell,
      this.ProcessID,
      (purchase) => void this.showAdded(purchase),
      (purchase) => void this.showTicketOf(purchase),
    )
    this.checkIn = new WebCheckIn(
      shell,
      this.ProcessID,
      (record, pnr) => this.services.BuySeats(record, pnr),
      () => this.refreshTicket(),
    )
    this.search = this.listed = createSearch(this.isCustomer ? 'range' : 'month', shell.platform.now())
    this.TicketHistory = new Fetched(shell, { ask: () => this.askHistory(), read: readHistory })
  }

  async start() {
    const { shell } = this
    this.unansweredChanges = unansweredChanges(shell)
    if (!shell.root.UserInfo) openLoginHere(shell, 'customer')
    await signedIn(shell)
    const reference = addressParameter(shell.href, 'ticket')
    // It comes first: what is told of its services, and bought for it, lies over it.
    if (reference) await this.OpenTicket(reference)
    // What has been paid for does not wait for the list.
    void this.services.confirmation.ConfirmPostSSR()
    // Whoever has just booked looks for that booking.
    if (this.isCustomer || addressParameter(shell.href, 'list')) return this.GetHistory()
  }

  back() {
    this.shell.LoadPage('home')
  }

  get isAgent() {
    return this.shell.isAgent
  }

  /** Whoever books for others has too many bookings to list them unasked. */
  private get isCustomer() {
    const { root, Config } = this.shell
    return !this.isAgent && (!Config.SuperUser || root.UserInfo?.CustomerMobile !== Config.SuperUser)
  }

  async GetHistory() {
    if (!isSearchable(this.search)) return this.shell.dialogs.ShowError('Please Select Valid Date')
    this.listed = { ...this.search }
    // Never the bookings of one time under another.
    this.TicketHistory.clear()
    await this.refresh()
  }

  /** The same bookings, as they stand now. */
  private async refresh() {
    await this.TicketHistory.load()
    if (this.TicketHistory.state === 'loaded') void this.services.confirmation.ConfirmPostSSR()
  }

  private askHistory() {
    const { shell, listed, ProcessID: processId } = this
    const mobile = this.isAgent ? '' : (shell.root.UserInfo?.CustomerMobile ?? '')
    const action = this.product === 'Airline' ? 'FlightHistory/History' : 'FlightHistory/InsuranceHistory'
    return shell.server.post(action, historyRequest(listed, mobile, shell.platform.now()), {
      processId,
      bearer: true,
    })
  }

  /** An insurance shows its policies, held flights are ticketed first, and every other booking opens. */
  openEntry(entry: HistoryEntry) {
    if (entry.Policy_PlanHistoryDetails.length) return this.ViewPolicyDetails(entry.Policy_PlanHistoryDetails)
    return isHeld(entry) ? this.ShowConfirmBookTicketModal(entry.Refno) : this.OpenTicket(entry.Refno)
  }

  /** Opens a booking's tickets; of two answers only that for the last one counts. */
  async OpenTicket(reference: string) {
    const { shell, ProcessID: processId } = this
    this.wanted = reference
    forgetWaitingCheckIn(shell.platform.local)
    const record = await loadTicket(shell, reference, { processId, Fare_Option: 0 })
    if (!record || this.wanted !== reference) return
    this.TicketData = record
    this.tickets.show(historyTickets(shell, processId, record, () => void this.GetHistory()))
  }

  /** The chosen one of the booking's tickets. By its place: both directions may carry the same PNR. */
  get selected() {
    return this.TicketData?.AirPNRDetails[this.tickets.SelectedIndex]
  }

  get actions() {
    return this.selected && actionsOf(this.selected)
  }

  /** A ticket has been given up, or may have been: the list tells how it stands. */
  private showChanged() {
    this.tickets.open = false
    void this.GetHistory()
  }

  /** "Get Add-on". The window has the screen to itself. */
  async GotoPostAddon() {
    if (await GotoPostAddon(this.shell, this.TicketData!.Booking_RefNo)) this.tickets.open = false
  }

  /** "Buy Add on Services" */
  async buyServices() {
    if (this.tickets.hasDocument()) await this.services.GetPostSSR(this.TicketData!, this.selected!)
  }

  /** "Web Check-in", here or on the airline's own page, which has the screen to itself. */
  async openCheckIn() {
    if (!this.tickets.hasDocument()) return
    if ((await this.checkIn.openFor(this.TicketData!, this.selected!)) === 'portal') this.tickets.open = false
  }

  /** The chosen ticket, as it stands now. */
  private async refreshTicket() {
    const { SelectedIndex } = this.tickets
    await this.OpenTicket(this.TicketData!.Booking_RefNo)
    this.tickets.SelectTrip(SelectedIndex)
  }

  /** The ticket that services are for. False when it cannot be shown. */
  private async showTicketOf({ Booking_RefNo, Flight_Id: flight }: ServicesPurchase): Promise<boolean> {
    await this.OpenTicket(Booking_RefNo)
    const tickets = this.TicketData?.Booking_RefNo === Booking_RefNo ? this.TicketData.AirPNRDetails : []
    const index = tickets.findIndex(({ Flights }) => Flights.some(({ Flight_Id }) => Flight_Id === flight))
    if (index >= 0) this.tickets.SelectTrip(index)
    return index >= 0
  }

  /** New services are on their ticket. A check-in that waited for seats goes on if the traveller still wants it. */
  private async showAdded(purchase: ServicesPurchase) {
    const { dialogs } = this.shell
    const isShown = await this.showTicketOf(purchase)
    const { WebCheckInRequest } = purchase
    if (!WebCheckInRequest || !isShown) {
      await dialogs.tell('Your SSR added successfully !')
      return this.GetHistory()
    }
    const text = 'Your Seat is added successfully. Do you to want to continue with Web-Checkin ?'
    if (await dialogs.ask({ text }))
      await this.checkIn.resume(this.TicketData!, this.selected!, WebCheckInRequest)
  }

  private ViewPolicyDetails(policies: Policy[]) {
    this.SelectedPolicyContent = policies
    this.policiesOpen = true
  }

  private async ShowConfirmBookTicketModal(reference: string) {
    if (await this.shell.dialogs.ask({ text: 'Are you sure you wish to book?' }))
      await this.BookTicket(reference)
  }

  /** Has held flights ticketed. Whatever is answered, the list tells how they stand before another try. */
  private BookTicket(Booking_RefNo: string) {
    return this.doOnce(async () => {
      const { shell, ProcessID: processId } = this
      const answer = await shell.hold(() =>
        shell.server.post<{ Booking_RefNo?: string } | null>(
          'FlightConfirmation/Booking',
          { Booking_RefNo, Ticketing_Type: 2 },
          { processId, bearer: true },
        ),
      )
      if (answer.kind === 'supplier') shell.tellProviderError(answer, 'History', 'Back to My Bookings')
      else if (answer.kind !== 'success' && answer.kind !== 'noAnswer') shell.tellAnswer(answer)
      const listed = this.refresh()
      // Not after the list, which would call them held until then.
      if (answer.kind === 'success') await this.OpenTicket(answer.data?.Booking_RefNo || Booking_RefNo)
      await listed
      if (answer.kind !== 'noAnswer') return
      const entry = this.TicketHistory.value?.find(({ Refno }) => Refno === Booking_RefNo)
      if (entry && !isHeld(entry)) await this.OpenTicket(Booking_RefNo)
      else shell.tellAnswer(answer, 'No answer came. See here how your booking stands before you try again.')
    })
  }

  ShowChange(change: Order) {
    this.shell.LoadPage(changePath(change))
  }

  exportHistory() {
    return saveTable(this.shell, 'History', historyTable(this.TicketHistory.value!))
  }
}
