import { FormatDate, longDate, SCREEN_DATE, SERVER_DATE } from '@/shell/dates'
import { toList, toNumber, toText } from '@/shell/outside_values'
import { dateOf } from '../../flight_texts'

/** How the refund of one cancellation stands. The server leaves out what does not apply. */
export interface RefundStatusDetail {
  CurrencyCode: string
  Remarks: string
  TotalTicketCost?: number | string | null
  CancellationPenalty?: number | string | null
  ProcessingFee?: number | string | null
  PGCharges?: number | string | null
  TotalRefund?: number | string | null
  /** "MM/DD/YYYY", with or without a time; as far as the refund has come. */
  BookedDate?: string | null
  RequestedDate?: string | null
  ProcessedDate?: string | null
  CompletedDate?: string | null
  IsRejected?: boolean
}

/** "1": the refunds of the booking; "2": why there is none, as the remark of the first. Otherwise `Filler1` says why. */
export interface RefundAnswer {
  RefundStatusDetail?: RefundStatusDetail[] | null
  Filler1?: string
}

export const readRefunds = (answer: RefundAnswer | null): RefundStatusDetail[] =>
  toList(answer?.RefundStatusDetail).map((refund) => ({
    ...refund,
    CurrencyCode: toText(refund.CurrencyCode),
    Remarks: toText(refund.Remarks),
  }))

/** When the money comes, or why it doesn't; the empty text once it is there. The text names the booking's `number`. */
export function outlookOf({ IsRejected, RequestedDate, ProcessedDate, CompletedDate }: RefundStatusDetail) {
  if (IsRejected) return 'Refund for your Booking Reference Number {number} has been Rejected'
  if (CompletedDate) return ''
  if (ProcessedDate)
    return 'Depending on your Payment Mode The Refund will take 5 to 7 days to credited in your bank account'
  return RequestedDate
    ? 'Refund Request for your Booking Reference Number {number} has been received. Our Refund Team is working on the same; Refund will be processed as per applicable fare rules and T & C.'
    : ''
}

/** The amounts that the server tells, in the order of a bill. */
export const amountsOf = (refund: RefundStatusDetail) =>
  (
    [
      ['Total Amount Paid', refund.TotalTicketCost],
      ['Airline Penalty', refund.CancellationPenalty],
      ['{agency} Fee', refund.ProcessingFee],
      ['Convenience Fee (Non refundable)', refund.PGCharges],
      ['Total Refund Amount', refund.TotalRefund],
    ] as const
  ).flatMap(([label, amount]) => (toText(amount) ? { label, amount: toNumber(amount) } : []))

/** How far the refund has come, and when. */
export const stagesOf = ({ BookedDate, RequestedDate, ProcessedDate, CompletedDate }: RefundStatusDetail) =>
  (
    [
      ['Booked on', BookedDate],
      ['Refund Request Received', RequestedDate],
      ['Refund Processed', ProcessedDate],
      ['Refund Completed', CompletedDate],
    ] as const
  ).flatMap(([label, date]) =>
    date ? { label, date: longDate(FormatDate(dateOf(date), SERVER_DATE, SCREEN_DATE)) } : [],
  )
