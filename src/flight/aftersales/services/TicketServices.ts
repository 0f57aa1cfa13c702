/*
 * Sells meals, baggage, seats and other services for a ticket that already exists. `GetPostSSR`
 * loads the offer and fills `choice`, `AddPostSSR` prepares `payment` for what was chosen, and
 * `MakePayment` has the purchase noted at the agency, hands it over for payment and passes the
 * result to `confirmation`. The methods after `GetPostSSR` share the `record` and `pnr` that it
 * stores and rely on them not being null, so it must have succeeded first. `choice` and `payment`
 * are replaced, not reset, which is why the seat map and the callbacks read them through
 * functions.
 */
import { handOver, isTotalAgreed, orderer } from '@/checkout/hand_over'
import { chargeRows } from '@/checkout/price_rows'
import type { PriceRow } from '@/checkout/PriceSummary.vue'
import { PaymentChoice } from '@/payment/payment_choice'
import type { PGInfo } from '@/payment/payment_modes'
import { payAlone } from '@/payment/earlier_payments'
import { hundredths } from '@/shell/money'
import { newId } from '@/shell/request_header'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { ProcessSSRDetails, type Service } from '../../services/read_services'
import { readCabins } from '../../services/seat_map'
import { serviceName } from '../../services/service_kinds'
import { SEAT, ServiceChoice } from '../../services/ServiceChoice'
import { currencyOf, flies } from '../../ticket/ticket_facts'
import type { FlightTicketRecord, TicketPnr } from '../../ticket/ticket_record'
import { readWaitingCheckIn, type WebCheckInRequest } from '../check_in/check_in_request'
import { flownDepartures, heldServices } from '../chosen_flights'
import { nothingLeft, passengersOf } from '../ticket_selection'
import type { ServicesPurchase } from './services_purchase'
import { ServicesConfirmation } from './ServicesConfirmation'
import {
  holdsSeat,
  isToCheckIn,
  ownOffer,
  PushSSRDetails,
  ticketJourney,
  type ServicesAnswer,
} from './ticket_journey'

const SEATS_LACKING =
  'Not everybody has a seat on each flight yet, and the airline may refuse the check-in. Would you like to continue?'

/** "Add SSR": meals, baggage, seats and other services for a ticket that exists. */
export class TicketServices extends Controller {
  /** "choosing" and "paying", as often as the traveller likes; nothing while it is closed. */
  step: 'choosing' | 'paying' | null = null
  /**
   * Replaced at each opening, so a reference kept from before shows an offer that is no longer
   * sold.
   */
  choice: ServiceChoice
  /**
   * Replaced by each `AddPostSSR`; the one from the constructor merely gives the price getters
   * something to read before that.
   */
  payment: PaymentChoice
  readonly confirmation: ServicesConfirmation
  /**
   * The `SSR_Type` of the chosen tab. 0 is a valid type, so test for null and not for truth.
   */
  selectedSSRTab: number | null = null
  readonly seatMap: TicketSeatMap
  /** What the seats are bought for, where a check-in waits for them. */
  WebCheckInRequest: WebCheckInRequest | null = null
  /**
   * Set together with `pnr`, and only after the agency has answered with an offer; a failed
   * opening leaves the previous pair in place.
   */
  private record: FlightTicketRecord | null = null
  private pnr: TicketPnr | null = null

  constructor(
    private readonly shell: Shell,
    private readonly ProcessID: string,
    added: (purchase: ServicesPurchase) => void,
    /** Shows the ticket that a purchase was for, as it stands now. */
    show: (purchase: ServicesPurchase) => void,
  ) {
    super()
    this.choice = this.createChoice()
    this.payment = this.createPayment()
    // Wraps both callbacks so that the sheet is closed before the booking is shown; the other way
    // round it would still lie over the booking.
    const closing = (then: typeof added) => (purchase: ServicesPurchase) => {
      this.step = null
      then(purchase)
    }
    this.confirmation = new ServicesConfirmation(shell, ProcessID, closing(added), closing(show))
    // Given a function, since `choice` will be another object after the next opening.
    this.seatMap = new TicketSeatMap(() => this.choice.seats)
  }

  /** Closes it; what is paid for is told again with the next list of bookings. */
  close() {
    this.step = null
    this.confirmation.order.close()
  }

