import { markRaw } from 'vue'
import { handOver, hasLapsed, isTotalAgreed, orderer } from '@/checkout/hand_over'
import { PaymentChoice } from '@/payment/payment_choice'
import type { PGInfo } from '@/payment/payment_modes'
import { payAlone } from '@/payment/earlier_payments'
import { hundredths } from '@/shell/money'
import { toNumber, toText } from '@/shell/outside_values'
import { Controller } from '@/shell/screen'
import { isUndecided } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import type { ChosenCard } from '../../results/choice_checks'
import type { Flight } from '../../search/flight_records'
import type { SearchCriteria } from '../../search_form/search_criteria'
import { departuresOf } from '../chosen_flights'
import type { RescheduleConfirmation } from './RescheduleConfirmation'
import { isStillChangeable } from './reschedule_payment'
import type { RescheduleFlightObject } from './reschedule_record'

/** Answer of "FlightHistory/AirTicketReschedulePenalty". */
interface PenaltyAnswer {
  Airline_PNR: string
  /** As they are priced now, one for each direction. */
  Flights: Flight[]
  /** The difference in fare. */
  ChangeFee?: number | string | null
  PenaltyAmount?: number | string | null
  Filler?: { ProcessingFee?: number | string } | null
  AirTicketReschedulePenaltyResponse_Key: string
}

/** What a change costs, and when that was said. */
type Penalty = PenaltyAnswer & { pricedAt: number }

const OFFLINE_SENT =
  'Your Reissue Request has been received by us, We will get back to you soon on Email or Phone with applicable charges.'

const PRICED_ANEW =
  'This price was too old, so we have asked for a new one. Please check the total before you confirm.'

/** The decision about picked flights: what the change costs, how that is paid, and the request for it. */
export class RescheduleReview extends Controller {
  open = false
  chosen: readonly ChosenCard[] = []
  /** Nothing when the ticket cannot be changed online. */
  penalty: Penalty | null = null
  /** The agency changes the ticket at once; otherwise its staff find out the price and call back. */
  InstaReschedule: boolean
  RescheduleReason = ''
  readonly payment: PaymentChoice
  /** The request on record at the agency: another attempt to pay is no other request. */
  private track = { penaltyKey: '', PaymentMode: -1, ProcessNo: '' }

  constructor(
    private readonly shell: Shell,
    private readonly processId: string,
    readonly ticket: RescheduleFlightObject,
    private readonly criteria: SearchCriteria,
    private readonly confirmation: RescheduleConfirmation,
  ) {
    super()
    this.InstaReschedule = ticket.InstaReschedule
    this.payment = new PaymentChoice(shell, (mode) => (this.isDue ? this.chargeRequest(mode) : undefined))
    const { Biller_Id = 0, Supplier_Id = 0, Airline_Code } = ticket.TripDetails[0]!.Flights[0]!
    this.payment.biller = { BillerID: Biller_Id, SupplierID: Supplier_Id, SubBillerCode: Airline_Code }
  }

  /** The payment modes of the ticket's retailer. */
  InitPG() {
    return this.payment.InitPG(this.retailer)
  }

  /** Code of the currency that the new flights are sold in. */
  get currency() {
    return this.ticket.TripDetails[0]!.Flights[0]!.Fares[0]?.FareDetails[0]?.Currency_Code
  }

  get amounts() {
    const { ChangeFee, PenaltyAmount, Filler } = this.penalty ?? {}
    return {
      ChangeFee: toNumber(ChangeFee),
      ReschedulePenalty: toNumber(PenaltyAmount),
      ProcessingFee: toNumber(Filler?.ProcessingFee),
    }
  }

  /** Without the gateway's charge. */
  get TotalPenalty(): number {
    const { ChangeFee, ReschedulePenalty, ProcessingFee } = this.amounts
    return hundredths(ChangeFee + ReschedulePenalty + ProcessingFee)
  }

  /** Something has to be paid before the ticket changes. */
  get isDue(): boolean {
    return this.InstaReschedule && this.TotalPenalty > 0
  }

