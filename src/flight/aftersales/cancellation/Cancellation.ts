import type { ErrorHeader } from '@/shell/dialogs'
import { toNumber } from '@/shell/outside_values'
import type { RequestHeader } from '@/shell/request_header'
import { Controller } from '@/shell/screen'
import { errorOf, isUndecided } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { currencyOf, flies, permissionsOf, reducedPrice } from '../../ticket/ticket_facts'
import type { FlightTicketRecord, TicketPnr } from '../../ticket/ticket_record'
import {
  leavesInfantAlone,
  nothingLeft,
  partsOf,
  passengersOf,
  selectedEntries,
  type TicketPart,
  type TicketTraveller,
} from '../ticket_selection'
import { departedReasons, offlineReasons, OTHER, refusedReasons } from './cancel_reasons'
import { departureState } from './departure_rule'

/** What an immediate cancellation costs; it waits for the traveller's consent. */
export interface CancellationResponse {
  InstaCancellation: boolean
  CancellationFee: number | string
  ProcessingFee: number | string
  IsApproxCancellationFee?: boolean
  AirTicketCancellationRequest_Key: string
  AirTicketCancellationResponse_Key: string
}

type Refusal = (ErrorHeader & { Response_Header?: ErrorHeader }) | null

/** The airline cannot cancel the ticket online. */
const NOT_ONLINE = '0035'

const ACCEPTED =
  'Your Cancellation Request is Accepted, We will review the request and Process the Refund as per the applicable T & C.'
const UNSURE = 'There is no answer yet. See how your booking stands before you cancel it again.'
const CANCELLED = 'Your cancellation request is success and the refund has been processed.'

/** Gives up a ticket or a part of it: what and who, then at once or by the agency's staff, then the fee and the consent. */
export class Cancellation extends Controller {
  open = false
  /** Only some are told what comes back ("refund") before they decide how to cancel. */
  step: 'choice' | 'refund' | 'mode' | 'fees' = 'choice'
  parts: TicketPart[] = []
  passengers: TicketTraveller[] = []
  /** "1" at once, "2" by the agency's staff. */
  CancelType: '1' | '2' = '2'
  CancelReason = ''
  CancelRemarks = ''
  /** Why it was refused online: only the staff can do it now. */
  refusal = ''
  CancellationResponse: CancellationResponse | null = null
  /** Which ticket it is about, once it has been opened. */
  record!: FlightTicketRecord
  pnr!: TicketPnr

  constructor(
    protected readonly shell: Shell,
    protected readonly ProcessID: string,
    /** The booking has changed, or may have. */
    private readonly changed: () => void,
  ) {
    super()
  }

  openFor(record: FlightTicketRecord, pnr: TicketPnr) {
    this.record = record
    this.pnr = pnr
    this.parts = partsOf(record, pnr)
    this.passengers = passengersOf(record, pnr, this.shell.isAgent, flies)
    const nothing = nothingLeft(this.parts, this.passengers)
    if (nothing) return void this.shell.dialogs.tell(nothing)
    this.step = 'choice'
    this.CancelReason = this.CancelRemarks = this.refusal = ''
    this.CancellationResponse = null
    this.open = true
  }

  back() {
    if (this.step === 'choice') this.open = false
    else this.step = 'choice'
    this.refusal = ''
    this.CancellationResponse = null
  }

  /** What tells the server who asks, where that is not the signed-in user. */
  protected get headerFields(): Partial<RequestHeader> {
    return {}
  }

  get currency() {
    return currencyOf(this.record)
  }

  get totalFare() {
    return reducedPrice(this.pnr, this.record)
  }

  /** The flights that are given up, towards their departure. */
  private get departures() {
    const now = this.shell.platform.now()
    return this.parts
      .filter(({ Selected }) => Selected)
      .map(({ segments }) =>
        departureState(segments[0]!.Departure_DateTime, this.record.Travel_Type === 0, now),
      )
  }

  get FlightDeparted() {
    return this.departures.includes('departed')
  }

  get isOnlinePossible() {
    return (
      !this.refusal &&
      permissionsOf(this.pnr).InstaCancellationAllowed &&
      this.departures.every((state) => state === 'clear')
    )
  }

  get reasons() {
    if (this.refusal) return refusedReasons
    return this.FlightDeparted ? departedReasons : offlineReasons
  }

  get wantsRemarks() {
    return this.CancelReason === OTHER
  }

  get fees() {
    const { CancellationFee, ProcessingFee, IsApproxCancellationFee } = this.CancellationResponse!
    const [airline, agency] = [toNumber(CancellationFee), toNumber(ProcessingFee)]
    return {
      airline,
      agency,
      total: airline + agency,
      isApproximate: Boolean(IsApproxCancellationFee) && airline > 0,
    }
  }

