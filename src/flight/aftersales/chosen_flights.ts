import { toText } from '@/shell/outside_values'
import { flies, isSeat } from '../ticket/ticket_facts'
import type { FlightTicketRecord, TicketFlight, TicketPassenger } from '../ticket/ticket_record'

/** Flights of a ticket and who flies them, as they stood when something was chosen for them. */
export interface ChosenFlights {
  Booking_RefNo: string
  departures: string[]
  /** `Pax_Id` of each. */
  travellers: (string | number)[]
  /** The services that the booking had. Orders of an earlier version of the client have only their number. */
  servicesBefore: string[]
}

/** Whose services a booking has, on which of its tickets, and whether each is a seat: more is not told of them. */
export const heldServices = ({ AirPNRDetails }: FlightTicketRecord): string[] =>
  AirPNRDetails.flatMap(({ Flights, PAXTicketDetails }) =>
    PAXTicketDetails.flatMap(({ SSRDetails }, place) =>
      SSRDetails.map((service) =>
        serviceText(Flights[0]?.Flight_Id, place + 1, isSeat(service) ? 'SEAT' : 'OTHER'),
      ),
    ),
  ).toSorted()

export const serviceText = (Flight_Id: string | undefined, Pax_Id: number, SeatIden: 'OTHER' | 'SEAT') =>
  [Flight_Id, Pax_Id, SeatIden].join(' ')

/** Number and time of every departure, by which flights are known again. Some suppliers pad the number with blanks. */
export const departuresOf = (
  flights: readonly { Segments: { Flight_Number: unknown; Departure_DateTime: string }[] }[],
): string[] =>
  flights.flatMap(({ Segments }) =>
    Segments.map(
      ({ Flight_Number, Departure_DateTime }) =>
        `${toText(Flight_Number).trim()} ${Departure_DateTime.slice(0, 16)}`,
    ),
  )

/** The same without what was cancelled or moved. */
export const flownDepartures = (flights: readonly Pick<TicketFlight, 'Segments'>[]) =>
  departuresOf(flights.map(({ Segments }) => ({ Segments: Segments.filter(({ Status }) => flies(Status)) })))

/** Whether all of these travellers fly on each of these departures. */
export const areFlown = <Id>(
  { AirPNRDetails }: FlightTicketRecord,
  { departures, travellers }: { departures: readonly string[]; travellers: readonly Id[] },
  idOf: (passenger: TicketPassenger) => Id,
) =>
  departures.every((departure) =>
    AirPNRDetails.some(({ Flights, PAXTicketDetails }) => {
      const flying = PAXTicketDetails.filter(({ TicketStatus }) => flies(TicketStatus)).map(idOf)
      return flownDepartures(Flights).includes(departure) && travellers.every((id) => flying.includes(id))
    }),
  )

/** Whether a ticket still has what was chosen. Its ids are numbers or texts. */
export const isAsChosen = (ticket: FlightTicketRecord, { departures, travellers }: ChosenFlights) =>
  areFlown(ticket, { departures, travellers: travellers.map(toText) }, ({ Pax_Id }) => toText(Pax_Id))
