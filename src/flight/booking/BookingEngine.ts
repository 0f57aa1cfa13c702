import { markRaw } from 'vue'
import { NO_COST_CENTRE } from '@/checkout/cost_centres'
import { PaymentChoice } from '@/payment/payment_choice'
import type { PGInfo } from '@/payment/payment_modes'
import { Controller } from '@/shell/screen'
import type { Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { FareDetails, type FareBreakUp } from '../fare_break_up'
import {
  readFlightBooking,
  writeFlightBooking,
  type Extras,
  type FlightBooking,
  type FlightOrder,
} from '../flight_booking'
import { actForPartner } from '../link_origin'
import type { Party } from '../party'
import { BookingAlerts, bookingAlertIds } from '../results/BookingAlerts'
import { bookingAmounts, type BookingAmounts } from './booking_amounts'
import { readBookingRef, writeBookingRef } from './booking_reference'
import { chargeBasis, chargeRequest } from './charge_request'
import { fareChange, type FareChange, type PriceOnShow } from './fare_change'
import { readNotices } from './notices_answer'
import { repricedTrips, type RepriceData } from './reprice_answer'
import { chosenTrips, isPricedByLeg, PushTripInfos } from './reprice_request'

/** What came of asking for the price of a booking. */
export type Repriced =
  /** The booking holds the new fares; `change` is what the traveller has to be told. */
  | { kind: 'priced'; change: FareChange | null; data: RepriceData }
  /** The booking is as it was. */
  | { kind: 'failed'; answer: Outcome }
  /** Another question has been asked since, or the booking is blocked: nothing is to be done. */
  | { kind: 'late' }

/**
 * A flight booking on its way, for every screen that books: the record of what was chosen, what that costs, and the
 * questions to the booking server that change it.
 */
export class BookingEngine extends Controller {
  /** Replaced as a whole at every change. Nothing until it has been loaded. */
  booking: FlightBooking | null = null
  /** The booking server has been asked for the price: "Reconfirming Fare". */
  pricing = false
  /** Value of the deal that is taken off, and of the discount for another payment mode. */
  TotalDealValue = 0
  PGDiscount = 0
  /** The agency's reference once the flights are blocked. What was agreed then can't be changed any more. */
  Booking_RefNo = ''
  readonly payment: PaymentChoice
  /** On whose account an agent books. */
  SelectedCostCenter = NO_COST_CENTRE
  /** What the charge of the chosen payment mode was asked for. */
  private charged = ''
  readonly alerts = new BookingAlerts()
  /** Each re-price has its number: answers to earlier ones count for nothing. */
  private run = 0

  constructor(
    readonly shell: Shell,
    readonly ProcessID: string,
    /** What is chosen beside the flights now. */
    private readonly chosen: () => Extras,
  ) {
    super()
    this.payment = new PaymentChoice(shell)
  }

  /** Takes the stored booking. False when this phone knows none. */
  load(): boolean {
    const booking = readFlightBooking(this.shell.platform.local, this.ProcessID)
    if (!booking || !chosenTrips(booking).length) return false
    this.take(booking)
    // A reference without an order belongs to flights that were chosen here before.
    this.Booking_RefNo = booking.Order ? readBookingRef(this.shell.platform.local, this.ProcessID) : ''
    return true
  }

  /** Keeps what a step has found out. False, after saying so, when the phone has no room for it. */
  keep(change: Partial<FlightBooking>): boolean {
    const { shell } = this
    const booking = { ...this.booking!, ...change }
    const isKept = writeFlightBooking(shell.platform.local, booking)
    if (isKept) this.take(booking)
    else
      void shell.dialogs.tell(
        'Your phone has no room left for this booking. Please free some space and try again.',
      )
    return isKept
  }

  private take(booking: FlightBooking) {
    this.booking = markRaw(booking)
    actForPartner(this.shell.root, booking)
    const [first] = chosenTrips(booking)
    const { Biller_Id = 0, Supplier_Id = 0, Airline_Code } = first!
    this.payment.biller = { BillerID: Biller_Id, SupplierID: Supplier_Id, SubBillerCode: Airline_Code }
  }

  /** What was ordered, once the flights are blocked. */
  get order(): FlightOrder | undefined {
    return this.Booking_RefNo ? this.booking!.Order : undefined
  }

  get extras(): Extras {
    return this.order?.extras ?? this.chosen()
  }

  get agent() {
    return this.shell.root.B2BFlag === '1'
  }

  get party(): Party {
    const { Adult_Count, Child_Count, Infant_Count } = this.booking!
    return { adults: Adult_Count, children: Child_Count, infants: Infant_Count }
  }

  get fares(): FareBreakUp {
    const { agent } = this
    const splitTaxes = agent || this.shell.Config.TaxSplitupShow
    return FareDetails(this.booking!.Trips, this.party, { agent, splitTaxes })
  }

  get amounts(): BookingAmounts {
    const { TotalDealValue, PGDiscount, payment } = this
    const terms = { Gateway_Charges: payment.Gateway_Charges, TotalDealValue, PGDiscount }
    return bookingAmounts(this.fares, this.extras, terms, this.agent)
  }

  private get onShow(): PriceOnShow {
    const { booking, fares, amounts } = this
    return { booking: booking!, TotalTicketCost: fares.TotalTicketCost, payable: amounts.payable }
  }

  /**
   * Asks for the airlines' notices, which the traveller has to read before the booking is blocked. The answer may
   * bring newer keys of the chosen flights. Without an answer the booking goes on as it is.
   */
  async GetBookingAlert() {
    const { shell, ProcessID: processId, booking } = this
    const request = {
      LowFareRequest: PushTripInfos(booking!, 0),
      SearchKey: chosenTrips(booking!)[0]!.Search_Key,
    }
    const answer = await shell.server.post('FlightSearch/AirlineMessage', request, { processId, quiet: true })
    // None has been accepted yet.
    const Trips = booking!.Trips.map((trip) =>
      trip.Pushed
        ? { ...trip, BookingAlertIds: bookingAlertIds([], booking!.BookingType, trip.TripIndex) }
        : trip,
    )
    const notices = answer.kind === 'success' ? readNotices(answer.data, Trips) : undefined
    this.keep({ Trips, ...notices })
  }

  /**
   * Has the chosen flights priced anew. A multi-city trip with a fare for each leg takes one request a leg; only when
   * all have come back the booking changes. `requestOf` gives the request of a leg.
   */
  async RePrice(requestOf: (booking: FlightBooking, leg: number) => object): Promise<Repriced> {
    const { shell, ProcessID: processId, booking } = this
    const run = ++this.run
    const before = this.onShow
    const trips = chosenTrips(booking!)
    const legs = isPricedByLeg(booking!) ? trips.map(({ TripIndex }) => TripIndex) : [0]
    this.pricing = true
    const answers = await Promise.all(
      legs.map((leg) =>
        shell.server.post<RepriceData>('FlightBooking/RePrice', requestOf(booking!, leg), { processId }),
      ),
    )
    if (run !== this.run) return { kind: 'late' }
    this.pricing = false
    const failure = answers.find(({ kind }) => kind !== 'success')
    if (failure) return { kind: 'failed', answer: failure }

    const asked = (leg: number) => trips.filter((trip) => legs.length === 1 || trip.TripIndex === leg)
    const priced = answers.map(({ data }, index) => repricedTrips(asked(legs[index]!), data as RepriceData))
    if (priced.includes(null)) return { kind: 'failed', answer: { kind: 'noAnswer', data: null, text: '' } }
    const now = priced.flatMap((some) => some!)
    const Trips = booking!.Trips.map(
      (trip) => now.find(({ TripIndex }) => TripIndex === trip.TripIndex) ?? trip,
    )
    if (!this.keep({ Trips })) return { kind: 'late' }
    this.keepReference('')
    return {
      kind: 'priced',
      change: fareChange(before, this.onShow),
      data: answers.at(-1)!.data as RepriceData,
    }
  }

  /** The booking is being blocked: a price that comes now is of no use any more. */
  stopPricing() {
    this.run++
    this.pricing = false
  }

  keepReference(reference: string) {
    this.Booking_RefNo = reference
    writeBookingRef(this.shell.platform.local, this.ProcessID, reference)
  }

  /** Chooses a gateway's mode and asks for its charge. */
  async ChangePGMode(mode: PGInfo) {
    const toPay = chargeRequest(this, mode)
    this.charged = chargeBasis(toPay)
    await this.payment.ChangePGMode(mode, toPay)
  }

  /** Has the charge fit what is paid now. False, after saying so, when no answer comes. */
  async settleCharge(): Promise<boolean> {
    const { payment, shell } = this
    const mode = payment.PG_Mode
    if (mode && (payment.chargeLost || chargeBasis(chargeRequest(this, mode)) !== this.charged))
      await this.ChangePGMode(mode)
    const isKnown = await payment.charged()
    if (!isKnown)
      void shell.dialogs.tell('The fee for this payment mode could not be found. Please try again.')
    return isKnown
  }
}
