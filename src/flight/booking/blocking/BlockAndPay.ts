import { CheckLogin } from '@/account/account_dialogs'
import { markChoosing, markPaying } from '@/checkout/page_flow'
import { createPaymentBase, type PaymentBase } from '@/payment/payment_base'
import { createPaymentDetails } from '@/payment/payment_details'
import { paymentFlows } from '@/payment/payment_flows'
import { noGateway } from '@/payment/payment_modes'
import { InitiatePayment } from '@/payment/payment_road'
import { writeRecord } from '@/platform/storage'
import { Controller } from '@/shell/screen'
import type { ErrorHeader } from '@/shell/dialogs'
import type { Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { PushEventMessage, WigzoPushNotify } from '../../flight_events'
import type { BookingEngine } from '../BookingEngine'
import { chosenTrips } from '../reprice_request'
import { wayBack } from '../way_back'
import { blockingRequest, type Customers } from './booking_request'

/** Milliseconds. Airlines take their time, but nobody waits for ever. */
const ANSWERED_WITHIN = 120_000

export type Blocked =
  /** Everything that comes before the payment is done. */
  | 'ready'
  /** The traveller can try again at once. */
  | 'again'
  | 'failed'

/**
 * From "Book Ticket" to the payment: the flights are blocked, then their tickets where the airline allows it, then the
 * insurance is booked provisionally, and the payment begins. Each step is done once: whatever breaks off in between,
 * the next attempt goes on with the step that is missing.
 */
export class BlockAndPay extends Controller {
  constructor(
    private readonly shell: Shell,
    private readonly engine: BookingEngine,
    private readonly customers: Customers,
  ) {
    super()
  }

  /** Blocks what is not blocked yet; with `hold` the flights are only held. */
  async block(hold: boolean): Promise<Blocked> {
    const { root } = this.shell
    if (!(await this.isSureNotBooked())) return 'again'
    root.ShowPreLoader = true
    const blocked = await this.blockFlights(hold)
    const all = blocked === 'ready' ? await this.BlockTicket() : blocked
    root.ShowPreLoader = false
    return all
  }

  private ask<T>(action: string, request: object) {
    const options = { processId: this.engine.ProcessID, within: ANSWERED_WITHIN }
    return this.shell.server.post<T>(action, request, options)
  }

  /** Asked before flights are ordered again whose earlier order was never answered. */
  private async isSureNotBooked(): Promise<boolean> {
    const { booking, Booking_RefNo } = this.engine
    if (Booking_RefNo || !booking!.Order) return true
    return this.shell.dialogs.ask({
      title: 'Are these flights booked already?',
      text: 'The agency did not answer when you booked them before. Please look into your bookings first, so that you do not book twice.',
      ok: 'Not booked, book now',
      cancel: 'Not now',
    })
  }

  private async blockFlights(hold: boolean): Promise<Blocked> {
    const { shell, engine, customers } = this
    if (engine.Booking_RefNo) return 'ready'
    engine.stopPricing()
    const request = blockingRequest(engine, customers, hold)
    const { PaxMobileNumber: MobileNo, EmailID } = customers.contact
    const Order = {
      BlockFlag: hold ? 1 : 0,
      CustomerInfo: { MobileNo, EmailID },
      travellers: customers.travellers!.PassengerDetail.map(({ passenger }) =>
        [passenger.Title, passenger.First_Name, passenger.Last_Name].join(' '),
      ),
      extras: engine.extras,
    } as const
    if (!engine.keep({ Order })) return 'again'
    PushEventMessage(shell, 'ReviewBooking', engine.amounts.payable)
    const answer = await this.ask<string>('FlightBooking/Blocking', request)
    const reference = answer.kind === 'success' && String(answer.data ?? '')
    if (reference) {
      engine.keepReference(reference)
      this.tellServices(request)
      return 'ready'
    }
    if (answer.kind === 'success' || answer.kind === 'noAnswer') {
      void this.tellUnknown()
      return 'failed'
    }
    engine.keep({ Order: undefined })
    return this.tellRefused(answer)
  }

  /** Nobody knows whether the flights are booked. */
  private async tellUnknown() {
    const toHistory = await this.shell.dialogs.ask({
      title: 'No answer has come',
      text: 'We do not know whether your flights are booked. You have not paid anything. Please look into your bookings before you try again.',
      ok: 'My bookings',
      cancel: 'Close',
    })
    if (toHistory) CheckLogin(this.shell, 'History')
  }

  private tellRefused(answer: Outcome): Blocked {
    const { shell } = this
    if (answer.kind === 'refused' && answer.status === '3') {
      shell.tellAnswer(answer, String(answer.data ?? ''))
      return 'again'
    }
    shell.tellProviderError(answer)
    return 'failed'
  }

  /** The order as the confirmation tells the marketing service of it, once it is ticketed. */
  private tellServices({ NetAmount, BlockingRequest }: ReturnType<typeof blockingRequest>) {
    const { shell, engine } = this
    const { Passenger_Email, Passenger_Mobile, PAX_Details } = BlockingRequest
    const [{ First_Name, Last_Name }] = PAX_Details as [(typeof PAX_Details)[number]]
    writeRecord(shell.platform.local, 'BlockingReq', {
      BlockingRequest: {
        BookingRefNo: engine.Booking_RefNo,
        Passenger_Email,
        Passenger_Mobile,
        PAX_Details: [{ First_Name, Last_Name }],
        TotalTicketCost: NetAmount,
      },
    })
    WigzoPushNotify(shell, 'checkoutstarted', engine.booking!)
  }

  private async BlockTicket(): Promise<Blocked> {
    const { shell, engine } = this
    const { Order } = engine.booking!
    const isAllowed = chosenTrips(engine.booking!).every((trip) => trip.Block_Ticket_Allowed)
    if (!isAllowed || Order!.ticketsBlocked) return 'ready'
    const { PaymentMode, PG_Mode } = engine.payment
    const answer = await this.ask('FlightBooking/BlockTicket', {
      Booking_RefNo: engine.Booking_RefNo,
      Ticketing_Type: '1',
      Payment_Mode: PaymentMode,
      Payment_Gateway: PG_Mode ?? noGateway,
      Payment_Data: '',
    })
    if (answer.kind === 'success') {
      engine.keep({ Order: { ...Order!, ticketsBlocked: true } })
      return 'ready'
    }
    if (answer.kind === 'noAnswer')
      void shell.dialogs.tell(
        'No answer has come. Your flights are reserved and nothing has been paid: please try again.',
      )
    else {
      const error = answer.data as ErrorHeader | null
      const told = { ...error, Error_Desc: error?.Error_Desc || 'The requested fare has been sold out...' }
      shell.ShowProviderError(told, wayBack(shell.platform.local, engine.booking!), 'Search')
    }
    return 'failed'
  }

  /** Hands the blocked booking to the payment. */
  async CallPayment() {
    const { shell, engine } = this
    const { payment, ProcessID, order } = engine
    const { local } = shell.platform
    const { CustomerInfo, BlockFlag, travellers } = order!
    const { AddOn_Fees, ActualInsurancePremium, VASAmount } = engine.extras
    const amounts = { TotalAmount: engine.amounts.TotalAmount, ActualInsurancePremium, VASAmount }
    const base: PaymentBase | undefined = payment.PG_Mode
      ? await createPaymentBase(shell, 'flight', payment, {
          ...amounts,
          Header: shell.GetHeader(ProcessID),
          CustomerMobile: CustomerInfo.MobileNo,
          CustomerName: travellers[0]!,
          CustomerEmail: CustomerInfo.EmailID,
          BookRefNo: engine.Booking_RefNo,
          SSRFlag: '0',
          TravelType: engine.booking!.Travel_Type,
        })
      : undefined
    const { PaymentBiller } = payment
    const isKept = engine.keep({
      BookingDetails: { Booking_RefNo: engine.Booking_RefNo, Status: 0, BlockFlag, TicketData: [] },
      PaymentDetails: {
        ...createPaymentDetails(base ?? { ...amounts, PaymentBiller }, AddOn_Fees),
        PaymentBase: base,
      },
      DealDetails: {},
      CustomerInfo,
      CurrencySymbol: shell.root.CurrencySymbol,
    })
    if (!isKept) return
    markPaying(local)
    if (!base) {
      shell.root.ShowPreLoader = true
      return shell.LoadPage(paymentFlows.flight.returns(ProcessID))
    }
    const outcome = await InitiatePayment(shell, base)
    // Nothing was paid: this screen is still the one to go on from.
    if (outcome?.kind === 'unpaid') markChoosing(local)
  }
}
