import { markRaw } from 'vue'
import type { KeyStore } from '@/platform/storage'
import { hasLapsed } from '@/checkout/hand_over'
import { Controller } from '@/shell/screen'
import { markChoosing } from '@/shell/page_flow'
import type { Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { isOfUser } from '@/payment/find_orders'
import { forgetOrder, isPastChanging, readOrder, type Order } from '@/payment/orders'
import { ContactDetails } from '@/travellers/ContactDetails'
import { GstEntry } from '@/travellers/GstEntry'
import { PassengerForms } from '@/travellers/PassengerForms'
import { readOrdered, type TypedTravellers } from '@/travellers/typed_travellers'
import { currencyOf, sellInCurrency } from '../currency'
import { FareDetails, type FareBreakUp } from '../fare_break_up'
import {
  markWayBack,
  readFlightBooking,
  writeFlightBooking,
  type Extras,
  type FlightBooking,
  type FlightOrder,
} from '../flight_booking'
import { WigzoPushNotify } from '../flight_events'
import { actForPartner } from '../link_origin'
import { partyOf, type Party } from '../party'
import { BookingAlerts, bookingAlertIds } from '../results/BookingAlerts'
import { fullBooking, type BookingKind } from './booking_kind'
import { bookingAmounts, type BookingAmounts } from './booking_amounts'
import { isOrderOpen } from './blocking/unanswered_orders'
import { readBookingRef, writeBookingRef } from './booking_reference'
import { FlightDeals } from './deals/FlightDeals'
import { promisedDiscount, type PriceOnShow } from './fare_change'
import { TravelInsurance } from './insurance/TravelInsurance'
import { journeyOf } from './journey'
import { readNotices } from './notices_answer'
import { FlightPayment } from './paying/FlightPayment'
import { incompleteAnswer, repricedTrips, type RepriceData } from './reprice_answer'
import { chosenTrips, isPricedByLeg, PushTripInfos, type Asker } from './reprice_request'
import { BookingServices } from './services/BookingServices'
import { BookingVas } from './vas/BookingVas'

/** What came of asking for the price of a booking. */
type Repriced =
  /** The booking holds the new fares, which are kept once the traveller has accepted them. */
  | { kind: 'priced'; data: RepriceData }
  /** The booking is as it was. */
  | { kind: 'failed'; answer: Outcome }
  /** Another question has been asked since, or the booking is blocked: nothing is to be done. */
  | { kind: 'late' }

/** The agency's reference of ordered flights. One without an order belongs to flights that were chosen here before. */
const orderedReference = (local: KeyStore, { Order, BookingDetails, ProcessID }: FlightBooking) =>
  (Order && (readBookingRef(local, ProcessID) || BookingDetails?.Booking_RefNo)) || ''

/**
 * A flight booking on its way, for every screen that books: the record of what was chosen, who travels and with what,
 * what that costs, and the questions to the booking server that change it.
 */
export class OpenBooking extends Controller {
  /** The booking server has been asked for the price: "Reconfirming Fare". */
  pricing = false
  /** Agents may hide their own price and their commission from whoever looks on. */
  ShowNetFare = true
  ShowCommission = false
  /** The agency's reference once the flights are blocked. What was agreed then can't be changed any more. */
  Booking_RefNo: string
  readonly contact: ContactDetails
  readonly gst = new GstEntry()
  readonly travellers: PassengerForms
  readonly services: BookingServices
  readonly vas: BookingVas
  readonly insurance: TravelInsurance
  readonly payment: FlightPayment
  readonly deals: FlightDeals
  readonly alerts = new BookingAlerts()
  /** Who was to travel with an order that was not paid in time. */
  lapsedTyped?: TypedTravellers
  /** Each re-price has its number: answers to earlier ones count for nothing. */
  private run = 0

  constructor(
    readonly shell: Shell,
    /** Replaced as a whole at every change. */
    public record: FlightBooking,
    readonly kind: BookingKind = fullBooking,
  ) {
    super()
    this.Booking_RefNo = orderedReference(shell.platform.local, record)
    this.contact = new ContactDetails(shell)
    this.travellers = new PassengerForms(shell, { ...journeyOf(record), isAlone: kind.quick })
    this.services = new BookingServices(shell, this)
    this.vas = new BookingVas(shell, this)
    this.insurance = new TravelInsurance(shell, this)
    this.payment = new FlightPayment(shell, this)
    this.deals = new FlightDeals(this)
    sellInCurrency(shell, record)
    actForPartner(shell.root, record)
    this.take(record)
  }

  get ProcessID() {
    return this.record.ProcessID
  }

  /** Code of the currency of all its amounts. */
  get currency() {
    return currencyOf(this.shell, this.record)
  }

  /**
   * Keeps what a step has found out. False after showing what another tab has ordered, or saying that the phone has no room
   * for it.
   */
  keep(change: Partial<FlightBooking> = {}): boolean {
    const { shell } = this
    if (this.leaveToOrder()) return false
    const record = markWayBack({ ...this.record, ...change })
    const isKept = writeFlightBooking(shell.platform.local, record)
    if (isKept) this.take(record)
    else void shell.dialogs.tellNoRoom('booking')
    return isKept
  }

  /** Nothing is written over what another tab has ordered or paid: its payment and its tickets need that. It is shown. */
  leaveToOrder(): boolean {
    const { isOrderedElsewhere, shell, ProcessID } = this
    if (isOrderedElsewhere) shell.LoadPage(`FlightBooking/refno=${ProcessID}`)
    return isOrderedElsewhere
  }

  /** Another tab has gone further with these flights than this one knows. */
  private get isOrderedElsewhere(): boolean {
    const { shell, record, ProcessID, Booking_RefNo } = this
    const { local } = shell.platform
    const order = readOrder(local, ProcessID)
    if (order && isPastChanging(order)) return true
    const stored = readFlightBooking(local, ProcessID)
    if (!stored?.Order) return false
    return (
      stored.Order.orderedAt !== record.Order?.orderedAt || orderedReference(local, stored) !== Booking_RefNo
    )
  }

  /** Takes what the airlines say now. It is kept with the next thing that is: after a fresh start they are asked again. */
  hear(change: Partial<FlightBooking>) {
    this.take({ ...this.record, ...change })
  }

  private take(record: FlightBooking) {
    this.record = markRaw(markWayBack(record))
    const { Biller_Id = 0, Supplier_Id = 0, Airline_Code } = chosenTrips(record)[0]!
    this.payment.biller = { BillerID: Biller_Id, SupplierID: Supplier_Id, SubBillerCode: Airline_Code }
  }

  /** What was ordered, once the flights are blocked. */
  get order(): FlightOrder | undefined {
    return this.Booking_RefNo ? this.record.Order : undefined
  }

  /** The flights were ordered, here or when they were chosen before, and no answer has come. */
  get isUnanswered() {
    const { shell, record, Booking_RefNo, lapsedBefore } = this
    const isOrdered = record.Order || isOrderOpen(shell.platform.local, record, lapsedBefore)
    return !Booking_RefNo && Boolean(isOrdered)
  }

  /** Orders of before that time are given up by the agency, if nobody has paid. */
  get lapsedBefore() {
    const { platform, Config } = this.shell
    return platform.now().getTime() - Config.MaximumTime * 60_000
  }

  /** What is chosen beside the flights. */
  get extras(): Extras {
    const { services, vas, insurance, order } = this
    return order?.extras ?? { ...services.extras, ...vas.extras, ...insurance.extras }
  }

  /** Value of the deal, and of the discount for another payment mode: both are taken off. */
  get TotalDealValue() {
    return this.deals.applied?.value ?? 0
  }
  get PGDiscount() {
    return this.order?.PGDiscount ?? this.payment.PGDiscount
  }

  /** What an agent has ordered keeps an agent's amounts, and a traveller's order a traveller's, whoever logs in. */
  get agent() {
    return this.order?.byAgent ?? this.shell.isAgent
  }

  /** Tickets can be blocked before they are paid: all airlines of the booking allow it. */
  get BlockAvailable() {
    return chosenTrips(this.record).every((trip) => trip.Block_Ticket_Allowed)
  }

  get party(): Party {
    return partyOf(this.record)
  }

  get fares(): FareBreakUp {
    const { agent } = this
    const splitTaxes = agent || this.shell.Config.TaxSplitupShow
    return FareDetails(this.record.Trips, this.party, { agent, splitTaxes })
  }

  get amounts(): BookingAmounts {
    const { TotalDealValue, PGDiscount, payment } = this
    const terms = { Gateway_Charges: payment.Gateway_Charges, TotalDealValue, PGDiscount }
    return bookingAmounts(this.fares, this.extras, terms, this.agent)
  }

  /** What the traveller knows of the price. The list that the flights come from has told theirs without the deal. */
  get onShow(): PriceOnShow {
    const { record: booking, fares, amounts, deals, TotalDealValue } = this
    const { instantOff, byAirlines } = promisedDiscount(booking)
    return {
      booking,
      TotalTicketCost: fares.TotalTicketCost - byAirlines,
      payable: amounts.payable + (instantOff && deals.isOwn ? TotalDealValue : 0),
      instantOff,
    }
  }

  /**
   * Asks for the airlines' notices, which the traveller has to read before the booking is blocked. The answer may
   * bring newer keys of the chosen flights. Without an answer the booking goes on as it is.
   */
  async GetBookingAlert() {
    const { shell, ProcessID: processId, record } = this
    // The price is asked for right afterwards.
    this.pricing = true
    const request = {
      LowFareRequest: PushTripInfos(record, 0),
      SearchKey: chosenTrips(record)[0]!.Search_Key,
    }
    const { run } = this
    const answer = await shell.server.post('FlightSearch/AirlineMessage', request, { processId, quiet: true })
    if (run !== this.run) return
    // None has been accepted yet.
    const Trips = record.Trips.map((trip) =>
      trip.Pushed
        ? { ...trip, BookingAlertIds: bookingAlertIds([], record.BookingType, trip.TripIndex) }
        : trip,
    )
    const notices = answer.kind === 'success' ? readNotices(answer.data, Trips) : undefined
    this.hear({ Trips, ...notices })
  }

  /**
   * Has the chosen flights priced anew. A multi-city trip with a fare for each leg takes one request a leg; only when
   * all have come back the booking changes.
   */
  async RePrice(asker: Asker): Promise<Repriced> {
    const { shell, ProcessID: processId, record, kind } = this
    const run = ++this.run
    WigzoPushNotify(shell, 'addtocart', record)
    const trips = chosenTrips(record)
    const legs = isPricedByLeg(record) ? trips.map(({ TripIndex }) => TripIndex) : [0]
    this.pricing = true
    const answers = await Promise.all(
      legs.map((leg) =>
        shell.server.post<RepriceData>('FlightBooking/RePrice', kind.reprice(shell, record, leg, asker), {
          processId,
        }),
      ),
    )
    if (run !== this.run) return { kind: 'late' }
    this.pricing = false
    if (this.leaveToOrder()) return { kind: 'late' }
    const failure = answers.find(({ kind }) => kind !== 'success')
    if (failure) return { kind: 'failed', answer: failure }

    const told = answers.map(({ data }) => data as RepriceData | null)
    const asked = (leg: number) => trips.filter((trip) => legs.length === 1 || trip.TripIndex === leg)
    const priced = told.map((data, index) => repricedTrips(asked(legs[index]!), data))
    if (priced.includes(null)) return { kind: 'failed', answer: incompleteAnswer(told) }
    const now = priced.flatMap((some) => some!)
    const Trips = record.Trips.map(
      (trip) => now.find(({ TripIndex }) => TripIndex === trip.TripIndex) ?? trip,
    )
    this.hear({ Trips })
    // The discount was one on the old price.
    this.payment.PGDiscount = 0
    this.keepReference('')
    return { kind: 'priced', data: told.at(-1)! }
  }

  /** Without its order the booking begins afresh. Whoever has ordered it is told, and finds the travellers again. */
  dropLapsedOrder(order: Order | null) {
    const { shell, record, lapsedBefore } = this
    const { orderedAt = Infinity } = record.Order ?? {}
    if (orderedAt > lapsedBefore) return
    if (order && isOfUser(shell, order) && hasLapsed(shell, orderedAt))
      this.lapsedTyped = readOrdered(shell.platform.local, this.ProcessID)
    this.keep({ Order: undefined, BookingDetails: undefined, PaymentDetails: undefined })
    this.keepReference('')
    forgetOrder(shell.platform.local, this.ProcessID)
    markChoosing(shell.platform.local)
  }

  /** Has the airlines' notices acknowledged; false when the traveller turns back. */
  async acceptAlerts(): Promise<boolean> {
    const { BookingConfirmationAlerts: alerts = [], BookingType, Trips } = this.record
    if (!(await this.alerts.ShowBookingAlert(this.record))) return false
    const accepted = Trips.map((trip) =>
      trip.Pushed ? { ...trip, BookingAlertIds: bookingAlertIds(alerts, BookingType, trip.TripIndex) } : trip,
    )
    return !alerts.length || this.keep({ Trips: accepted })
  }

  /** The booking is being blocked or left: a price that comes now is of no use any more. */
  stopPricing() {
    this.run++
    this.pricing = false
  }

  keepReference(reference: string) {
    this.Booking_RefNo = reference
    writeBookingRef(this.shell.platform.local, this.ProcessID, reference)
  }
}
