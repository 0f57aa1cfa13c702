import { handOver, isTotalAgreed, orderer, type Orderer } from '@/checkout/hand_over'
import { PaidOrder } from '@/checkout/PaidOrder'
import { PaymentChoice } from '@/payment/payment_choice'
import { unfinishedOrders } from '@/payment/find_orders'
import { paymentFlows } from '@/payment/payment_flows'
import { isNotBought } from '@/payment/earlier_payments'
import { newId } from '@/shell/request_header'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { screenAddress } from '@/shell/site_base'
import { currencyOf } from '../../ticket/ticket_facts'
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

  /** Whoever has a list of bookings has mostly come from there. */
  back() {
    this.shell.LoadPage(this.shell.root.UserInfo ? 'History' : 'home')
  }

  /** Arrives with a link, or comes back from the payment. */
  async Metadetails() {
    const { shell } = this
    const { link, paid } = readArrival(shell.href)
    // A payment may return without its reference.
    const reference = link ? undefined : (paid ?? unfinishedOrders(shell, 'addOn')[0]?.base.BookRefNo)
    if (reference) return this.issue(reference)
    if (!link) return shell.LoadPage('home')
    return this.openLink(link)
  }

  private async openLink(link: string) {
    const { shell } = this
    this.state = 'loading'
    const answer = await shell.server.post<{ refNo?: string } | null>(
      'FlightHistory/GetDData',
      { lstrRequst: link },
      { header: 'none' },
    )
    const [reference = '', ShowAll = '1'] =
      (answer.kind === 'success' && answer.data?.refNo?.split('|')) || []
    if (!reference) {
      shell.tellAnswer(answer)
      this.state = 'failed'
    } else if (ShowAll === '1') await this.issue(reference, true)
    else await this.OpenTicket(reference, ShowAll)
  }

  /** Back from the payment, or by a link of the agency for what has been paid already. */
  private async issue(reference: string, isLink = false) {
    const { order } = this
    this.ticketing.VasRefNo = reference
    await order.arrive(reference)
    // The agency knows better than this phone what has been paid.
    if (isLink && order.state === 'unpaid') order.close()
    if (order.state) return
    // Nothing is due on this phone: the agency says what is to be issued.
    const processId = newId()
    const outcome = await handOver(this.shell, 'addOn', null, {
      title: '',
      purchase: reference,
      ...orderer(this.shell, processId),
      CustomerMobile: '',
      CustomerName: '',
      CustomerEmail: '',
      BookRefNo: reference,
      TotalAmount: 0,
    })
    if (outcome?.kind === 'paid') await order.arrive(processId)
  }

  private async OpenTicket(reference: string, ShowAll: string) {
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
    const missing =
      (!payment.PG_Mode && 'Please Select Payment Mode') || (!vas.VASAmount && 'Please Select Addon Service')
    if (missing) return shell.dialogs.ShowError(missing)
    if (!vas.check()) await this.doOnce(() => this.orderAddOns())
  }

  private async orderAddOns() {
    const { shell, payment, vas } = this
    const payable = () => vas.VASAmount + payment.Gateway_Charges
    if (!(await isTotalAgreed(shell, payment, payable, currencyOf(this.BookingDetails!)))) return
    if (!(await isNotBought(shell, { flow: 'addOn', purchase: this.purchase }))) return
    const by = orderer(shell, newId())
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
    if (reference) await this.CallPayment(reference, by)
    else shell.tellAnswer(answer)
  }

  /** What is bought: these add-ons for that booking. */
  private get purchase() {
    return [this.RefNo, ...this.vas.VASSelected.map(({ Id }) => Id)].join()
  }

  private async CallPayment(BookRefNo: string, by: Orderer) {
    const { shell, payment, vas } = this
    const { PAX_Mobile, PAX_EmailId, Travel_Type, AirPNRDetails } = this.BookingDetails!
    const [payer] = AirPNRDetails[0]!.PAXTicketDetails
    const outcome = await handOver(shell, 'addOn', payment, {
      title: this.RefNo,
      purchase: this.purchase,
      ...by,
      CustomerMobile: PAX_Mobile,
      CustomerName: payer ? payer.First_Name + payer.Last_Name : '',
      CustomerEmail: PAX_EmailId,
      BookRefNo,
      TotalAmount: vas.VASAmount,
      CurrencyCode: currencyOf(this.BookingDetails!),
      ReturnURL: screenAddress(shell, paymentFlows.addOn.returns(BookRefNo)),
      TravelType: Travel_Type === 0 ? 'DOMESTIC' : 'INTERNATIONAL',
    })
    // After a failure the modes are still there to choose from.
    if (outcome && outcome.kind !== 'unpaid') await this.issue(BookRefNo)
  }
}
