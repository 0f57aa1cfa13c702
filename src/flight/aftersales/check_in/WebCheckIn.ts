import { isWebAddress } from '@/platform/web_address'
import type { ErrorHeader } from '@/shell/dialogs'
import { Controller } from '@/shell/screen'
import { errorOf, type Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { flies, permissionsOf } from '../../ticket/ticket_facts'
import type { FlightTicketRecord, TicketPnr } from '../../ticket/ticket_record'
import {
  leavesInfantAlone,
  partsOf,
  passengersOf,
  selectedEntries,
  type TicketPart,
  type TicketTraveller,
} from '../ticket_selection'
import { forgetWaitingCheckIn, keepWaitingCheckIn, type WebCheckInRequest } from './check_in_request'

/** What the airline has prepared; it is checked in with both keys. */
interface WebCheckInResponse {
  AirWebCheckInRequest_Key: string
  AirWebCheckInResponse_Key: string
}

/** The airline checks in only those who have a seat. */
const SEAT_FIRST = '0043'

const CHECKED_IN = 'Web Check-In done successfully for selected passengers.'
const UNSURE = 'There is no answer yet. Your ticket shows who has been checked in.'

/** Checks travellers in: the airline prepares it, then it is confirmed. Some airlines want seats chosen before. */
export class WebCheckIn extends Controller {
  open = false
  parts: TicketPart[] = []
  passengers: TicketTraveller[] = []
  /** What has been prepared, and for which request. */
  private prepared: { request: string; response: WebCheckInResponse } | null = null
  /** Which ticket it is about, once it has been opened. */
  record!: FlightTicketRecord
  private pnr!: TicketPnr

  constructor(
    private readonly shell: Shell,
    private readonly ProcessID: string,
    /** Sells seats to those who wait for them. */
    private readonly buySeats: (record: FlightTicketRecord, pnr: TicketPnr) => Promise<void>,
    /** Somebody has been checked in, or may have been. */
    private readonly changed: () => Promise<void>,
  ) {
    super()
  }

  /** "Web Check-in": here, or on the airline's own page. Says which has opened. */
  async openFor(record: FlightTicketRecord, pnr: TicketPnr): Promise<'here' | 'portal' | null> {
    const { WebCheckInAllowed, WebCheckInURL } = permissionsOf(pnr)
    if (!WebCheckInAllowed) return this.openPortal(WebCheckInURL)
    forgetWaitingCheckIn(this.shell.platform.local)
    this.record = record
    this.pnr = pnr
    this.parts = partsOf(record, pnr)
    this.passengers = passengersOf(record, pnr, this.shell.isAgent, flies)
    this.prepared = null
    this.open = true
    return 'here'
  }

  private async openPortal(address: string) {
    const text = 'Are you sure you want to log on to the airline portal and perform web check-in now?'
    if (!isWebAddress(address) || !(await this.shell.dialogs.ask({ text }))) return null
    window.open(address)
    return 'portal'
  }

  /** What has been prepared holds for these flights and travellers only. */
  get WebCheckInButtonValue(): 'Continue' | 'Confirm' {
    return this.prepared?.request === JSON.stringify(this.request) ? 'Confirm' : 'Continue'
  }

  private get request(): WebCheckInRequest {
    return {
      RefNo: this.record.Booking_RefNo,
      Airline_PNR: this.pnr.Airline_PNR,
      WebCheckInDetail: selectedEntries(this.parts, this.passengers).map(
        ({ entry: { PassengerId, FlightId, SegmentId } }) => ({
          PassengerId,
          Flight_Id: FlightId,
          Segment_Ids: [SegmentId],
        }),
      ),
    }
  }

  async SubmitWebCheckIn() {
    const { request, passengers, prepared } = this
    const { dialogs } = this.shell
    if (!request.WebCheckInDetail.length)
      return dialogs.ShowError('Please Select Segment and Passenger Web Check-In')
    if (leavesInfantAlone(passengers))
      return dialogs.ShowError('One infant should be associated with one adult')
    await this.doOnce(async () => {
      if (this.WebCheckInButtonValue === 'Confirm') return this.ConfirmWebCheckIn(prepared!.response)
      const response = await this.prepare(request)
      this.prepared = response && { request: JSON.stringify(request), response }
    })
  }

  /** The seats are bought: checks in whoever waited for them, without another question. */
  async resume(record: FlightTicketRecord, pnr: TicketPnr, request: WebCheckInRequest) {
    this.record = record
    this.pnr = pnr
    const response = await this.prepare(request)
    if (response) await this.ConfirmWebCheckIn(response)
  }

  private async prepare(request: WebCheckInRequest): Promise<WebCheckInResponse | null> {
    const { shell, ProcessID: processId } = this
    const answer = await shell.server.post<WebCheckInResponse | null>('FlightSearch/AirWebCheckIn', request, {
      processId,
      bearer: true,
      blocking: true,
    })
    if (answer.kind === 'success' && answer.data) return answer.data
    if ((answer.data as ErrorHeader | null)?.Error_Code === SEAT_FIRST) {
      keepWaitingCheckIn(shell.platform.local, request)
      this.open = false
      await this.buySeats(this.record, this.pnr)
    } else this.tellFailure(answer)
    return null
  }

  private async ConfirmWebCheckIn({
    AirWebCheckInRequest_Key,
    AirWebCheckInResponse_Key,
  }: WebCheckInResponse) {
    const { shell, ProcessID: processId } = this
    const answer = await shell.hold(() =>
      shell.server.post(
        'FlightSearch/AirWebCheckInConfirm',
        { AirWebCheckInRequest_Key, AirWebCheckInResponse_Key },
        { processId, bearer: true },
      ),
    )
    if (answer.kind !== 'success' && answer.kind !== 'noAnswer') return this.tellFailure(answer)
    void shell.dialogs.tell(answer.kind === 'success' ? CHECKED_IN : UNSURE)
    this.open = false
    await this.changed()
  }

  private tellFailure(answer: Outcome) {
    const reason = (answer.data as ErrorHeader | null)?.Error_InnerException
    this.shell.tellAnswer(answer, reason || errorOf(answer).Error_Desc)
  }
}