  get Gateway_Charges(): number {
    return this.isDue ? this.payment.Gateway_Charges : 0
  }

  private get retailer() {
    const { RetailerId, SubRetailerId } = this.ticket
    return { RetailerId, SubRetailerId }
  }

  /** On the account of the ticket, as part of what the booking history began. */
  private get sender() {
    return { processId: this.ticket.ProcessID, headerFields: this.retailer }
  }

  private ask<T>(action: string, payload: object, once = false) {
    const options = { ...this.sender, bearer: true, blocking: true, once }
    return this.shell.server.post<T>(`FlightHistory/${action}`, payload, options)
  }

  /** Asks what the change to these flights costs, and shows it. */
  async GetReschedulePenalty(chosen = this.chosen) {
    const { shell, ticket } = this
    const AirRepriceRequests = chosen.map(({ Flight_Key, SelectedFare: { Fare_Id } }) => ({
      Flight_Key,
      Fare_Id,
    }))
    const outcome = await this.ask<PenaltyAnswer | null>('AirTicketReschedulePenalty', {
      lobjAirTicketRescheduleGetPenalty: {
        AirRepriceRequests,
        AirTicketRescheduleResponse_Key: ticket.AirTicketRescheduleResKey,
        ForceOfflineReschedule: !this.InstaReschedule,
        AirlinePNR: ticket.AirlinePNR,
      },
    })
    const isRefused = outcome.kind !== 'success' && !isUndecided(outcome)
    const penalty = outcome.kind === 'success' && this.isPriced(outcome.data) ? outcome.data : null
    if (!penalty && !(isRefused && this.InstaReschedule)) return shell.tellProviderError(outcome)
    const pricedAt = shell.platform.now().getTime()
    this.chosen = markRaw([...chosen])
    this.penalty = penalty && markRaw({ ...penalty, pricedAt })
    this.open = true
  }

  /** A change that costs nothing says so; the staff's price comes later. */
  private isPriced(penalty: PenaltyAnswer | null): penalty is PenaltyAnswer {
    const { AirTicketReschedulePenaltyResponse_Key: key, ChangeFee, PenaltyAmount } = penalty ?? {}
    return Boolean(key && (!this.InstaReschedule || toText(ChangeFee) || toText(PenaltyAmount)))
  }

  /** Leaves the change to the agency's staff. */
  SubmitOfflineReschedule() {
    this.InstaReschedule = false
    return this.GetReschedulePenalty()
  }

  private chargeRequest(mode: PGInfo) {
    const { adults, children, infants, legs } = this.criteria
    return {
      SelectedFares: this.chosen[0]!.SelectedFare.FareDetails,
      FlightCount: this.chosen.length,
      Adult_Count: adults,
      Child_Count: children,
      Infant_Count: infants,
      OngoingBookingAmount: 0,
      ReturnBookingAmount: 0,
      BookingAmount: this.TotalPenalty,
      TransType: 'R',
      Channel: this.shell.Config.ChannelId,
      PaymentTypeCode: mode.PaymentTypeCode,
      BookingType: 'ONE_WAY',
      Flights: this.chosen,
      GatewayName: mode.GatewayName,
      RescheduledDate: legs[0].date,
    }
  }

  /** "CONFIRM": puts the request on record at the agency, then pays for it. */
  async InsertRescheduleTrack() {
    const { shell, ticket, penalty } = this
    if (penalty)
      await this.doOnce(() => payAlone(shell, ticket.RefNo, () => this.confirm(penalty), undefined))
  }

