import { markRaw } from 'vue'
import { forItsRecord, onItsAccount, paidWith } from '@/checkout/confirm_call'
import type { OrderAnswer, OrderedProduct, PaidPayment } from '@/checkout/ordered_product'
import { readOrder, type Order } from '@/payment/orders'
import { isChargedAtGateway, isFromWallet, type PaymentBase } from '@/payment/payment_base'
import { toText } from '@/shell/outside_values'
import { Controller } from '@/shell/screen'
import { errorOf, isLoginMissing } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { readFlightBooking, updateFlightBooking, type BookingDetails } from '../flight_booking'
import type { PaidBooking } from '../flight_events'
import { actForPartner } from '../link_origin'
import { loadTicket } from '../ticket/ticket_record'
import { LinkedInsurance } from './LinkedInsurance'
import { tellPurchase, tellSale } from './sale_events'
import { ProcessBooking, ticketDataOf, type BookingResult, type TicketData } from './ticketing'

/** A flight booking from its payment to its tickets: its record, the one request for them, and what came of it. */
export class FlightTicketing extends Controller implements OrderedProduct<TicketData> {
  readonly flow = 'flight'
  /** Replaced as a whole. Nothing while no booking was handed over to the payment. */
  booking: PaidBooking | null = null
  readonly insurance: LinkedInsurance
  /** Pictures whose loading tells partners of the sale. */
  pixels: string[] = []

  constructor(
    private readonly shell: Shell,
    readonly ProcessID: string,
  ) {
    super()
    this.insurance = new LinkedInsurance(shell, this)
  }

  /** Reads the record afresh: the payment writes into it, too. False when there is none. */
  load(): boolean {
    const booking = readFlightBooking(this.shell.platform.local, this.ProcessID) as PaidBooking | null
    this.booking = booking?.BookingDetails && booking.PaymentDetails ? markRaw(booking) : null
    if (this.booking) actForPartner(this.shell.root, this.booking)
    return this.booking !== null
  }

  /** Keeps what has been found out. */
  keep(details: Partial<BookingDetails>, payment: Partial<PaidBooking['PaymentDetails']> = {}): boolean {
    this.load()
    const { BookingDetails, PaymentDetails } = this.booking!
    this.booking = markRaw({
      ...this.booking!,
      BookingDetails: { ...BookingDetails, ...details },
      PaymentDetails: { ...PaymentDetails, ...payment },
    })
    return updateFlightBooking(this.shell.platform.local, this.booking)
  }

  /** Nothing while the agency has not answered. */
  get result(): BookingResult | null {
    const { Status, TicketData } = this.booking!.BookingDetails
    return Status === 1 ? ProcessBooking(TicketData as TicketData) : null
  }

  /** The flights are to be held, or they are. */
  get held() {
    return this.result?.held ?? String(this.booking!.BookingDetails.BlockFlag) === '1'
  }

  get texts() {
    const heading = this.held ? 'Blocking Confirmed' : 'Booking Confirmed'
    const pending = 'Your Booking is Being Confirmed Offline.'
    return {
      confirming: 'Your booking is in progress',
      confirmed: this.result?.kind === 'partial' ? 'Partial Success' : heading,
      pending,
      unanswered: pending,
      again: 'Check again',
    }
  }

  /** The money has come in through a gateway. */
  get isPaid() {
    const order = readOrder(this.shell.platform.local, this.ProcessID)
    return order !== null && isChargedAtGateway(order.base) && order.outcome?.kind === 'paid'
  }

  async confirm(order: PaidPayment): Promise<OrderAnswer<TicketData> | null> {
    const { shell } = this
    // From now on the record says so, too.
    this.keep({ Status: 2 })
    const answer = await shell.server.post<TicketData | null>(
      'FlightConfirmation/Booking',
      {
        Booking_RefNo: order.base.BookRefNo,
        Ticketing_Type: this.booking!.BookingDetails.BlockFlag,
        ...paidWith(order),
      },
      onItsAccount(shell, order),
    )
    tellPurchase(shell, this.booking!)
    if (answer.kind === 'noAnswer') return { state: 'unanswered' }
    if (answer.kind === 'success' && answer.data?.Response_Header) return this.take(answer.data, order)
    const isLate = answer.kind === 'refused' && answer.status === '99'
    if (isLate) this.keep({ Error_Desc: answer.text })
    // Money that came through a gateway is with the agency, whose staff see to the booking.
    if (isLate || answer.kind === 'success' || !isFromWallet(order.base))
      return { state: 'pending', text: isLate ? answer.text : undefined }
    if (!isLoginMissing(answer)) return { state: 'refused', error: errorOf(answer) }
    shell.tellAnswer(answer)
    return null
  }

  /** The request may have been heard: the ticket tells. */
  async once(order: Order): Promise<OrderAnswer<TicketData>> {
    return (await this.find(order)) ?? { state: 'unanswered' }
  }

  async find(order: Order): Promise<OrderAnswer<TicketData> | null> {
    const { shell } = this
    const options = { ...forItsRecord(shell, order), Fare_Option: 0 as const }
    const ticket = await loadTicket(shell, order.base.BookRefNo, options)
    const data = ticket && ticketDataOf(ticket)
    return data && ProcessBooking(data).PNR ? this.take(data) : null
  }

  /** The agency has answered. Partners are told of what was asked for here. */
  private take(TicketData: TicketData, order?: PaidPayment): OrderAnswer<TicketData> {
    const { Error_Code, Error_Desc } = TicketData.Response_Header!
    this.keep({ Status: 1, TicketData, Error_Code, Error_Desc: toText(Error_Desc) })
    if (order) {
      this.pixels = tellSale(this.shell, this.booking!)
      void this.finish(order)
    }
    const result = this.result!
    if (result.kind === 'open') return { state: 'pending', text: result.reason }
    return {
      state: 'confirmed',
      data: TicketData,
      missing: result.kind === 'partial' ? result.reason : undefined,
    }
  }

  /** Has the policy issued that goes with the flight. Then nobody needs the gateway's data any more. */
  private async finish(order: PaidPayment) {
    if (this.result!.kind !== 'open') await this.insurance.AirlineInsuranceProposal(order)
    this.keep({}, { PaymentData: '' })
  }

  /** The same payment once more. */
  renew(base: PaymentBase): PaymentBase {
    this.keep({}, { PaymentStatus: 0 })
    return base
  }

  /** Back to the payment of what is reserved; what the agency has given up is priced anew there. */
  chooseAgain() {
    this.shell.LoadPage(`FlightBooking/refno=${this.ProcessID}`)
  }
}
