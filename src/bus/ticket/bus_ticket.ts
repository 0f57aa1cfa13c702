/*
 * Fetches a booked bus journey from the agency and turns it into the form that the ticket dialog
 * takes. loadTicket posts the booking reference, readTicket flattens the nested answer into a
 * BusTicket, and busTickets wraps that as a list with a single ticket. loadTickets chains these
 * steps for a caller who has no more than a reference and a process id. A failed load gives null,
 * which is passed on instead of a half-filled ticket.
 */
import { matDirectionsBus } from '@quasar/extras/material-icons'
import { hundredths } from '@/shell/money'
import { toList, toNumber, toText } from '@/shell/outside_values'
import type { CallOptions } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import type { BookingTickets, LoadTickets, TicketAction } from '@/tickets/booking_tickets'
import { postBus } from '../bus_server'

/** Somebody who travels, with the ticket of the seat. */
export interface TicketPassenger {
  Seat_Number: string
  Ticket_Number: string
  PAX_Name: string
  Age: string
  Gender: 'Male' | 'Female'
  amount: number
  /** In the agency's words: "Success", "Cancelled" … */
  Status: string
  /** Without this passenger nobody travels. */
  Primary: boolean
}

/** A booked journey with its ticket. */
export interface BusTicket {
  Booking_RefNo: string
  Transport_PNR: string
  Operator_Name: string
  From_City: string
  To_City: string
  /** "DD/MM/YYYY" */
  TravelDate: string
  /**
   * Payment, service fee and gateway charges together, so it need not equal the sum of the
   * passengers' amounts.
   */
  amount: number
  contact: { EmailID: string; MobileNumber: string }
  /** Markup; empty as long as there is none. */
  TicketCopy: string
  passengers: TicketPassenger[]
}

/** The seats are held for them, and nobody has asked for tickets. */
export const isReserved = ({ passengers }: BusTicket) =>
  passengers.length > 0 && passengers.every(({ Status }) => /^blocked$/i.test(Status))

/**
 * Values from outside stay unknown until toText, toNumber or a strict comparison has dealt with
 * them.
 */
type Row = Partial<Record<string, unknown>>

interface TicketAnswer {
  TicketCopy?: string | null
  lobjRequeryResponse?:
    | (Row & {
        Bus_Detail?: Row | null
        BookingPaymentDetails?: Row[] | null
        RetailerDetail?: Row | null
        CustomerDetail?: Row | null
        PAX_Details?: (Row & { Fare?: Row | null })[] | null
      })
    | null
}

/**
 * Null without a booking in the answer; a missing part inside one merely leaves its fields to the
 * converters. Gender becomes 'Female' for the number 1 and 'Male' for whatever else.
 */
function readTicket({ TicketCopy, lobjRequeryResponse: booked }: TicketAnswer): BusTicket | null {
  if (!booked) return null
  const { Bus_Detail, RetailerDetail, CustomerDetail } = booked
  // The first payment entry is the one that counts. An empty list leaves `paid` undefined, hence
  // the `?.` after it.
  const [paid] = toList(booked.BookingPaymentDetails)
  // Converted one by one before adding, as a text would be appended instead: 500, 20 and 10.5 give
  // 530.5.
  const amounts = [paid?.Payment_Amount, RetailerDetail?.RetailerServiceFee, paid?.Gateway_Charges]
  return {
    Booking_RefNo: toText(booked.Booking_RefNo),
    Transport_PNR: toText(booked.Transport_PNR),
    Operator_Name: toText(Bus_Detail?.Operator_Name),
    From_City: toText(Bus_Detail?.From_City),
    To_City: toText(Bus_Detail?.To_City),
    TravelDate: toText(Bus_Detail?.TravelDate),
    amount: hundredths(amounts.reduce<number>((sum, amount) => sum + toNumber(amount), 0)),
    contact: {
      EmailID: toText(CustomerDetail?.Customer_Email),
      MobileNumber: toText(CustomerDetail?.Customer_Mobile),
    },
    TicketCopy: toText(TicketCopy),
    passengers: toList(booked.PAX_Details).map((row) => ({
      Seat_Number: toText(row.Seat_Number),
      Ticket_Number: toText(row.Ticket_Number),
      PAX_Name: toText(row.PAX_Name),
      Age: toText(row.Age),
      Gender: toNumber(row.Gender) === 1 ? 'Female' : 'Male',
      amount: toNumber(row.Fare?.Total_Amount),
      Status: toText(row.Status),
      Primary: row.Primary === true,
    })),
  }
}

/** Has a ticket from the agency. Nothing after a failure, which has been told unless nobody waits for it. */
export async function loadTicket(
  shell: Shell,
  Booking_RefNo: string,
  options: CallOptions = {},
): Promise<BusTicket | null> {
  // A call blocks unless it is quiet. The options come last, so a caller's own `blocking` wins.
  const answer = await postBus<TicketAnswer | null>(
    shell,
    'BusHistory/Ticket',
    { Booking_RefNo },
    { blocking: !options.quiet, ...options },
  )
  // A success without a booking inside counts as a failure, too, and is told below like one.
  const ticket = answer.kind === 'success' && answer.data ? readTicket(answer.data) : null
  if (!ticket && !options.quiet)
    shell.tellAnswer(answer, answer.text || 'The ticket could not be opened. Please try again.')
  return ticket
}

/**
 * Handed out as it is when there is no invoice, so nobody may change it in place; busTickets
 * copies it to add one.
 */
const actions: TicketAction[] = ['view', 'share', 'save', 'mail', 'sms']

/** A journey's ticket for the dialog of all products. Its invoice belongs to the list of bookings. */
export const busTickets = (ticket: BusTicket, withInvoice = false): BookingTickets => ({
  BookRefNo: ticket.Booking_RefNo,
  ProductID: 2,
  actions: withInvoice ? [...actions, 'invoice'] : actions,
  referenceLabel: 'Transport PNR',
  currency: 'INR',
  contact: ticket.contact,
  noDocument: 'The ticket is not there yet. Please try again later.',
  tickets: [
    {
      reference: ticket.Transport_PNR,
      company: ticket.Operator_Name,
      picture: { icon: matDirectionsBus },
      title: `${ticket.From_City} – ${ticket.To_City}`,
      amount: ticket.amount,
      markup: 0,
      document: ticket.TicketCopy,
      subject: 'Bus Ticket',
      filename: ticket.Booking_RefNo,
    },
  ],
})

/**
 * Not quiet: when null comes back, the user has been told already.
 */
export const loadTickets: LoadTickets = async (shell, reference, processId) => {
  const ticket = await loadTicket(shell, reference, { processId })
  return ticket && busTickets(ticket, true)
}