  /** Whom and what it is about, for the steps after the choice. */
  get chosen() {
    return {
      parts: this.parts.filter(({ Selected }) => Selected),
      passengers: this.passengers.filter(({ Selected }) => Selected),
    }
  }

  /** What the choice lacks; the empty text when it can be cancelled. */
  protected get choiceFault() {
    if (!selectedEntries(this.parts, this.passengers).length)
      return 'Please Select Segment and Passenger To Cancel'
    return leavesInfantAlone(this.passengers) ? 'One infant should be associated with one adult' : ''
  }

  /** From the choice to how it is cancelled. */
  chooseMode(): void | Promise<void> {
    if (this.choiceFault) return this.shell.dialogs.ShowError(this.choiceFault)
    this.CancelType = this.isOnlinePossible ? '1' : '2'
    this.CancelReason = ''
    this.step = 'mode'
  }

  async SubmitCancellation(OkToSplit = false): Promise<void> {
    const { shell, record, pnr, CancelReason, CancelRemarks, ProcessID: processId } = this
    // Time may have run out since the choice.
    if (!this.isOnlinePossible) this.CancelType = '2'
    const InstaCancellation = this.CancelType === '1'
    if (!InstaCancellation && !CancelReason)
      return void shell.dialogs.tell('Please select Cancellation reason')
    if (!InstaCancellation && this.wantsRemarks && !CancelRemarks.trim())
      return void shell.dialogs.tell('Please enter the cancellation Remarks')
    const answer = await this.doOnce(() =>
      shell.server.post<CancellationResponse | null>(
        'FlightBooking/Cancellation',
        {
          lobjTicketCancelRequest: {
            RefNo: record.Booking_RefNo,
            Airline_PNR: pnr.Airline_PNR,
            ReqRemarks: CancelRemarks,
            AirTicketCancelDetails: selectedEntries(this.parts, this.passengers).map(({ entry }) => entry),
            InstaCancellation,
            OkToSplit,
            CancelCode: InstaCancellation ? '' : CancelReason,
          },
        },
        { processId, headerFields: this.headerFields, blocking: true, once: !InstaCancellation },
      ),
    )
    if (!answer) return
    const failure = answer.data as unknown as Refusal
    if (answer.kind === 'success' && answer.data?.InstaCancellation) {
      this.CancellationResponse = answer.data
      this.step = 'fees'
    } else if (answer.kind === 'success' && (answer.data || !InstaCancellation)) this.finish(ACCEPTED)
    else if (answer.kind === 'refused' && answer.status === '3') {
      // The consent holds for this one request.
      if (await shell.dialogs.ask({ text: failure?.Error_InnerException || answer.text }))
        await this.SubmitCancellation(true)
    } else if (answer.kind === 'noAnswer' && !InstaCancellation) {
      // The staff may have the request: the booking tells.
      this.open = false
      this.changed()
    } else if (answer.kind === 'success' || isUndecided(answer)) shell.tellAnswer(answer)
    else if (InstaCancellation) this.offerStaff(errorOf(answer).Error_Desc!)
    else shell.tellAnswer(answer, errorOf(answer).Error_Desc)
  }

  /** The traveller agrees to the fees. */
  async ConfirmCancellation() {
    const { shell, record, pnr, CancellationResponse, ProcessID: processId } = this
    if (!CancellationResponse) return
    const { AirTicketCancellationRequest_Key, AirTicketCancellationResponse_Key } = CancellationResponse
    const confirm = () =>
      shell.server.post(
        'FlightBooking/ConfirmCancellation',
        {
          airTicketCancellationConfirmationRequest: {
            RefNo: record.Booking_RefNo,
            Airline_PNR: pnr.Airline_PNR,
            AirTicketCancellationRequest_Key,
            AirTicketCancellationResponse_Key,
          },
        },
        { processId, headerFields: this.headerFields },
      )
    const answer = await this.doOnce(() => shell.hold(confirm))
    if (!answer) return
    if (answer.kind === 'success') return this.finish(CANCELLED)
    // The ticket may be cancelled all the same: the booking tells.
    if (answer.kind === 'noAnswer') return this.finish(UNSURE)
    const error = errorOf(answer)
    if (error.Error_Code === NOT_ONLINE) return this.offerStaff(error.Error_Desc!)
    shell.tellAnswer(answer, error.Error_Desc)
  }

  private offerStaff(reason: string) {
    this.refusal = reason
    this.CancellationResponse = null
    this.CancelType = '2'
    this.CancelReason = ''
    this.step = 'mode'
  }

  private finish(text: string) {
    this.open = false
    void this.shell.dialogs.tell(text)
    this.changed()
  }
}
