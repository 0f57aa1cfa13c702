import { parseJson } from '@/platform/storage'
import { toGiven, toList, toNumber, toText, type Given } from '@/shell/outside_values'
import type { CallOptions } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import type { FareDetail } from '../search/flight_records'
import type { TripType } from '../search_form/search_criteria'

/** Everything that the agency knows of a flight booking, for every screen that shows or changes one. */
export interface FlightTicketRecord {
  Booking_RefNo: string
  /** 2 for a special round trip, whose one flight holds both directions. */
  Booking_Type: number
  tripType: TripType
  /** 0 within the country. */
  Travel_Type: number
  Biller_Id: Given
  /** Everybody who was booked, infants included. */
  PaxCount: number
  /** Where news of the booking go. */
  PAX_Mobile: string
  PAX_EmailId: string
  CustomerDetail: { Customer_Mobile: string; Customer_Email: string }
  /** On whose account the booking was made. */
  RetailerDetail: { Retailer_Id: string; Sub_Retailer_Id: string }
  Gateway_Charges: number
  /** The parts of the booking that have tickets of their own; their PNRs may be the same. */
  AirPNRDetails: TicketPnr[]
}

interface TicketText {
  Airline_PNR?: string
  Ticket_Content?: string
}

/** Number of a ticket's status. */
export const ISSUED = '4'

export interface TicketPnr {
  Airline_PNR: string
  Airline_Code: string
  Airline_Name: string
  /** "4" issued, "6" neither cancelled nor changed any more. */
  Ticket_Status_Id: string
  Ticket_Status_Desc: string
  /** Why there is no ticket. */
  FailureRemark: string
  Gross_Amount: number
  Post_Markup: number
  /** Sums over the fares of everybody who travels. */
  GrossCommission: number
  PromoDiscount: number
  Flights: TicketFlight[]
  PAXTicketDetails: TicketPassenger[]
  /** The ticket as markup; empty when there is none. */
  Ticket_Content: string
}

export interface TicketFlight {
  Flight_Id: string
  Biller_Id?: string
  Supplier_Id?: string
  Airline_Code?: string
  /** "DELHI (DEL)" */
  Origin: string
  Destination: string
  /** "MM/DD/YYYY" */
  TravelDate: string
  Insta_Cancellation_Allowed?: boolean
  To_Cancellation_Allowed?: boolean
  Insta_Reschedule_Allowed?: boolean
  To_Reschedule_Allowed?: boolean
  Post_SSR_Allowed?: boolean
  WebCheckIn_Allowed?: boolean
  /** The airline's own page. */
  WebCheckIn_URL?: string
  /** The present fare first. */
  Fares: { ProductClass?: string; Filler?: string; FareDetails?: FareDetail[] }[]
  Segments: TicketSegment[]
}

export interface TicketSegment {
  Segment_Id: string | number
  Leg_Index: number
  Origin: string
  Destination: string
  /** "DELHI (DEL)", where the agency tells them. */
  Origin_City?: string
  Destination_City?: string
  Airline_Code: string
  Flight_Number: string
  /** "Live", "Confirmed", "Cancelled", "Tocancel", "ToReschedule" and others. */
  Status: string
  Return_Flight: boolean
  /** "MM/DD/YYYY HH:mm", at times with seconds. */
  Departure_DateTime: string
  Arrival_DateTime: string
}

export interface TicketPassenger {
  Pax_Id: string | number
  /** 0 adult, 1 child, 2 infant. */
  Pax_type: number
  Title: string
  First_Name: string
  Last_Name: string
  /** "0" male, "1" female. */
  Gender: string
  TicketStatus: string
  Fares: { FareDetails?: PassengerFare[] }[]
  SSRDetails: TicketService[]
  TicketDetails: { Flight_Id: string; Ticket_Number: string }[]
}

export interface TicketService {
  SSR_Type?: unknown
  Flight_ID?: unknown
  Segment_Id?: unknown
}

