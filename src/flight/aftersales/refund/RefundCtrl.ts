import type { WantedFocus } from '@/account/follow_focus'
import { mobileMessage } from '@/components/field_rules'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { TicketViewer } from '@/tickets/TicketViewer'
import { flightTickets } from '../../ticket/flight_tickets'
import { actionsOf, currencyOf, reducedPrice } from '../../ticket/ticket_facts'
import { loadTicket, type FlightTicketRecord } from '../../ticket/ticket_record'
import { GuestCancellation } from './GuestCancellation'
import { readRefunds, type RefundAnswer, type RefundStatusDetail } from './refund_status'

/** The status of a refund is asked for by a whole reference. */
const SHORTEST_REFERENCE = 8

/** "Know Your Refund": guests find a booking by its reference and mobile number, cancel it, and follow the refund. */
export class RefundCtrl extends Controller {
  ViewRefund = { MobileNumber: '', RefNo: '' }
  focus: WantedFocus | null = null
  /** The refunds of the booking that was asked for, and which of them is on show. */
  RefundDetails: RefundStatusDetail[] = []
  ReffNo = ''
  SelectedIndex = 0
  statusOpen = false
  /** The booking that the ticket dialog shows. */
  TicketData: FlightTicketRecord | null = null
  readonly tickets: TicketViewer
  readonly cancellation: GuestCancellation

  constructor(private readonly shell: Shell) {
    super()
    this.ViewRefundDetails()
    this.tickets = new TicketViewer(shell)
    this.cancellation = new GuestCancellation(shell, shell.ProcessID, () => void this.showChanged())
  }

  /** Each opening begins anew. */
  ViewRefundDetails() {
    this.ViewRefund = { MobileNumber: '', RefNo: '', ...this.shell.root.refundOf }
  }

  async OpenRefundStatus() {
    const { shell } = this
    const { MobileNumber: CustomerMobileNumber } = this.ViewRefund
    const { RefNo } = this
    if (this.busy || !(await this.isComplete(SHORTEST_REFERENCE))) return
    const answer = await this.doOnce(() =>
      shell.server.post<RefundAnswer | null>(
        'FlightBooking/RefundStatus',
        { lobjTicketRefundRequest: { RefNo } },
        { headerFields: { CustomerMobileNumber }, blocking: true },
      ),
    )
    if (!answer) return
    const data = answer.data as RefundAnswer | null
    const refunds = readRefunds(data)
    if (answer.kind !== 'success') return shell.tellAnswer(answer, refunds[0]?.Remarks || data?.Filler1)
    if (!refunds.length) return shell.tellAnswer(answer, 'There is no refund for this booking yet.')
    this.RefundDetails = refunds
    this.ReffNo = RefNo
    this.SelectedIndex = 0
    this.statusOpen = true
    shell.root.refundOpen = false
  }

  async OpenRefundTicket() {
    if (this.busy || !(await this.isComplete(1))) return
    this.cancellation.MobileNumber = this.ViewRefund.MobileNumber
    if (await this.showTicket(this.RefNo)) this.shell.root.refundOpen = false
  }

  /** References are written in capitals, however they are typed. */
  private get RefNo() {
    return this.ViewRefund.RefNo.trim().toUpperCase()
  }

  /** The chosen one of the booking's tickets, by its place: several may carry the same PNR. */
  get selected() {
    return this.TicketData?.AirPNRDetails[this.tickets.SelectedIndex]
  }

  get isCancellable() {
    return Boolean(this.selected && actionsOf(this.selected).cancel)
  }

  private async showTicket(reference: string): Promise<boolean> {
    const { shell } = this
    const headerFields = { CustomerMobileNumber: this.cancellation.MobileNumber }
    const options = { processId: shell.ProcessID, headerFields }
    const record = await this.doOnce(() =>
      loadTicket(shell, reference, {
        ...options,
        Fare_Option: 0,
        refusal: (text, reason) => reason || text,
      }),
    )
    if (!record) return false
    const { Customer_Email: EmailID, Customer_Mobile: MobileNumber } = record.CustomerDetail
    this.TicketData = record
    this.tickets.show(
      flightTickets(shell, shell.ProcessID, record, {
        headerFields,
        contact: { EmailID, MobileNumber },
        currency: currencyOf(record),
        priceOf: reducedPrice,
      }),
    )
    return true
  }

  /** A ticket has been given up, or may have been: only the booking tells. */
  private async showChanged() {
    const { tickets, TicketData } = this
    const { SelectedIndex } = tickets
    if (await this.showTicket(TicketData!.Booking_RefNo)) tickets.SelectTrip(SelectedIndex)
    else tickets.open = false
  }

  private async isComplete(shortest: number): Promise<boolean> {
    const { RefNo } = this
    const { MobileNumber } = this.ViewRefund
    const { dialogs, root } = this.shell
    const isReference = /^[A-Z\d]+$/.test(RefNo) && RefNo.length >= shortest
    const fault = mobileMessage(MobileNumber, root.MobileCode)
      ? { text: 'Please Enter Valid Mobile Number', field: 'txtRefundMobile' }
      : !isReference && { text: 'Please Enter Valid Reference Number', field: 'txtRefundReference' }
    if (!fault) return true
    await dialogs.tell(fault.text)
    this.focus = { field: fault.field }
    return false
  }
}
