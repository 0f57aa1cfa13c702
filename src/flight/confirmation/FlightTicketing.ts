import { markRaw } from 'vue'
import { markPaying } from '@/shell/page_flow'
import type { OrderAnswer, OrderedProduct } from '@/checkout/PaidOrder'
import type { PaymentBase } from '@/payment/payment_base'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { readFlightBooking, updateFlightBooking, type BookingDetails } from '../flight_booking'
import type { PaidBooking } from '../flight_events'
import { actForPartner } from '../link_origin'
import { LinkedInsurance } from './LinkedInsurance'
import { tellPurchase, tellSale } from './sale_events'
import { bookingResult, paidWith, type BookingResult, type TicketData } from './ticketing'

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
    return Status === 1 ? bookingResult(TicketData as TicketData) : null
  }

  /** The flights are to be held, or they are. */
  get held() {
    return this.result?.held ?? String(this.booking!.BookingDetails.BlockFlag) === '1'
  }

  get texts() {
    const heading = this.held ? 'Blocking Confirmed' : 'Booking Confirmed'
    return {
      confirming: 'Your booking is in progress',
      confirmed: this.result?.kind === 'partial' ? 'Partial Success' : heading,
      pending: this.isPaymentPending
        ? 'Your payment is not confirmed yet'
        : 'Your Booking is Being Confirmed Offline.',
      unanswered: '',
      again: '',
    }
  }

  /** The money has come in through a gateway. */
  get isPaid() {
    const { PaymentMode, PaymentStatus } = this.booking!.PaymentDetails
    return PaymentMode === 'Payment_Gateway' && PaymentStatus === 1
  }

  /** The agency knows of a payment that its bank has not confirmed. */
  get isPaymentPending() {
    return this.booking!.PaymentDetails.PaymentStatus === 2
  }

  /** Tickets are asked for once: from before the request leaves the record says so. */
  get record() {
    return {
      read: () => (this.load() ? this.answer : null),
      write: () => this.booking!.BookingDetails.Status > 0 || this.keep({ Status: 2 }),
    }
  }

  private get answer(): OrderAnswer<TicketData> | null {
    const { Status, TicketData, Error_Desc } = this.booking!.BookingDetails
    const { result } = this
    if (Status === 0) return null
    if (!result || result.kind === 'open')
      return { state: 'pending', text: result ? result.reason : Error_Desc }
    const missing = result.kind === 'partial' ? result.reason : undefined
    return { state: 'confirmed', data: TicketData as TicketData, missing }
  }

  async confirm(): Promise<OrderAnswer<TicketData> | null> {
    const { shell, ProcessID: processId } = this
    const { Booking_RefNo, BlockFlag } = this.booking!.BookingDetails
    const answer = await shell.server.post<TicketData | null>(
      'FlightConfirmation/Booking',
      { Booking_RefNo, Ticketing_Type: BlockFlag, ...paidWith(this.booking!) },
      { processId },
    )
    tellPurchase(shell, this.booking!)
    const data = answer.kind === 'success' ? answer.data : null
    if (data?.Response_Header) {
      const { Error_Code, Error_Desc } = data.Response_Header
      this.keep({ Status: 1, TicketData: data, Error_Code, Error_Desc: Error_Desc ?? '' })
      this.pixels = tellSale(shell, this.booking!)
      void this.finish()
    } else if (answer.kind === 'refused' && answer.status === '99') this.keep({ Error_Desc: answer.text })
    return answer.kind === 'noAnswer' ? { state: 'unanswered' } : this.answer
  }

  /** Has the policy issued that goes with the flight. Then nobody needs the gateway's data any more. */
  private async finish() {
    if (this.result!.kind !== 'open') await this.insurance.AirlineInsuranceProposal()
    this.keep({}, { PaymentData: '', PaymentBase: undefined })
  }

  /** The same payment once more. */
  renew(base: PaymentBase): PaymentBase {
    markPaying(this.shell.platform.local)
    this.keep({}, { PaymentStatus: 0 })
    return base
  }
}
