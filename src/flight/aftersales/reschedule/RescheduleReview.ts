import { markRaw } from 'vue'
import { createPaymentBase, type PaymentBase } from '@/checkout/payment_base'
import { PaymentChoice } from '@/checkout/payment_choice'
import type { PGInfo } from '@/checkout/payment_modes'
import { isPaymentOpen, latestPayment } from '@/checkout/running_payment'
import { InitiatePayment, isSureNotPaid } from '@/payment/payment_road'
import { writeRecord } from '@/platform/storage'
import { hundredths } from '@/shell/money'
import type { Shell } from '@/shell/shell'
import type { ChosenCard } from '../../results/choice_checks'
import type { Flight } from '../../search/flight_records'
import type { SearchCriteria } from '../../search_form/search_criteria'
import { tellRefusal } from './refusals'
import { PAYMENT_KEY, PENALTY_KEY, TRACK_KEY, type RescheduleConfirmation } from './RescheduleConfirmation'
import type { RescheduleFlightObject } from './reschedule_record'

/** Answer of "FlightHistory/AirTicketReschedulePenalty". */
interface PenaltyAnswer {
  Airline_PNR: string
  /** As they are priced now, one for each direction. */
  Flights: Flight[]
  /** The difference in fare. */
  ChangeFee: number | string
  PenaltyAmount: number | string
  Filler?: { ProcessingFee?: number | string }
  AirTicketReschedulePenaltyResponse_Key: string
}

/** What a change costs, and when that was said. */
type Penalty = PenaltyAnswer & { pricedAt: number }

/** Where the traveller is while a reschedule is paid. */
const PAYING = 'RSpayment'

const OFFLINE_SENT =
  'Your Reissue Request has been received by us, We will get back to you soon on Email or Phone with applicable charges.'

const noGateway = {
  GatewayID: '',
  GatewayName: '',
  PaymentType: '',
  PaymentTypeCode: '',
  ChargesConversion: '',
  GatewayCharges: '',
  GatewayChargesMin: '0.00',
  GatewayChargesMax: '0.00',
}

/** The decision about picked flights: what the change costs, how that is paid, and the request for it. */
export class RescheduleReview {
  open = false
  chosen: readonly ChosenCard[] = []
  /** Nothing when the ticket cannot be changed online. */
  penalty: Penalty | null = null
  /** The agency changes the ticket at once; otherwise its staff find out the price and call back. */
  InstaReschedule: boolean
  RescheduleReason = ''
  readonly payment: PaymentChoice
  private busy = false
  /** The request on record at the agency: a second attempt to pay is no second request. */
  private track = { penaltyKey: '', PaymentMode: -1, ProcessNo: '' }

  constructor(
    private readonly shell: Shell,
    private readonly processId: string,
    readonly ticket: RescheduleFlightObject,
    private readonly criteria: SearchCriteria,
    private readonly confirmation: RescheduleConfirmation,
  ) {
    this.InstaReschedule = ticket.InstaReschedule
    this.payment = new PaymentChoice(shell)
    const [flight] = ticket.TripDetails[0]!.Flights
    this.payment.biller = {
      BillerID: flight!.Biller_Id ?? 0,
      SupplierID: flight!.Supplier_Id ?? 0,
      SubBillerCode: flight!.Airline_Code,
    }
  }

  get amounts() {
    const { ChangeFee = 0, PenaltyAmount = 0, Filler } = this.penalty ?? {}
    return {
      ChangeFee: Number(ChangeFee),
      ReschedulePenalty: Number(PenaltyAmount),
      ProcessingFee: Number(Filler?.ProcessingFee ?? 0),
    }
  }

  /** Without the gateway's charge. */
  get TotalPenalty(): number {
    const { ChangeFee, ReschedulePenalty, ProcessingFee } = this.amounts
    return hundredths(ChangeFee + ReschedulePenalty + ProcessingFee)
  }

  /** Something has to be paid before the ticket changes. */
  get isPaid(): boolean {
    return this.InstaReschedule && this.TotalPenalty > 0
  }

  private get retailer() {
    const { RetailerId, SubRetailerId } = this.ticket
    return { RetailerId, SubRetailerId }
  }

  /** On the account of the ticket, and part of what the history began. */
  private get sender() {
    return { processId: this.ticket.ProcessID, headerFields: this.retailer }
  }

  private ask<T>(action: string, payload: object) {
    return this.shell.server.post<T>(`FlightHistory/${action}`, payload, {
      ...this.sender,
      bearer: true,
      blocking: true,
    })
  }

  /** The payment modes of the ticket's retailer. */
  InitPG() {
    return this.payment.InitPG(this.retailer)
  }

  /** Asks what the change to these flights costs, and shows it. */
  async GetReschedulePenalty(chosen = this.chosen) {
    const { shell, ticket, payment } = this
    const outcome = await this.ask<PenaltyAnswer>('AirTicketReschedulePenalty', {
      lobjAirTicketRescheduleGetPenalty: {
        AirRepriceRequests: chosen.map(({ Flight_Key, SelectedFare: { Fare_Id } }) => ({
          Flight_Key,
          Fare_Id,
        })),
        AirTicketRescheduleResponse_Key: ticket.AirTicketRescheduleResKey,
        ForceOfflineReschedule: !this.InstaReschedule,
        AirlinePNR: ticket.AirlinePNR,
      },
    })
    const isRefused = outcome.kind === 'supplier' || outcome.kind === 'refused'
    if (outcome.kind !== 'success' && !(isRefused && this.InstaReschedule)) return tellRefusal(shell, outcome)
    this.chosen = markRaw([...chosen])
    const pricedAt = shell.platform.now().getTime()
    this.penalty = outcome.kind === 'success' ? markRaw({ ...outcome.data, pricedAt }) : null
    this.open = true
    // The mode chosen for other flights has a charge of its own for these.
    if (payment.PG_Mode) this.ChangePGMode(payment.PG_Mode)
  }