  private async confirm(penalty: Penalty) {
    const { shell, payment } = this
    if (this.InstaReschedule && hasLapsed(shell, penalty.pricedAt, PRICED_ANEW))
      return this.GetReschedulePenalty()
    const payable = () => this.TotalPenalty + this.Gateway_Charges
    if (this.isDue && !(await isTotalAgreed(shell, payment, payable, this.currency))) return
    const { RefNo: Booking_RefNo, chosen } = this.ticket
    const change = { Booking_RefNo, chosen, ...this.sender }
    if (this.InstaReschedule && !(await isStillChangeable(shell, change))) return
    const ProcessNo = await this.trackNumber(penalty)
    if (ProcessNo && this.InstaReschedule) await this.InitiateReschedulePayment(penalty, ProcessNo)
    else if (ProcessNo) {
      this.open = false
      await shell.dialogs.ask({ text: OFFLINE_SENT, cancel: null })
      shell.LoadPage('home')
    }
  }

  private get isPaidAtGateway() {
    return this.isDue && this.payment.PaymentMode === 'Payment_Gateway'
  }

  private async trackNumber({ AirTicketReschedulePenaltyResponse_Key: penaltyKey }: Penalty) {
    const { track } = this
    const PaymentMode = this.isPaidAtGateway || !this.InstaReschedule ? 1 : 0
    if (track.penaltyKey === penaltyKey && track.PaymentMode === PaymentMode) return track.ProcessNo
    const lobjAirTicketInsertRescheduleTrackRequest = {
      RescheduleRemarks: this.RescheduleReason,
      RescheduleContactNo: '',
      AirTicketReschedulePenaltyResponse_Key: penaltyKey,
      PaymentMode,
    }
    const outcome = await this.ask<{ ProcessNo?: string } | null>(
      'AirTicketRescheduleInsertTrack',
      { lobjAirTicketInsertRescheduleTrackRequest },
      // The staff act on each request; a payment would still follow on any other.
      !this.InstaReschedule,
    )
    const ProcessNo = outcome.kind === 'success' && outcome.data?.ProcessNo
    if (ProcessNo) {
      this.track = { penaltyKey, PaymentMode, ProcessNo }
      return ProcessNo
    }
    // Without an answer, or with an empty one, it can be tried again.
    this.open = outcome.kind === 'noAnswer' || outcome.kind === 'success'
    this.shell.tellProviderError(outcome)
    return undefined
  }

  private async InitiateReschedulePayment(penalty: Penalty, ProcessNo: string) {
    const { shell, ticket, isDue, confirmation, isPaidAtGateway } = this
    const { AirTicketReschedulePenaltyResponse_Key, pricedAt } = penalty
    const { CustomerMobile = '', EmailID = '' } = shell.root.UserInfo ?? {}
    const departures = departuresOf(penalty.Flights ?? [])
    const travellers = ticket.SelectedPaxList.map(({ PassengerName }) => PassengerName)
    const processId = isPaidAtGateway ? this.processId : this.sender.processId
    const { owner, Header } = orderer(shell, processId)
    // A payment window or a checkout stands beneath the client's dialogs.
    this.open = false
    const outcome = await handOver(shell, 'reschedule', isDue ? this.payment : null, {
      title: ticket.RefNo,
      purchase: this.purchase,
      details: {
        ProcessNo,
        AirTicketReschedulePenaltyResponse_Key,
        chosen: ticket.chosen,
        departures,
        travellers,
      },
      orderedAt: pricedAt,
      owner,
      Header: { ...Header, ...this.retailer },
      CustomerMobile,
      CustomerName: travellers[0] ?? '',
      CustomerEmail: EmailID,
      BookRefNo: ticket.RefNo,
      TotalAmount: this.TotalPenalty,
      CurrencyCode: this.currency,
      // Whatever the route is.
      TravelType: 'DOMESTIC',
    })
    if (outcome?.kind === 'unpaid') {
      // Back once it has been read why.
      await shell.dialogs.allRead()
      this.open = true
    } else if (outcome) await confirmation.ConfirmReschedulePGBooking(processId)
  }

  /** What is bought: these flights for those travellers of the booking. */
  private get purchase() {
    const { RefNo, SelectedPaxList } = this.ticket
    const movers = SelectedPaxList.map(({ PassengerID }) => PassengerID)
    return [RefNo, ...movers, ...departuresOf(this.penalty?.Flights ?? [])].join()
  }
}
