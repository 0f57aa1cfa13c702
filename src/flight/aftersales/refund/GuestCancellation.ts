/*
 * Puts a preview of the refund between choosing what to cancel and choosing how. At 'choice',
 * chooseMode asks the server for the amounts, keeps them in AirRefundDetail and moves to 'refund';
 * called again from there, it goes on with the inherited steps. The refund getter joins that
 * preview with the inherited CancellationResponse. MobileNumber has to be set before a request
 * goes out, since headerFields reads it.
 */
import type { ErrorHeader } from '@/shell/dialogs'
import { toNumber } from '@/shell/outside_values'
import { Cancellation } from '../cancellation/Cancellation'
import { selectedEntries } from '../ticket_selection'
import { refundAmounts, type AirRefundDetail } from './refund_amounts'

interface PenaltyAnswer extends ErrorHeader {
  /** "11" when there is a refund to tell of, whatever the status of the answer. */
  Response_Header?: ErrorHeader & { Status_Id?: number | string }
  AirRefundDetail?: AirRefundDetail
}

/** Gives up a guest's ticket, who is told what comes back before anything else is asked. */
export class GuestCancellation extends Cancellation {
  /** Of the booking, by which it was found. */
  MobileNumber = ''
  AirRefundDetail: AirRefundDetail | null = null

  protected override get headerFields() {
    return { CustomerMobileNumber: this.MobileNumber, CheckerMaker: 'ISREFUND' }
  }

  /**
   * Needs a preview: while AirRefundDetail is null this throws. Fees in CancellationResponse take
   * the place of the previewed ones.
   */
  get refund() {
    return refundAmounts(this.AirRefundDetail!, this.CancellationResponse)
  }

  override chooseMode() {
    return this.step === 'choice' ? this.CancellationPenalty() : super.chooseMode()
  }

  override back() {
    // Noted before super.back(), which may change the step.
    const isDecided = this.step === 'mode' || this.step === 'fees'
    super.back()
    if (isDecided) this.step = 'refund'
  }

  /** Asks what would come back. Nothing is cancelled by it. */
  async CancellationPenalty() {
    const { shell, record, pnr, choiceFault, ProcessID: processId } = this
    if (!this.passengers.some(({ Selected }) => Selected)) return shell.dialogs.ShowError('Please Select Pax')
    if (choiceFault) return shell.dialogs.ShowError(choiceFault)
    const answer = await this.doOnce(() =>
      shell.server.post<PenaltyAnswer | null>(
        'FlightBooking/CancellationPenalty',
        {
          lobjTicketCancelPenaltyRequest: {
            RefNo: record.Booking_RefNo,
            Airline_PNR: pnr.Airline_PNR,
            AirTicketCancelDetails: selectedEntries(this.parts, this.passengers).map(({ entry }) => ({
              Selected: true,
              ...entry,
              ...this.ticketOf(entry.PassengerId, entry.FlightId),
            })),
          },
        },
        { processId, blocking: true },
      ),
    )
    if (!answer) return
    const penalty = answer.data as PenaltyAnswer | null
    const { Status_Id, Error_Desc } = penalty?.Response_Header ?? {}
    // String() lets 11 and "11" both pass, while a missing status becomes "undefined" and fails.
    // On failure the step stays 'choice', so the preview can be asked for again.
    if (String(Status_Id) !== '11' || !penalty?.AirRefundDetail)
      return shell.tellAnswer(answer, Error_Desc || penalty?.Error_Desc || answer.text)
    this.AirRefundDetail = penalty.AirRefundDetail
    this.step = 'refund'
  }

  /**
   * The id has to match a passenger of this PNR by strict equality, type included, or the lookup
   * throws. A flight without a ticket number gives an empty text instead.
   */
  private ticketOf(id: string | number, flight: string) {
    const { Fares, TicketDetails } = this.pnr.PAXTicketDetails.find(({ Pax_Id }) => Pax_Id === id)!
    return {
      Amount: toNumber(Fares[0]?.FareDetails?.[0]?.Total_Amount),
      TicketNumber: TicketDetails.find(({ Flight_Id }) => Flight_Id === flight)?.Ticket_Number ?? '',
      PassengerName: this.passengers.find(({ PassengerID }) => PassengerID === id)!.PassengerName,
    }
  }
}