  /** Leaves the change to the agency's staff. */
  SubmitOfflineReschedule() {
    this.InstaReschedule = false
    return this.GetReschedulePenalty()
  }

  ChangePGMode(mode: PGInfo) {
    const { adults, children, infants, legs } = this.criteria
    void this.payment.ChangePGMode(mode, {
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
    })
  }

  /** "CONFIRM": puts the request on record at the agency, then pays for it. */
  async InsertRescheduleTrack() {
    const { shell, payment } = this
    if (this.busy || !this.penalty) return
    if (this.isPaid && !payment.PaymentMode) return shell.dialogs.ShowError('Please Select Payment Mode')
    this.busy = true
    try {
      const ProcessNo = await this.trackNumber(this.penalty)
      if (!ProcessNo) return
      if (this.InstaReschedule) return await this.InitiateReschedulePayment(this.penalty, ProcessNo)
      this.open = false
      await shell.dialogs.ask({ text: OFFLINE_SENT, cancel: null })
      shell.LoadPage('home')
    } finally {
      this.busy = false
    }
  }

  private async trackNumber({ AirTicketReschedulePenaltyResponse_Key: penaltyKey }: Penalty) {
    const { shell, track } = this
    const atGateway = this.isPaid && this.payment.PaymentMode === 'Payment_Gateway'
    const PaymentMode = atGateway || !this.InstaReschedule ? 1 : 0
    if (track.penaltyKey === penaltyKey && track.PaymentMode === PaymentMode) return track.ProcessNo
    const outcome = await this.ask<{ ProcessNo: string }>('AirTicketRescheduleInsertTrack', {
      lobjAirTicketInsertRescheduleTrackRequest: {
        RescheduleRemarks: this.RescheduleReason,
        RescheduleContactNo: '',
        AirTicketReschedulePenaltyResponse_Key: penaltyKey,
        PaymentMode,
      },
    })
    if (outcome.kind !== 'success') {
      this.open = outcome.kind === 'noAnswer'
      tellRefusal(shell, outcome)
      return undefined
    }
    const { ProcessNo } = outcome.data
    shell.platform.local.write(TRACK_KEY, ProcessNo)
    this.track = { penaltyKey, PaymentMode, ProcessNo }
    return ProcessNo
  }

  private async InitiateReschedulePayment(penalty: Penalty, ProcessNo: string) {
    const { shell, payment, ticket, isPaid, confirmation } = this
    const { local } = shell.platform
    const { AirTicketReschedulePenaltyResponse_Key, pricedAt } = penalty
    local.write(PENALTY_KEY, AirTicketReschedulePenaltyResponse_Key)
    if (isPaid && payment.PaymentMode === 'Payment_Gateway')
      return this.payAtGateway({ ProcessNo, AirTicketReschedulePenaltyResponse_Key, pricedAt })

    const earlier = latestPayment(local, 'reschedule', ticket.RefNo)
    const mayBePaid = earlier && isPaymentOpen(local, earlier.base.Header.ProcessId)
    if (isPaid && mayBePaid && !(await isSureNotPaid(shell))) return
    this.open = false
    await confirmation.ConfirmReschedule(
      {
        ProcessNo,
        AirTicketReschedulePenaltyResponse_Key,
        Payment_Mode: 'PrePaid_Money',
        PaymentGatewayFee: 0,
        Amount: this.TotalPenalty,
        Booking_RefNo: ticket.RefNo,
        Payment_Gateway: isPaid ? noGateway : undefined,
      },
      this.sender,
    )
  }

  private async payAtGateway(Reschedule: NonNullable<PaymentBase['Reschedule']>) {
    const { shell, payment, ticket } = this
    const { local } = shell.platform
    const { CustomerMobile = '', EmailID = '' } = shell.root.UserInfo ?? {}
    const base = await createPaymentBase(shell, 'reschedule', payment, {
      Header: { ...shell.GetHeader(this.processId), ...this.retailer },
      CustomerMobile,
      CustomerName: ticket.SelectedPaxList[0]?.PassengerName ?? '',
      CustomerEmail: EmailID,
      BookRefNo: ticket.RefNo,
      TotalAmount: this.TotalPenalty,
      // Whatever the route is.
      TravelType: 'DOMESTIC',
      Reschedule,
    })
    const { PGInfo, Gateway_Charges, PaymentKey, PaymentBiller } = base
    const PaymentDetails = {
      PaymentMode: 'Payment_Gateway',
      PaymentStatus: 0,
      PaymentData: '',
      PaymentGateway: PGInfo,
      Gateway_Charges,
      PaymentKey,
      PaymentBiller,
      Service_AddOn: 0,
      isRedirect: PGInfo.isRedirect,
    }
    local.write('PreviousCtrl', PAYING)
    // Without room for it the payment road refuses to begin.
    writeRecord(local, PAYMENT_KEY, { ...base, PaymentDetails })
    // A payment window or a checkout stands beneath the client's dialogs.
    this.open = false
    const outcome = await InitiatePayment(shell, base)
    if (outcome?.kind === 'unpaid') {
      local.remove(PAYMENT_KEY)
      // Back once it has been read why.
      await Promise.all(shell.dialogs.messages.map(({ closed }) => closed))
      this.open = true
    } else if (outcome) await this.confirmation.ConfirmReschedulePGBooking()
  }
}
