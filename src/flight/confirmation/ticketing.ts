import { toList, toText } from '@/shell/outside_values'
import type { FlightTicketRecord } from '../ticket/ticket_record'

/** What the agency answers once it has turned a booking into tickets. */
export interface TicketData {
  Booking_RefNo?: string | null
  Response_Header?: { Error_Code?: string; Error_Desc?: string | null } | null
  /** One for each part of the booking that has tickets of its own. */
  AirlinePNRDetails?: AirlinePnr[] | null
}

interface AirlinePnr {
  /** "33": the flights are only held. */
  Status_Id?: string
  /** Absent while the airline knows nothing of it. */
  AirlinePNRs?: ({ Airline_PNR?: string | null } | null)[] | null
  /** Why it failed. */
  Failure_Remark?: string | null
}

/** What became of a booking. */
export interface BookingResult {
  /** "manual": booked, and the agency's staff write the tickets; "open": nothing is booked yet. */
  kind: 'full' | 'manual' | 'partial' | 'open'
  /** The flights are only held. */
  held: boolean
  /** The airlines' references, joined by ",". */
  PNR: string
  /** What is missing, in the agency's words. */
  reason: string
  /** Places of the parts that no airline has confirmed. */
  missing: number[]
}

/** Booked by the agency, whose staff write the tickets. */
const BY_HAND = '0040'
const HELD = '33'

export function ProcessBooking({
  Booking_RefNo,
  Response_Header,
  AirlinePNRDetails,
}: TicketData): BookingResult {
  const parts = toList(AirlinePNRDetails)
  const references = parts.map(({ AirlinePNRs }) =>
    toList(AirlinePNRs)
      .map(({ Airline_PNR }) => toText(Airline_PNR).trim())
      .filter(Boolean),
  )
  const PNR = [...new Set(references.flat())].join(',')
  const missing = references.flatMap((some, part) => (some.length ? [] : part))
  const held = toText(parts.at(-1)?.Status_Id) === HELD
  if (!PNR || !Booking_RefNo)
    return { kind: 'open', held, PNR: '', reason: toText(parts[0]?.Failure_Remark).trim(), missing }
  const reason = toText(Response_Header?.Error_Desc).trim()
  if (!reason || reason === 'SUCCESS') return { kind: 'full', held, PNR, reason: '', missing: [] }
  const byHand = toText(Response_Header?.Error_Code) === BY_HAND
  return { kind: byHand ? 'manual' : 'partial', held, PNR, reason, missing }
}

/** What a ticket says of its booking, as the answer to the request for tickets would: that may have got lost. */
export const ticketDataOf = ({ Booking_RefNo, AirPNRDetails }: FlightTicketRecord): TicketData => ({
  Booking_RefNo,
  Response_Header: { Error_Desc: '' },
  AirlinePNRDetails: AirPNRDetails.map(({ Ticket_Status_Id, Airline_PNR, FailureRemark }) => ({
    Status_Id: Ticket_Status_Id,
    AirlinePNRs: Airline_PNR ? [{ Airline_PNR }] : null,
    Failure_Remark: FailureRemark,
  })),
})
