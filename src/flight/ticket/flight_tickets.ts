/*
 * Turns a flight booking into what the shared ticket dialog shows, with one ticket for each part
 * of the booking. A screen that already holds the record passes its own labels to `flightTickets`;
 * `loadTickets` fetches the record first and lets `historyTickets` take the labels from it. Ticket
 * copies are not part of that first answer: they are asked for when the dialog calls `copies`.
 */
import { FormatDate, SERVER_DATE } from '@/shell/dates'
import type { RequestHeader } from '@/shell/request_header'
import type { Shell } from '@/shell/shell'
import type { BookingTickets, LoadTickets, Ticket, TicketAction } from '@/tickets/booking_tickets'
import { codeOf, currencyOf, isIssued, reducedPrice, routeOf, routeText, ticketPrice } from './ticket_facts'
import { loadCopies, loadTicket, type FlightTicketRecord, type TicketPnr } from './ticket_record'

const actions: TicketAction[] = [
  'view',
  'share',
  'save',
  'mail',
  'sms',
  'whatsapp',
  'invoice',
  'copies',
  'markup',
]

/** What only the screen knows that shows the tickets. */
type Labels = Pick<BookingTickets, 'contact' | 'currency' | 'feeUpdated' | 'clearsContact'> & {
  /**
   * Gets the whole record as well, because the gateway's charge stands on the booking and not on
   * the PNR.
   */
  priceOf?: typeof ticketPrice
  /** Of the PDF; the route and the booking's reference without it. */
  filename?: string
  subject?: string
  /** Of the request for ticket copies. */
  headerFields?: Partial<RequestHeader>
}

/** The tickets of a flight booking for the dialog of all products. */
export function flightTickets(
  shell: Shell,
  processId: string,
  record: FlightTicketRecord,
  { priceOf = ticketPrice, filename, subject, headerFields, ...labels }: Labels,
): BookingTickets {
  const { Booking_RefNo: BookRefNo, AirPNRDetails } = record
  // `as const` keeps `Fare_Option` the literal 0; as a plain number it would not fit the options
  // of `loadCopies`.
  const options = { processId, headerFields, Fare_Option: 0 } as const
  // One part with two passengers is enough, and the action is then offered for the whole booking.
  // Three parts with one passenger each give none.
  const hasCopies = AirPNRDetails.some(({ PAXTicketDetails }) => PAXTicketDetails.length > 1)
  // In each ticket a given filename or subject is spread after those of `ticketOf` and replaces
  // them; an absent or empty one spreads nothing, so the text made from the route stays.
  return {
    ...labels,
    BookRefNo,
    ProductID: 1,
    actions: actions.filter((action) => action !== 'copies' || hasCopies),
    referenceLabel: 'Airline PNR',
    noDocument: 'The selected flight status seems to be incomplete. Please contact customer care',
    tickets: AirPNRDetails.map((pnr) => ({
      ...ticketOf(pnr, record),
      ...(filename && { filename }),
      ...(subject && { subject }),
      amount: priceOf(pnr, record),
    })),
    copies: ({ reference }) => loadCopies(shell, BookRefNo, reference, options),
  }
}

/** The same for a booking that is looked up later: for the customer, and less what the customer was given back. */
export function historyTickets(
  shell: Shell,
  processId: string,
  record: FlightTicketRecord,
  feeUpdated: () => void,
): BookingTickets {
  const { Customer_Email: EmailID, Customer_Mobile: MobileNumber } = record.CustomerDetail
  return flightTickets(shell, processId, record, {
    contact: { EmailID, MobileNumber },
    currency: currencyOf(record),
    priceOf: reducedPrice,
    feeUpdated,
  })
}

export const loadTickets: LoadTickets = async (shell, reference, processId, feeUpdated) => {
  // Null after a failure that the user has already been told of, so it is passed on without
  // another message.
  const record = await loadTicket(shell, reference, { processId, Fare_Option: 0 })
  return record && historyTickets(shell, processId, record, feeUpdated)
}

/**
 * The amount is left to the caller, since it depends on the chosen `priceOf`.
 */
function ticketOf(pnr: TicketPnr, { Booking_RefNo }: FlightTicketRecord): Omit<Ticket, 'amount'> {
  const { from, to } = routeOf(pnr)
  const date = FormatDate(pnr.Flights[0]?.TravelDate, SERVER_DATE, 'DD, MMM, YYYY')
  // An issued ticket has no status to tell. The codes come from the brackets: "DELHI (DEL)" gives
  // DEL, and a place without brackets is used whole.
  return {
    reference: pnr.Airline_PNR,
    company: pnr.Airline_Name,
    picture: { airline: pnr.Airline_Code },
    title: routeText(pnr),
    markup: pnr.Post_Markup,
    status: isIssued(pnr) ? undefined : { text: pnr.Ticket_Status_Desc, remark: pnr.FailureRemark },
    document: pnr.Ticket_Content,
    filename: `${codeOf(from)}-${codeOf(to)}_${Booking_RefNo}`,
    subject: `${codeOf(from)} - ${codeOf(to)} | ${date}`,
  }
}
