import { toNumber, toText } from '@/shell/outside_values'
import type { PaxType } from '@/travellers/ages'
import type { SSRFlightDetails } from '../../services/read_services'
import type { AirSeatMaps } from '../../services/seat_map'
import type { WebCheckInRequest } from '../check_in/check_in_request'
import {
  CombineSegments,
  type FlightSegment,
  type ServiceJourney,
  type ServiceTraveller,
} from '../../services/service_journey'
import type { ServiceChoice } from '../../services/ServiceChoice'
import { flies, isLive, isSeat } from '../../ticket/ticket_facts'
import type { FlightTicketRecord, TicketFlight, TicketPassenger, TicketPnr } from '../../ticket/ticket_record'

const paxTypes: PaxType[] = ['ADT', 'CHD', 'INF']

/**
 * Who flies where with a ticket, as services are chosen. Nobody needs any where a flight or a traveller was cancelled, and
 * for a check-in only those count who are checked in.
 */
export const ticketJourney = (
  { tripType }: FlightTicketRecord,
  pnr: TicketPnr,
  checkIn: WebCheckInRequest | null = null,
): ServiceJourney => ({
  tripType,
  segments: CombineSegments(pnr.Flights)
    .filter(({ Status }) => flies(Status))
    .map((segment) => ({
      ...(segment as unknown as FlightSegment),
      // Services name their segment by a number, tickets at times by a text.
      Segment_Id: toNumber(segment.Segment_Id),
      Origin_City: segment.Origin_City || segment.Origin,
      Destination_City: segment.Destination_City || segment.Destination,
    })),
  travellers: pnr.PAXTicketDetails.flatMap((passenger, place) => {
    const Pax_type = paxTypes[passenger.Pax_type] ?? 'ADT'
    const isFlying = flies(passenger.TicketStatus) && !isConfirmedInfant(passenger)
    const isMeant =
      !checkIn || checkIn.WebCheckInDetail.some(({ PassengerId }) => PassengerId === passenger.Pax_Id)
    return isFlying && isMeant ? travellerOf(passenger, Pax_type, place) : []
  }),
  anyLeg: true,
  holdsSeat: (Pax_Id, segment) => holdsSeat(pnr, Pax_Id, segment),
})

const isConfirmedInfant = ({ TicketStatus, Pax_type }: TicketPassenger) =>
  !isLive(TicketStatus) && paxTypes[Pax_type] === 'INF'

/** The agency knows them by their place on the ticket. */
const travellerOf = (passenger: TicketPassenger, Pax_type: PaxType, place: number): ServiceTraveller => ({
  Pax_Id: place + 1,
  Pax_type,
  name: passenger.TicketDetails[0]?.Ticket_Number ?? '',
  passenger,
})

/** Whether the ticket has a seat for the traveller already. */
export function holdsSeat({ PAXTicketDetails, Flights }: TicketPnr, Pax_Id: number, segment: FlightSegment) {
  const services = PAXTicketDetails[Pax_Id - 1]?.SSRDetails ?? []
  return services.some(
    (service) =>
      isSeat(service) &&
      toText(service.Flight_ID) === toText(Flights[segment.Flight_Index]?.Flight_Id) &&
      toNumber(service.Segment_Id) === toNumber(segment.Segment_Id),
  )
}

/** Whether a check-in is for this flight of the ticket, too. */
export const isToCheckIn = (
  { WebCheckInDetail }: WebCheckInRequest,
  { Flights }: TicketPnr,
  segment: FlightSegment,
) =>
  WebCheckInDetail.some(
    ({ Flight_Id, Segment_Ids: [Segment_Id] }) =>
      toText(Flight_Id) === toText(Flights[segment.Flight_Index]?.Flight_Id) &&
      toNumber(Segment_Id) === toNumber(segment.Segment_Id),
  )

/** What `FlightHistory/GetPostSSR` offers. */
export interface ServicesAnswer {
  SSRFlightDetails?: SSRFlightDetails
  AirSeatMaps?: AirSeatMaps
}

/** Both directions may carry one PNR, and come in one answer: only what is for the ticket's own flights counts. */
export function ownOffer(
  { SSRFlightDetails, AirSeatMaps }: ServicesAnswer,
  flights: readonly TicketFlight[],
) {
  const own = <T>(entries: readonly T[] | null | undefined, idOf: (entry: T) => unknown): T[] => {
    const all = Array.from(entries ?? [])
    if (all.length <= flights.length) return all
    return flights.flatMap(({ Flight_Id }) =>
      all.filter((entry) => toText(idOf(entry)) === toText(Flight_Id)),
    )
  }
  const rowId = (row: object | null | undefined) =>
    (row as { Flight_ID?: unknown } | null | undefined)?.Flight_ID
  return {
    SSRFlightDetails: own(SSRFlightDetails, (flight) => rowId(flight?.SSRDetails?.find(Boolean))),
    AirSeatMaps: own(AirSeatMaps, (map) => (map as { Flight_Id?: unknown } | null)?.Flight_Id),
  }
}

export interface OrderedService {
  Pax_Id: number
  SSR_Key: string
  Total_Amount: number
  SeatIden: 'OTHER' | 'SEAT'
}

/** `BookingSSRDetails`: every chosen service of every flight, then every seat. */
export const PushSSRDetails = ({ SelectedSSR, seats }: ServiceChoice): OrderedService[] => [
  ...SelectedSSR.toSorted(
    (one, other) =>
      one.Flight_Index - other.Flight_Index ||
      one.Segment_Id - other.Segment_Id ||
      one.Pax_Id - other.Pax_Id ||
      one.SSR_Type - other.SSR_Type,
  ).map(({ Pax_Id, SSR_Key, Total_Amount }) => ({
    Pax_Id,
    SSR_Key,
    Total_Amount,
    SeatIden: 'OTHER' as const,
  })),
  ...seats.SelectedSeats.map(({ PassengerID, SSR_Key, SeatAmount }) => ({
    Pax_Id: PassengerID,
    SSR_Key,
    Total_Amount: SeatAmount,
    SeatIden: 'SEAT' as const,
  })),
]
