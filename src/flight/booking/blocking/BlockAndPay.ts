/*
 * Carries a booking from the button to the payment in steps that can be resumed. The engine's kept
 * order, its booking reference and the stored insurance reference say which steps are done, and
 * each step looks there before it asks the server. A step that ends without success tells the
 * traveller itself, so callers act on the result without a message of their own. CallPayment is
 * meant to follow once block has given 'ready'.
 */
import { CheckLogin } from '@/account/account_dialogs'
import { markChoosing, markPaying } from '@/shell/page_flow'
import { paymentFlows } from '@/payment/payment_flows'
import { noGateway } from '@/payment/payment_modes'
import { InitiatePayment } from '@/payment/payment_road'
import { writeRecord } from '@/platform/storage'
import type { ErrorHeader } from '@/shell/dialogs'
import { errorOf, type Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import type { FlightOrder } from '../../flight_booking'
import { PushEventMessage, WigzoPushNotify } from '../../flight_events'
import type { BookingEngine } from '../BookingEngine'
import { readInsuranceRef, writeInsuranceRef } from '../booking_reference'
import { askGstDetails } from '../gst_question'
import { wayBack } from '../way_back'
import { blockingRequest, travellersOf, type Customers } from './booking_request'
import { handOver, paymentBase } from './hand_over'
import { closeOrder, openOrder } from './unanswered_orders'

/** Milliseconds. Airlines take their time, but nobody waits for ever. */
const ANSWERED_WITHIN = 120_000

/**
 * 'again' comes back when the traveller declines to order twice, when the order can't be kept, or
 * when a refusal asks for a correction. 'failed' covers missing answers and the other refusals.
 */
export type Blocked =
  /** Everything that comes before the payment is done. */
  | 'ready'
  /** The traveller can try again at once. */
  | 'again'
  | 'failed'

/**
 * From "Book Ticket" to the payment: the flights are blocked, then their tickets where all airlines allow it, then the
 * insurance is booked provisionally, and the payment begins. What has been done is kept, so whatever breaks off in
 * between, the next attempt goes on with the step that is missing.
 */
export class BlockAndPay {
  constructor(
    private readonly shell: Shell,
    private readonly engine: BookingEngine,
    private readonly customers: Customers,
  ) {}

  /** Blocks what is not blocked yet; with `hold` the flights are only held. */
  async block(hold: boolean): Promise<Blocked> {
    const { root } = this.shell
    if (!(await this.isSureNotBooked())) return 'again'
    root.ShowPreLoader = true
    // A reference means the flights are reserved already. Ordering them once more would book them
    // twice.
    let blocked: Blocked = this.engine.Booking_RefNo ? 'ready' : await this.blockFlights(hold)
    if (blocked === 'ready') blocked = await this.BlockTicket()
    // Insurance can't stop the booking, so it gives no result. It is awaited because it may still
    // change the extras of the order.
    if (blocked === 'ready') await this.InsuranceTempBooking()
    root.ShowPreLoader = false
    return blocked
  }

  /** Hands the blocked booking to the payment. */
  async CallPayment() {
    const { shell, engine } = this
    const { local } = shell.platform
    if (!(await engine.payment.settle())) return
    const base = await paymentBase(engine)
    // The screen is marked as paying only after the hand-over is kept. If keeping fails, the
    // booking stays where it was.
    if (!engine.keep(handOver(engine, base))) return
    markPaying(local)
    // Without a base there is no payment to start, so the traveller goes straight to the page a
    // payment would return to. The loader stays on during the page change.
    if (!base) {
      shell.root.ShowPreLoader = true
      return shell.LoadPage(paymentFlows.flight.returns(engine.ProcessID))
    }
    const outcome = await InitiatePayment(shell, base)
    // Nothing was paid: the booking screen is still the one to go on from.
    if (outcome?.kind === 'unpaid') markChoosing(local)
  }

  /**
   * Gives each step the same process id and the same limit of 120,000 ms, two minutes.
   */
  private ask<T>(action: string, request: object) {
    const options = { processId: this.engine.ProcessID, within: ANSWERED_WITHIN }
    return this.shell.server.post<T>(action, request, options)
  }

  /** Asked before flights are ordered again whose earlier order was never answered. */
  private async isSureNotBooked(): Promise<boolean> {
    if (!this.engine.isUnanswered) return true
    return this.shell.dialogs.ask({
      title: 'Are these flights booked already?',
      text: 'The agency did not answer when you booked them before. Please look into your bookings first, so that you do not book twice.',
      ok: 'Not booked, book now',
      cancel: 'Not now',
    })
  }

  private async blockFlights(hold: boolean): Promise<Blocked> {
    const { shell, engine, customers } = this
    const { local } = shell.platform
    // Pricing stops before the request and the order are built, as both are read from the engine
    // one after the other.
    engine.stopPricing()
    const request = blockingRequest(engine, customers, hold)
    const Order = this.orderOf(hold)
    // Without a record of it nothing may be ordered.
    if (!engine.keep({ Order })) return 'again'
    // Noted before the request leaves and closed only on a clear answer, accepted or refused. When
    // no answer comes it stays open.
    openOrder(local, engine.booking!, Order.orderedAt, engine.lapsedBefore)
    // A reference left from an earlier order would make InsuranceTempBooking skip the insurance of
    // this one.
    writeInsuranceRef(local, engine.ProcessID, '')
    PushEventMessage(shell, 'ReviewBooking', engine.amounts.payable)
    const answer = await this.ask<string | number>('FlightBooking/Blocking', request)
    // A success without a reference is as uncertain as silence: the flights may be booked, so the
    // order is neither closed nor dropped.
    if (answer.kind === 'noAnswer' || (answer.kind === 'success' && !answer.data)) {
      // Not awaited, so that block can finish and take the loader away while the question is open.
      void this.tellUnknown()
      return 'failed'
    }
    closeOrder(local, engine.booking!)
    if (answer.kind !== 'success') {
      // The refusal is certain, so the order is taken out of the record again.
      engine.keep({ Order: undefined })
      return this.tellRefused(answer)
    }
    // Must come before tellServices, which reads the reference from the engine. From here on a new
    // attempt skips this method.
    engine.keepReference(String(answer.data))
    this.tellServices(request)
    return 'ready'
  }

  /**
   * Fixes what is being ordered at this moment. With a gateway discount, the payment mode kept is
   * the chosen gateway's; otherwise it is the only mode allowed, if there is one.
   */
  private orderOf(hold: boolean): FlightOrder {
    const { engine, customers, shell } = this
    const { payment } = engine
    const { PaxMobileNumber: MobileNo, EmailID } = customers.contact
    return {
      orderedAt: shell.platform.now().getTime(),
      BlockFlag: hold ? 1 : 0,
      CustomerInfo: { MobileNo, EmailID },
      travellers: travellersOf(customers),
      extras: engine.extras,
      deal: engine.deals.applied,
      PGDiscount: engine.PGDiscount,
      onlyMode: (engine.PGDiscount ? payment.PG_Mode : payment.onlyMode)?.PaymentTypeCode,
    }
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
    const { shell, customers } = this
    const status = answer.kind === 'refused' ? answer.status : ''
    // Status 3 shows the server's own text and 5 asks for the GST details. Both can be put right
    // on the screen, hence 'again'.
    if (status === '3' || status === '5') {
      if (status === '3') shell.tellAnswer(answer, String(answer.data ?? ''))
      else void askGstDetails(shell, customers.gst)
      return 'again'
    }
    const { Error_Code, Error_InnerException, ...error } = (answer.data ?? {}) as ErrorHeader
    // For this code the inner text is shown in place of the general description.
    if (Error_Code === '0041' && Error_InnerException)
      shell.ShowProviderError({ ...error, Error_Desc: Error_InnerException }, '/', 'Home')
    else shell.tellProviderError(answer)
    return 'failed'
  }

  /** The order as the marketing service is told of it once it is ticketed. */
  private tellServices({ NetAmount, BlockingRequest }: ReturnType<typeof blockingRequest>) {
    const { shell, engine } = this
    const { Passenger_Email, Passenger_Mobile, PAX_Details } = BlockingRequest
    const { First_Name, Last_Name } = PAX_Details[0]!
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
    const order = engine.order!
    // Also passes when an earlier attempt has blocked the tickets, so they are not asked for
    // twice.
    if (!engine.BlockAvailable || order.ticketsBlocked) return 'ready'
    const { PaymentMode, PG_Mode } = engine.payment
    const answer = await this.ask('FlightBooking/BlockTicket', {
      Booking_RefNo: engine.Booking_RefNo,
      Ticketing_Type: '1',
      Payment_Mode: PaymentMode,
      Payment_Gateway: PG_Mode ?? noGateway,
      Payment_Data: '',
    })
    if (answer.kind === 'success') {
      engine.keep({ Order: { ...order, ticketsBlocked: true } })
      return 'ready'
    }
    // Unlike with the flights, trying again is fine here: the reference is kept, so the next
    // attempt starts with the tickets.
    if (answer.kind === 'noAnswer')
      void shell.dialogs.tell(
        'No answer has come. Your flights are reserved, and you have not paid anything. Please try again.',
      )
    else {
      const { Error_Desc = '', ...error } = (answer.data ?? {}) as ErrorHeader
      // An empty description gets the same fallback as a missing one.
      const told = { ...error, Error_Desc: Error_Desc || 'The requested fare has been sold out...' }
      shell.ShowProviderError(told, wayBack(shell.platform.local, engine.booking!), 'Search')
    }
    return 'failed'
  }

  /** Books the chosen insurance provisionally, or leaves it out when the traveller would rather go on without. */
  private async InsuranceTempBooking(): Promise<void> {
    const { shell, engine } = this
    const { local } = shell.platform
    const { extras, CustomerInfo } = engine.order!
    // Nothing to do without a chosen insurance, or when its reference is stored from an earlier
    // attempt.
    if (!extras.insurance || readInsuranceRef(local, engine.ProcessID)) return
    const answer = await this.ask<{ Booking_RefNo?: string } | null>('FlightBooking/InsurancetempBooking', {
      lobjTempBookingRequest: {
        AirlineRef_No: engine.Booking_RefNo,
        Customer_Mobile: CustomerInfo.MobileNo,
        ...extras.insurance,
      },
    })
    // A success that brings no reference counts as not booked, and leads to the question below.
    const reference = answer.kind === 'success' && answer.data?.Booking_RefNo
    if (reference) return void writeInsuranceRef(local, engine.ProcessID, String(reference))
    const { Error_Desc } = errorOf(answer)
    const withoutIt = await shell.dialogs.ask({
      title: 'Your flights are reserved, but not the insurance',
      text: Error_Desc ?? '',
      ok: 'Continue without insurance',
      cancel: 'Try again',
    })
    // Asks the server anew for as long as the traveller wants, until a reference comes or the
    // insurance is left out.
    if (!withoutIt) return this.InsuranceTempBooking()
    // The premium goes to 0 together with the insurance, so the order charges for nothing it
    // lacks. A later attempt then returns at the first check.
    engine.keep({
      Order: {
        ...engine.order!,
        extras: { ...extras, ActualInsurancePremium: 0, insurance: undefined },
      },
    })
  }
}
