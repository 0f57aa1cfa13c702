import { toList, toNumber, toText } from '@/shell/outside_values'
import type { Shell } from '@/shell/shell'
import type { BookingTickets, Ticket } from '@/tickets/booking_tickets'
import { cityOf } from '../flight_texts'
import { loadCopies, loadTicket, type PnrRecord, type TicketRecord } from './ticket_record'

/** What only the screen knows that shows the tickets. */
type Labels = Pick<BookingTickets, 'contact' | 'subject' | 'filename' | 'currency' | 'feeUpdated'>

const ISSUED = '4'

/** The tickets of a flight booking for the dialog of all products; nothing after a failure, which has been told. */
export async function flightTickets(
  shell: Shell,
  processId: string,
  BookRefNo: string,
  labels: Labels,
): Promise<BookingTickets | null> {
  const record = await loadTicket(shell, processId, BookRefNo)
  if (!record) return null
  const party = record.AirPNRDetails.some(({ PAXTicketDetails }) => toList(PAXTicketDetails).length > 1)
  return {
    ...labels,
    BookRefNo,
    ProductID: 1,
    referenceLabel: 'Airline PNR',
    noDocument: 'The selected flight status seems to be incomplete. Please contact customer care',
    tickets: record.AirPNRDetails.map((part) => ticketOf(part, record)),
    copies: party ? ({ reference }) => loadCopies(shell, processId, BookRefNo, reference) : undefined,
  }
}

function ticketOf(part: PnrRecord, { BookingPaymentDetail }: TicketRecord): Ticket {
  const flights = toList(part.Flights)
  const from = flights[0]?.Origin
  // The way back ends where the journey began.
  const to = flights.findLast(({ Destination }) => Destination !== from)?.Destination
  const charge = toNumber(toList(BookingPaymentDetail)[0]?.Gateway_Charges)
  const markup = toNumber(part.Post_Markup)
  const isIssued = toText(part.Ticket_Status_Id) === ISSUED
  return {
    reference: toText(part.Airline_PNR),
    company: toText(part.Airline_Name),
    code: toText(part.Airline_Code),
    title: [from, to].map((name) => cityOf(toText(name))).join(' – '),
    amount: toNumber(part.Gross_Amount) + markup + charge,
    markup,
    status: isIssued
      ? undefined
      : { text: toText(part.Ticket_Status_Desc), remark: toText(part.FailureRemark) },
    document: part.Ticket_Content,
  }
}
