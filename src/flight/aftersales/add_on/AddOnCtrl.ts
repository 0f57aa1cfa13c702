import { PaidOrder } from '@/checkout/PaidOrder'
import { createPaymentBase } from '@/payment/payment_base'
import { PaymentChoice } from '@/payment/payment_choice'
import { paymentFlows } from '@/payment/payment_flows'
import { InitiatePayment } from '@/payment/payment_road'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { screenAddress } from '@/shell/site_base'
import { loadTicket, type FlightTicketRecord } from '../../ticket/ticket_record'
import { VasChoice } from '../../vas/VasChoice'
import { readArrival } from './add_on_link'
import { postAddOns } from './add_on_requests'
import { FetchVAS, vasJourney } from './add_on_plans'
import { AddOnIssue } from './AddOnIssue'

/** Sells add-ons for a flight booking that exists, and issues them once they are paid. A link leads here. */
export class AddOnCtrl extends Controller {
  readonly payment: PaymentChoice
  readonly vas: VasChoice
  /** Shown once a payment has been made or tried. */
  readonly order: PaidOrder
  readonly ticketing: AddOnIssue
  /** "none": nothing is on offer; "had": the booking has it all. */
  state: 'loading' | 'choosing' | 'none' | 'had' | 'failed' = 'loading'
  /** The booking's reference. */
  RefNo = ''
  BookingDetails: FlightTicketRecord | null = null
  PaxMobileNumber = ''
  EmailID = ''
  /** An order or its payment is under way. */
  busy = false

  constructor(private readonly shell: Shell) {
    super()
    this.payment = new PaymentChoice(shell)
    this.vas = new VasChoice(() => vasJourney(this.BookingDetails!), 'code')
    this.ticketing = new AddOnIssue(shell)
    this.order = new PaidOrder(shell, this.ticketing)
  }

  start() {
    this.shell.root.ModuleName = 'Add-ons'
    void this.payment.InitPG()
    return this.Metadetails()
  }

  /** Arrives with a link, or comes back from the payment. */
  async Metadetails() {
    const { shell } = this
    const { paid, link } = readArrival(shell.href)
    if (paid) return this.issue(paid)
    if (!link) return shell.LoadPage('home')
    this.state = 'loading'
    const answer = await shell.server.post<{ refNo?: string } | null>(
      'FlightHistory/GetDData',
      { lstrRequst: link },
      { header: 'none' },
    )
    const [reference = '', ShowAll = '1'] =
      (answer.kind === 'success' && answer.data?.refNo?.split('|')) || []
    if (!reference) {
      shell.tellAnswer(answer, answer.text || 'Please Try Again')
      this.state = 'failed'
    } else if (ShowAll === '1') await this.issue(reference, true)
    else await this.openBooking(reference, ShowAll)
  }

  /** Back from the payment, or by a link of the agency for what has been paid already. */
  private async issue(reference: string, isLink = false) {
    const { order } = this
    this.ticketing.VasRefNo = reference
    await order.arrive(reference)
    // The agency knows better than this phone what has been paid.
    if (isLink && order.state === 'unpaid') order.close()
    if (!order.state) await order.confirm()
  }

  private async openBooking(reference: string, ShowAll: string) {
    const { shell } = this
    this.RefNo = reference
    const booking = await loadTicket(shell, reference, {
      Fare_Option: 0,
      headerFields: shell.isAgent ? { CustomerMobileNumber: '' } : {},
      refusal: (text, reason) => [text, reason].filter(Boolean).join(' - '),
    })
    this.BookingDetails = booking
    const offer = booking && (shell.Config.EnableTraveVAS ? await FetchVAS(shell, booking, ShowAll) : 'none')
    if (booking) {
      this.PaxMobileNumber = booking.CustomerDetail.Customer_Mobile
      this.EmailID = booking.CustomerDetail.Customer_Email
    }
    if (Array.isArray(offer)) this.vas.VASResponse = offer
    this.state = Array.isArray(offer) ? 'choosing' : (offer ?? 'failed')
  }

  /** "Submit": orders what is chosen, and has it paid. */
  async BlockVas() {
    const { shell, payment, vas } = this
    if (this.busy) return
    const missing =
      (!payment.PG_Mode && 'Please Select Payment Mode') || (!vas.VASAmount && 'Please Select Addon Service')
    if (missing) return shell.dialogs.ShowError(missing)
    if (vas.check()) return
    this.busy = true
    const answer = await postAddOns<{ VASRefNo?: string }>(
      shell,
      'FlightHistory/VasTempBooking',
      {
        RefNo: this.RefNo,
        Payment_Mode: payment.PaymentMode,
        NetAmount: vas.VASAmount,
        BookingVASDetails: vas.PushVASKey(),
        MobileNo: this.PaxMobileNumber,
        Email: this.EmailID,
      },
      { blocking: true },
    )
    const reference = answer.kind === 'success' && answer.data?.VASRefNo
    if (reference) await this.CallPayment(reference)
    else shell.tellAnswer(answer, answer.text || 'Please Try Again')
    this.busy = false
  }

  private async CallPayment(BookRefNo: string) {
    const { shell, payment, vas } = this
    const { PAX_Mobile, PAX_EmailId, Travel_Type, AirPNRDetails } = this.BookingDetails!
    const [payer] = AirPNRDetails[0]!.PAXTicketDetails
    const base = await createPaymentBase(shell, 'addOn', payment, {
      Header: shell.GetHeader(),
      CustomerMobile: PAX_Mobile,
      CustomerName: payer ? payer.First_Name + payer.Last_Name : '',
      CustomerEmail: PAX_EmailId,
      BookRefNo,
      TotalAmount: vas.VASAmount,
      ReturnURL: screenAddress(shell, paymentFlows.addOn.returns(BookRefNo)),
      TravelType: Travel_Type === 0 ? 'DOMESTIC' : 'INTERNATIONAL',
    })
    const outcome = await InitiatePayment(shell, base)
    // After a failure the modes are still there to choose from.
    if (outcome && outcome.kind !== 'unpaid') await this.issue(BookRefNo)
  }
}
