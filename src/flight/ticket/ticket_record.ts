import { parseJson } from '@/platform/storage'
import { toList } from '@/shell/outside_values'
import type { Shell } from '@/shell/shell'

/** A flight booking as the agency keeps it: what "FlightHistory/Ticket" gives of it. Amounts may come as texts. */
export interface TicketRecord {
  Booking_RefNo: string
  BookingPaymentDetail?: { Gateway_Charges: number | string }[] | null
  /** One for each part of the booking that has tickets of its own. */
  AirPNRDetails: PnrRecord[]
}

export interface PnrRecord {
  Airline_PNR: string
  Airline_Code: string
  Airline_Name: string
  /** "4" issued. */
  Ticket_Status_Id: string
  Ticket_Status_Desc: string
  FailureRemark?: string
  Gross_Amount: number | string
  Post_Markup?: number | string
  Flights: {
    /** "DELHI (DEL)" */
    Origin: string
    Destination: string
  }[]
  PAXTicketDetails: object[]
  /** The ticket as markup; empty when there is none. */
  Ticket_Content: string
}

interface TicketText {
  Airline_PNR?: string
  Ticket_Content: string
}

/** 0 asks for the booking, 1 for a copy of a PNR's ticket for each passenger. */
type TicketQuestion = { TicketOption: 0 } | { TicketOption: 1; AirlinePNR: string }

const FAILED = 'Unable to load the ticket. Please try again.'

/** The booking with its tickets; nothing after a failure, which has been told. */
export async function loadTicket(
  shell: Shell,
  processId: string,
  reference: string,
): Promise<TicketRecord | null> {
  const data = await ask(shell, processId, reference, { TicketOption: 0 })
  if (!data) return null
  const record = parseJson<TicketRecord>(data.Filler2)
  const parts = toList(record?.AirPNRDetails)
  if (!record || !parts.length) return (void shell.dialogs.tell(FAILED), null)
  const texts = toList(parseJson<TicketText[]>(data.Filler3))
  return { ...record, AirPNRDetails: parts.map((part, index) => withText(part, index, parts, texts)) }
}

/** The ticket copies of all passengers of a PNR, joined. */
export async function loadCopies(shell: Shell, processId: string, reference: string, AirlinePNR: string) {
  const data = await ask(shell, processId, reference, { TicketOption: 1, AirlinePNR })
  const texts = data && toList(parseJson<TicketText[]>(data.Filler3))
  if (texts?.length === 0) void shell.dialogs.tell(FAILED)
  return texts?.map(({ Ticket_Content }) => Ticket_Content).join('') || null
}

async function ask(shell: Shell, processId: string, Booking_RefNo: string, question: TicketQuestion) {
  const answer = await shell.server.post<{ Filler2?: string; Filler3?: string } | null>(
    'FlightHistory/Ticket',
    { Booking_RefNo, FlightId: '', AirlinePNR: '', ...question },
    { processId, bearer: true, blocking: true },
  )
  if (answer.kind === 'success' && answer.data) return answer.data
  shell.tellAnswer(answer, answer.text || FAILED)
  return null
}

/** Texts belong to PNRs. Parts that share one have theirs by their place, where there is one for each. */
function withText(part: PnrRecord, index: number, parts: PnrRecord[], texts: TicketText[]): PnrRecord {
  const isOwn = ({ Airline_PNR }: { Airline_PNR?: string }) => Airline_PNR === part.Airline_PNR
  const isShared = parts.filter(isOwn).length > 1 && parts.length === texts.length
  const text = isShared ? texts[index] : texts.findLast(isOwn)
  return { ...part, Ticket_Content: text?.Ticket_Content ?? '' }
}