  /** The seats that a check-in waits for, and nothing else. */
  BuySeats(record: FlightTicketRecord, pnr: TicketPnr) {
    // A waiting check-in that is found here makes `GetPostSSR` keep just the seats of the offer.
    return this.GetPostSSR(record, pnr, readWaitingCheckIn(this.shell.platform.local))
  }

  /** Asks what can be bought for a ticket; each opening begins anew. */
  async GetPostSSR(
    record: FlightTicketRecord,
    pnr: TicketPnr,
    WebCheckInRequest: WebCheckInRequest | null = null,
  ) {
    const { shell, ProcessID: processId } = this
    // A message when nobody on the ticket can be sold anything. It is tested first, so that no
    // request is sent in vain.
    const nothing = nothingLeft(passengersOf(record, pnr, shell.isAgent, flies))
    if (nothing) return void shell.dialogs.tell(nothing)
    const answer = await shell.server.post<ServicesAnswer | null>(
      'FlightHistory/GetPostSSR',
      { Airline_PNR: pnr.Airline_PNR, Booking_RefNo: record.Booking_RefNo },
      { processId, headerFields: retailerOf(record), blocking: true },
    )
    // Both failures return before any field is touched, so the sheet stays as it was.
    if (answer.kind === 'supplier') return shell.tellProviderError(answer)
    if (answer.kind !== 'success') return shell.tellAnswer(answer)
    // These three are set before the choice is filled, because its journey is worked out from
    // them.
    this.record = record
    this.pnr = pnr
    this.WebCheckInRequest = WebCheckInRequest
    this.choice = this.createChoice()
    // Keeps what belongs to this ticket's flights, as the directions of a round trip can share the
    // PNR that was asked for. An answer without data counts as an empty offer.
    const offer = ownOffer(answer.data ?? {}, pnr.Flights)
    const services = ProcessSSRDetails(offer.SSRFlightDetails)
    const seats = services.filter(({ SSR_TypeName }) => SSR_TypeName === SEAT)
    this.choice.takeServices(WebCheckInRequest ? seats : services)
    this.choice.seats.takeCabins(readCabins(offer.AirSeatMaps))
    const { types } = this.choice
    // Opens on a tab that lists services where there is one, since seats have a map of their own.
    // An offer of seats alone starts with them, and an empty one leaves no tab chosen.
    const first = types.find(({ SSR_TypeName }) => SSR_TypeName !== SEAT) ?? types[0]
    this.selectedSSRTab = first?.SSR_Type ?? null
    // An earlier order's result is put away, so that it does not stand beside the new choice.
    this.confirmation.order.close()
    this.step = 'choosing'
  }

  /**
   * Also leads back from paying to choosing. The seat tab is selected even when the flights have
   * no cabins; the message then takes the place of the map.
   */
  ShowSSR({ SSR_Type, SSR_TypeName }: Service) {
    this.step = 'choosing'
    this.selectedSSRTab = SSR_Type
    if (SSR_TypeName !== SEAT) return
    if (this.choice.seats.cabins.length) this.seatMap.open = true
    else void this.shell.dialogs.tell('Seats cannot be chosen for these flights.')
  }

  /** "Buy Now": whatever has changed since, mode and charge are chosen for this amount. */
  async AddPostSSR() {
    const { WebCheckInRequest, choice, shell } = this
    const pnr = this.pnr!
    // Seats on some of its flights would be paid for, and the check-in refused again.
    const lacksSeats =
      WebCheckInRequest &&
      choice.seats.openPlaces.some(({ segment }) => isToCheckIn(WebCheckInRequest, pnr, segment))
    // Asked only when a check-in waits and one of its places is still without a seat. Declining
    // leaves the sheet at choosing, with the selection intact.
    if (lacksSeats && !(await shell.dialogs.ask({ text: SEATS_LACKING }))) return
    const { Biller_Id = '', Supplier_Id = '', Airline_Code = '' } = pnr.Flights[0] ?? {}
    this.payment = this.createPayment()
    this.payment.biller = { BillerID: Biller_Id, SupplierID: Supplier_Id, SubBillerCode: Airline_Code }
    // Not awaited: the payment step opens at once and its modes appear when they arrive.
    void this.payment.InitPG(retailerOf(this.record!))
    this.step = 'paying'
  }

  private createPayment() {
    // Passed as a function, so the request is built from the services chosen at the time a mode is
    // picked.
    return new PaymentChoice(this.shell, (mode) => this.chargeRequest(mode))
  }