interface PassengerFare {
  Currency_Code?: string
  Total_Amount?: number | string
  Promo_Discount?: number | string
  Gross_Commission?: number | string
}

type FareAmount = Exclude<keyof PassengerFare, 'Currency_Code'>

/** The answer as it comes: texts that hold JSON. */
interface TicketAnswer {
  /** 0 for the booking; on a refusal the reason. */
  Filler1?: number | string
  Filler2?: string
  Filler3?: string
  Filler4?: string
}

/** `quiet`: nobody waits for it, and a failure is not told. */
type TicketOptions = Pick<CallOptions, 'processId' | 'headerFields' | 'bearer' | 'quiet'> & {
  /** 1 without the fares; absent where the screen does not decide it. */
  Fare_Option?: 0 | 1
  /** What is said of a refusal; the server's text, or else the answer's own. */
  refusal?: (text: string, reason: string) => string
}

const FAILED = 'Unable to load the ticket. Please try again.'

/** The booking with its tickets; nothing after a failure, which has been told. */
export const loadTicket = (shell: Shell, reference: string, options: TicketOptions) =>
  ask(shell, reference, { TicketOption: 0, AirlinePNR: '' }, options, readTicket)

/** The ticket copies of all passengers of a PNR, joined; nothing after a failure, which has been told. */
export const loadCopies = (shell: Shell, reference: string, AirlinePNR: string, options: TicketOptions) =>
  ask(shell, reference, { TicketOption: 1, AirlinePNR }, options, readCopies)

async function ask<T>(
  shell: Shell,
  Booking_RefNo: string,
  question: { TicketOption: 0 | 1; AirlinePNR: string },
  { Fare_Option, refusal = (text, reason) => text || reason, ...options }: TicketOptions,
  read: (answer: TicketAnswer) => T | null,
): Promise<T | null> {
  const post = () =>
    shell.server.post<TicketAnswer | null>(
      'FlightHistory/Ticket',
      { Booking_RefNo, FlightId: '', ...question, Fare_Option },
      { bearer: true, ...options },
    )
  const outcome = await (options.quiet ? post() : shell.hold(post))
  const found = outcome.kind === 'success' && outcome.data ? read(outcome.data) : null
  if (found || options.quiet) return found
  const reason = toText((outcome.data as TicketAnswer | null)?.Filler1)
  shell.tellAnswer(outcome, (outcome.kind !== 'success' && refusal(outcome.text, reason)) || FAILED)
  return null
}

type RawBooking = Partial<
  Omit<FlightTicketRecord, 'tripType' | 'PaxCount'> &
    Record<'Adult_Count' | 'Child_Count' | 'Infant_Count', number | string>
> & {
  BookingPaymentDetail?: { Gateway_Charges?: number | string }[]
}

function readTicket({ Filler1, Filler2, Filler3, Filler4 }: TicketAnswer): FlightTicketRecord | null {
  const booking = toNumber(Filler1) === 0 ? parseJson<RawBooking>(Filler2) : null
  const parts = toList(booking?.AirPNRDetails)
  if (!booking || !parts.length) return null
  const texts = toList(parseJson<TicketText[]>(Filler3))
  const { CustomerDetail, RetailerDetail } = booking
  return {
    Booking_RefNo: toText(booking.Booking_RefNo),
    Booking_Type: toNumber(booking.Booking_Type),
    tripType: toText(Filler4) as TripType,
    Travel_Type: toNumber(booking.Travel_Type),
    Biller_Id: toGiven(booking.Biller_Id),
    PaxCount: toNumber(booking.Adult_Count) + toNumber(booking.Child_Count) + toNumber(booking.Infant_Count),
    PAX_Mobile: toText(booking.PAX_Mobile),
    PAX_EmailId: toText(booking.PAX_EmailId),
    CustomerDetail: {
      Customer_Mobile: toText(CustomerDetail?.Customer_Mobile),
      Customer_Email: toText(CustomerDetail?.Customer_Email),
    },
    RetailerDetail: {
      Retailer_Id: toText(RetailerDetail?.Retailer_Id),
      Sub_Retailer_Id: toText(RetailerDetail?.Sub_Retailer_Id),
    },
    Gateway_Charges: toNumber(toList(booking.BookingPaymentDetail)[0]?.Gateway_Charges),
    AirPNRDetails: parts.map((part) => readPnr(part, ticketText(parts, part, texts))),
  }
}

