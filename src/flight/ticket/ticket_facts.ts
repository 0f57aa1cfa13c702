import { isWebAddress } from '@/platform/web_address'
import { hundredths } from '@/shell/money'
import { toNumber } from '@/shell/outside_values'
import { cityOf } from '../flight_texts'
import { ISSUED, type FlightTicketRecord, type TicketPnr, type TicketService } from './ticket_record'

/** What screens say of a ticket, and what can be done with it. */

/** Neither cancelled nor changed any more. */
const CLOSED = '6'

export const isIssued = ({ Ticket_Status_Id }: TicketPnr) => Ticket_Status_Id === ISSUED

/** What the airline and the agency allow: the first flight speaks for its ticket, and without one nothing is allowed. */
export function permissionsOf({ Flights, Ticket_Status_Id }: TicketPnr) {
  const flight = Flights[0]
  const isOpen = Ticket_Status_Id !== CLOSED
  return {
    InstaCancellationAllowed: isOpen && isTrue(flight?.Insta_Cancellation_Allowed),
    ToCancellationAllowed: isOpen && isTrue(flight?.To_Cancellation_Allowed),
    InstaRescheduleAllowed: isOpen && isTrue(flight?.Insta_Reschedule_Allowed),
    ToRescheduleAllowed: isOpen && isTrue(flight?.To_Reschedule_Allowed),
    PostSSRAllowed: isTrue(flight?.Post_SSR_Allowed),
    WebCheckInAllowed: isTrue(flight?.WebCheckIn_Allowed),
    WebCheckInURL: flight?.WebCheckIn_URL ?? '',
  }
}

/** How a flight or a traveller stands that can be changed. */
export const isLive = (status: string): boolean => status === 'Live'
/** The same for whoever still flies, changed or not. */
export const flies = (status: string): boolean => isLive(status) || status === 'Confirmed'

const UNDER_WAY: Record<string, string> = {
  Tocancel: 'Cancellation requested',
  ToReschedule: 'Change requested',
}

/** It has been asked for, and is with the agency's staff. */
export const isUnderWay = (status: string) => status in UNDER_WAY

/** How a flight or a traveller of a ticket stands, where that is to be said. */
export const statusText = (status: string) => (flies(status) ? '' : (UNDER_WAY[status] ?? status))

/** Number of the kind of services that are seats. */
const SEAT_TYPE = 3
export const isSeat = ({ SSR_Type }: TicketService) => toNumber(SSR_Type) === SEAT_TYPE

/** What can be done with a ticket. Either permission will do: what cannot be at once is the staff's work. */
export function actionsOf(pnr: TicketPnr) {
  const allowed = permissionsOf(pnr)
  return {
    cancel: allowed.InstaCancellationAllowed || allowed.ToCancellationAllowed,
    reschedule: isIssued(pnr) && (allowed.InstaRescheduleAllowed || allowed.ToRescheduleAllowed),
    services: allowed.PostSSRAllowed,
    checkIn: allowed.WebCheckInAllowed || isWebAddress(allowed.WebCheckInURL),
  }
}

/** Some suppliers send "true". */
const isTrue = (value: unknown) => String(value) === 'true'

/** Where a ticket leads: the way back of a round trip is no destination. */
export function routeOf({ Flights }: TicketPnr) {
  const out = Flights.filter(({ Segments }) => !Segments[0]?.Return_Flight)
  return { from: Flights[0]?.Origin ?? '', to: (out.at(-1) ?? Flights.at(-1))?.Destination ?? '' }
}

/** "DEL" of "DELHI (DEL)". */
export const codeOf = (place: string) => /\((\w+)\)/.exec(place)?.[1] ?? place

export function routeText(pnr: TicketPnr) {
  const { from, to } = routeOf(pnr)
  return [from, to].map(cityOf).join(' – ')
}

/** What a ticket cost, with the gateway's charge for the whole booking. */
export const ticketPrice = (
  { Gross_Amount, Post_Markup }: TicketPnr,
  { Gateway_Charges }: FlightTicketRecord,
) => hundredths(Gross_Amount + Post_Markup + Gateway_Charges)

/** The same without what was given back to the buyer. */
export const reducedPrice = (pnr: TicketPnr, record: FlightTicketRecord) =>
  hundredths(ticketPrice(pnr, record) - pnr.GrossCommission - pnr.PromoDiscount)

/** Code of the currency that a booking was paid in. */
export const currencyOf = ({ AirPNRDetails }: FlightTicketRecord) =>
  AirPNRDetails[0]?.PAXTicketDetails[0]?.Fares[0]?.FareDetails?.[0]?.Currency_Code