  /**
   * Asks what the gateway charges for one mode. `BookingAmount` is the services alone; including
   * the current charge would have a charge computed on a charge.
   */
  private chargeRequest(mode: PGInfo) {
    const { choice, pnr, record, shell } = this
    return {
      PaxCount: record!.PaxCount,
      OngoingBookingAmount: 0,
      ReturnBookingAmount: 0,
      BookingAmount: choice.AddOn_Fees,
      TransType: 'S',
      Channel: shell.Config.ChannelId,
      PaymentTypeCode: mode.PaymentTypeCode,
      Flights: pnr!.Flights,
      GatewayName: mode.GatewayName,
      paymentSSRDetails: PushSSRDetails(choice),
    }
  }

  /** Code of the currency that the ticket was bought in. */
  get currency() {
    return this.record ? currencyOf(this.record) : undefined
  }

  get priceRows(): PriceRow[] {
    // Services that cost nothing get no row, although they are still ordered.
    const services = this.choice.SSRFareList.filter(({ Amount }) => Amount > 0).map(
      ({ SSRTYPE_NAME, Amount }) => ({ label: serviceName(SSRTYPE_NAME), amount: Amount }),
    )
    return [...services, ...chargeRows(this.payment.Gateway_Charges)]
  }

  get total() {
    return hundredths(this.choice.AddOn_Fees + this.payment.Gateway_Charges)
  }

  /** "Confirm Add SSR": has the purchase noted at the agency, and paid. */
  async MakePayment() {
    const { shell, payment, choice, confirmation } = this
    // Free services need a mode as well, so the test comes before the amount is looked at.
    if (!payment.PaymentMode)
      return void shell.dialogs.tell(
        choice.AddOn_Fees ? 'Payment Mode Selection Required' : 'Payment Mode selection Required',
      )
    // The getter builds a new object at each reading; this one copy keeps the guard's name, the
    // ticket check and the purchase text on the same data.
    const { order } = this
    const buy = async () => {
      // The total goes in as a function, so it can be read again if the charge changes meanwhile.
      // The price is settled first and the ticket checked last, as close to the payment as
      // possible.
      const isShown = await isTotalAgreed(shell, payment, () => this.total, this.currency)
      if (isShown && (await confirmation.isStillWanted(order)))
        await this.PostSSRTrack(purchaseOf(order, choice))
    }
    // The guard goes by booking number, so two different purchases for one ticket exclude each
    // other too. If another tab holds it, nothing is bought and the result is undefined.
    await this.doOnce(() => payAlone(shell, order.Booking_RefNo, buy, undefined))
  }

  /**
   * Has to come before the payment, because the `Filler2` that it returns becomes the checksum of
   * an order that does not go through the gateway.
   */
  private async PostSSRTrack(purchase: string) {
    const { shell, payment, ProcessID: processId, total } = this
    const { AddOn_Fees } = this.choice
    const { Airline_PNR, Booking_RefNo, BookingSSRDetails } = this.order
    // With fees of 500 and a charge of 20, `Amount` is 520; with no fees it is 0 and no charge is
    // added.
    const answer = await shell.server.post<{ Filler2?: string } | null>(
      'FlightHistory/PostSSRTrack',
      {
        AirPostSSRInitiateRequest: { Airline_PNR, Booking_RefNo, BookingSSRDetails },
        Payment_Mode: payment.PaymentMode,
        PaymentGatewayFee: AddOn_Fees > 0 ? total : '0',
        Amount: AddOn_Fees > 0 ? total : AddOn_Fees,
      },
      { processId, headerFields: retailerOf(this.record!), blocking: true },
    )
    // A purchase that could not be noted is not paid; the sheet stays at the payment step, and the
    // traveller can try again.
    if (answer.kind === 'supplier') shell.tellProviderError(answer)
    else if (answer.kind !== 'success') shell.tellAnswer(answer)
    else await this.pay(purchase, answer.data?.Filler2 ?? '')
  }