function readCopies({ Filler1, Filler3 }: TicketAnswer): string | null {
  if (toNumber(Filler1) === 0) return null
  return toList(parseJson<TicketText[]>(Filler3))
    .map(({ Ticket_Content }) => toText(Ticket_Content))
    .join('')
}

function readPnr(pnr: Partial<TicketPnr>, Ticket_Content: string): TicketPnr {
  const PAXTicketDetails = toList(pnr.PAXTicketDetails).map(readPassenger)
  const sum = (amount: FareAmount) => PAXTicketDetails.reduce((all, one) => all + fareSum(one, amount), 0)
  return {
    Airline_PNR: toText(pnr.Airline_PNR),
    Airline_Code: toText(pnr.Airline_Code),
    Airline_Name: toText(pnr.Airline_Name),
    Ticket_Status_Id: toText(pnr.Ticket_Status_Id),
    Ticket_Status_Desc: toText(pnr.Ticket_Status_Desc),
    FailureRemark: toText(pnr.FailureRemark),
    Gross_Amount: toNumber(pnr.Gross_Amount),
    Post_Markup: toNumber(pnr.Post_Markup),
    GrossCommission: sum('Gross_Commission'),
    PromoDiscount: sum('Promo_Discount'),
    Flights: toList(pnr.Flights).map(readFlight),
    PAXTicketDetails,
    Ticket_Content,
  }
}

/** What has no status stands as it was booked: the agency knows what can still be done with it. */
const readStatus = (status: unknown) => toText(status) || 'Live'

const readFlight = (flight: TicketFlight): TicketFlight => ({
  ...flight,
  Origin: toText(flight.Origin),
  Destination: toText(flight.Destination),
  TravelDate: toText(flight.TravelDate),
  Fares: toList(flight.Fares),
  Segments: toList(flight.Segments).map((segment) => ({
    ...segment,
    Status: readStatus(segment.Status),
    Departure_DateTime: toText(segment.Departure_DateTime),
    Arrival_DateTime: toText(segment.Arrival_DateTime),
  })),
})

const readPassenger = (passenger: TicketPassenger): TicketPassenger => ({
  ...passenger,
  Pax_type: toNumber(passenger.Pax_type),
  TicketStatus: readStatus(passenger.TicketStatus),
  Fares: toList(passenger.Fares),
  SSRDetails: toList(passenger.SSRDetails),
  TicketDetails: toList(passenger.TicketDetails),
})

/** One amount of a passenger's fares: the first detail of each counts. */
export const fareSum = ({ Fares }: Pick<TicketPassenger, 'Fares'>, amount: FareAmount) =>
  Fares.reduce((sum, { FareDetails }) => sum + toNumber(toList(FareDetails)[0]?.[amount]), 0)

/**
 * Texts belong to PNRs. Parts that share one have theirs in their order, where there is one for each, or for each that is
 * still ticketed.
 */
function ticketText(parts: Partial<TicketPnr>[], part: Partial<TicketPnr>, texts: TicketText[]): string {
  const isOwn = ({ Airline_PNR }: TicketText) => Airline_PNR === part.Airline_PNR
  const own = texts.filter(isOwn)
  const sharing = parts.filter(isOwn)
  const ticketed = sharing.filter(({ Ticket_Status_Id }) => toText(Ticket_Status_Id) === ISSUED)
  const told = sharing.length > 1 && [sharing, ticketed].find(({ length }) => length === own.length)
  return toText((told ? own[told.indexOf(part)] : own.at(-1))?.Ticket_Content)
}