  private async pay(purchase: string, checkSum: string) {
    const { shell, record, pnr, confirmation, payment } = this
    const { AddOn_Fees } = this.choice
    // The ticket's first traveller is named as the payer; parts of the name that are missing are
    // left out without a double space.
    const [payer] = pnr!.PAXTicketDetails
    // Each purchase is an order of its own, however many are made on one screen.
    const { owner, Header } = orderer(shell, newId())
    // The ticket's retailer is spread last into the header and so wins over the account of whoever
    // is signed in. `TotalAmount` holds the services' fees without the charge. The checksum is
    // left out where a gateway takes money, and passed on for the wallet and for free services.
    const outcome = await handOver(shell, 'services', payment, {
      title: record!.Booking_RefNo,
      purchase,
      details: { ...this.order, CheckSum: payment.PG_Mode && AddOn_Fees > 0 ? undefined : checkSum },
      owner,
      Header: { ...Header, ...retailerOf(record!) },
      CustomerMobile: shell.root.UserInfo?.CustomerMobile ?? '',
      CustomerName: [payer?.Title, payer?.First_Name, payer?.Last_Name].filter(Boolean).join(' '),
      CustomerEmail: record!.CustomerDetail.Customer_Email,
      BookRefNo: record!.Booking_RefNo,
      TotalAmount: AddOn_Fees,
      SSRFlag: '1',
      CurrencyCode: this.currency,
    })
    // After a failure the modes are still there to choose from.
    if (outcome && outcome.kind !== 'unpaid') await confirmation.ConfirmPostSSR()
  }

  /**
   * Everything that must outlive this screen: after the gateway, confirmation works from these
   * details and not from the fields here. `servicesBefore` records what the ticket held before the
   * purchase.
   */
  private get order(): ServicesPurchase {
    const { Airline_PNR, Flights, PAXTicketDetails } = this.pnr!
    const BookingSSRDetails = PushSSRDetails(this.choice)
    // `Pax_Id` in the details is a place counted from 1, not the ticket's own number. Details for
    // 1, 1 and 3 give the places 0 and 2, whose travellers are then looked up for their real
    // `Pax_Id`; the set drops the repeat.
    const places = new Set(BookingSSRDetails.map(({ Pax_Id }) => Pax_Id - 1))
    return {
      Airline_PNR,
      Booking_RefNo: this.record!.Booking_RefNo,
      Flight_Id: Flights[0]?.Flight_Id,
      departures: flownDepartures(Flights),
      travellers: [...places].map((place) => PAXTicketDetails[place]!.Pax_Id),
      BookingSSRDetails,
      ...retailerOf(this.record!),
      WebCheckInFlag: this.WebCheckInRequest !== null,
      WebCheckInRequest: this.WebCheckInRequest,
      servicesBefore: heldServices(this.record!),
    }
  }

  private createChoice() {
    return new ServiceChoice(
      () => ticketJourney(this.record!, this.pnr!, this.WebCheckInRequest),
      (Pax_Id, segment, isOthers) => {
        // A truthy result refuses the seat, after telling why. The other passenger's claim is
        // tested first, so its message wins when both reasons apply.
        const reason =
          (isOthers && 'This seat has been chosen for another passenger.') ||
          (holdsSeat(this.pnr!, Pax_Id, segment) && 'Seat already selected for this passenger')
        if (reason) this.shell.dialogs.ShowError(reason)
        return Boolean(reason)
      },
    )
  }
}

/** The seat map over the services. */
class TicketSeatMap extends Controller {
  open = false

  /**
   * Asked at each reading, so the map follows the current choice and has nothing to reset between
   * tickets.
   */
  constructor(private readonly choice: () => ServiceChoice['seats']) {
    super()
  }

  get seats() {
    return this.choice()
  }

  SubmitSeat() {
    // Nothing needs saving: a seat is part of the choice from the moment it is selected.
    this.open = false
  }
}

/**
 * The account that the ticket was sold on. Requests carry it in their header, so that the purchase
 * is booked there, whoever is signed in.
 */
const retailerOf = ({ RetailerDetail }: FlightTicketRecord) => ({
  RetailerId: RetailerDetail.Retailer_Id,
  SubRetailerId: RetailerDetail.Sub_Retailer_Id,
})

/**
 * What is bought, by traveller and flight: its keys change with every offer, and the ticket of each direction counts its
 * flights anew.
 */
const purchaseOf = ({ Booking_RefNo, departures }: ServicesPurchase, { SelectedSSR, seats }: ServiceChoice) =>
  [
    Booking_RefNo,
    ...departures,
    ...SelectedSSR.map(({ Pax_Id, SSR_TypeDesc, Flight_Index, Segment_Id }) =>
      [Pax_Id, SSR_TypeDesc, Flight_Index, Segment_Id].join(' '),
    ),
    ...seats.SelectedSeats.map(({ PassengerID, SeatNumber, FlightId, SegmentId }) =>
      [PassengerID, SeatNumber, FlightId, SegmentId].join(' '),
    ),
  ].join()
