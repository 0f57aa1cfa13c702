import { FormatDate, SCREEN_DATE, SERVER_DATE } from '@/shell/dates'
import { hundredths } from '@/shell/money'
import { cityOf } from '../flight_texts'
import { flies, isLive, isUnderWay } from '../ticket/ticket_facts'
import {
  fareSum,
  type FlightTicketRecord,
  type TicketPassenger,
  type TicketPnr,
  type TicketSegment,
} from '../ticket/ticket_record'
import type { ReschedulePassenger } from './reschedule/reschedule_record'

/** What of a ticket can be ticked, whatever is to be done with it. */

/** A flight, or one direction of a special round trip, whose one flight holds both. */
export interface TicketPart {
  Flight_Id: string
  segments: TicketSegment[]
  /** "DD/MM/YYYY" */
  TravelDate: string
  isSelectable: boolean
  Selected: boolean
}

/** "Delhi – Mumbai" */
export function routeOfPart({ segments }: TicketPart) {
  const [first, last] = [segments[0]!, segments.at(-1)!]
  return [first.Origin_City || first.Origin, last.Destination_City || last.Destination]
    .map(cityOf)
    .join(' – ')
}

const SPECIAL_ROUND_TRIP = 2
export const isSpecialRoundTrip = ({ Booking_Type }: FlightTicketRecord) =>
  Booking_Type === SPECIAL_ROUND_TRIP

export function partsOf(record: FlightTicketRecord, { Flights }: TicketPnr): TicketPart[] {
  const parts = Flights.flatMap(({ Flight_Id, TravelDate, Segments }) => {
    const ways = isSpecialRoundTrip(record)
      ? [false, true].map((back) => Segments.filter(({ Return_Flight }) => Boolean(Return_Flight) === back))
      : [Segments]
    return ways
      .filter((segments) => segments.length > 0)
      .map((segments) => ({
        Flight_Id,
        segments,
        TravelDate: FormatDate(
          segments[0]!.Departure_DateTime.split(' ')[0] || TravelDate,
          SERVER_DATE,
          SCREEN_DATE,
        ),
        isSelectable: isLive(segments[0]!.Status),
        Selected: false,
      }))
  })
  return chosenIfAlone(parts)
}

export const passengerName = ({ Title, First_Name, Last_Name }: TicketPassenger) =>
  [Title, First_Name, Last_Name].filter(Boolean).join(' ')

/** Who travels with the ticket, as later requests want them. Customers see what they paid, agents the fare. */
export function passengersOf(
  record: FlightTicketRecord,
  pnr: TicketPnr,
  agent: boolean,
  /** Who can be ticked, by how they stand. */
  isMeant = isLive,
) {
  const passengers = pnr.PAXTicketDetails.map((passenger) => {
    const commission = agent ? 0 : fareSum(passenger, 'Gross_Commission')
    return {
      RefNo: record.Booking_RefNo,
      PassengerID: passenger.Pax_Id,
      PaxType: (['Adult', 'Child', 'Infant'] as const)[passenger.Pax_type] ?? 'Adult',
      Gender: passenger.Gender,
      PassengerName: passengerName(passenger),
      Status: passenger.TicketStatus,
      Amount: hundredths(fareSum(passenger, 'Total_Amount') - commission),
      TicketNumber: passenger.TicketDetails.at(-1)?.Ticket_Number ?? '',
      SSRDetails: passenger.SSRDetails,
      isSelectable: isMeant(passenger.TicketStatus),
      Selected: false,
    }
  })
  return chosenIfAlone(passengers)
}

export type TicketTraveller = ReschedulePassenger & Pick<TicketPart, 'isSelectable'>

/** Why there is nothing to tick: no flight, or nobody who flies; nothing when there is. */
export function nothingLeft(...choices: (readonly (TicketPart | TicketTraveller)[])[]) {
  if (choices.every((entries) => entries.some(({ isSelectable }) => isSelectable))) return undefined
  const statuses = choices
    .flat()
    .flatMap((entry) => ('segments' in entry ? entry.segments.map(({ Status }) => Status) : entry.Status))
  return statuses.some(isUnderWay)
    ? 'Nothing of this ticket can be changed or cancelled any more. What you have asked for is with our staff, who will call or email you.'
    : 'Nothing of this ticket can be changed or cancelled any more.'
}

/** Nobody has to tick the only choice. */
const chosenIfAlone = <T extends Pick<TicketPart, 'isSelectable'>>(entries: T[]): T[] =>
  entries.length === 1 ? [{ ...entries[0]!, Selected: entries[0]!.isSelectable }] : entries

/** Each ticked traveller on each segment of the ticked parts, flight by flight. */
export function selectedEntries<P extends TicketPart>(
  parts: readonly P[],
  passengers: readonly TicketTraveller[],
) {
  const chosen = parts.filter(({ Selected }) => Selected)
  return [...new Set(chosen.map(({ Flight_Id }) => Flight_Id))].flatMap((FlightId) =>
    passengers
      .filter(({ Selected }) => Selected)
      .flatMap(({ PassengerID }) =>
        chosen
          .filter(({ Flight_Id }) => Flight_Id === FlightId)
          .flatMap((part) =>
            part.segments.map(({ Segment_Id }) => ({
              part,
              entry: { PassengerId: PassengerID, FlightId, SegmentId: Segment_Id },
            })),
          ),
      ),
  )
}

/** No infant is left without an adult. Who does not travel any more counts for neither. */
export function leavesInfantAlone(passengers: readonly TicketTraveller[]): boolean {
  const staying = passengers.filter(({ Status, Selected }) => flies(Status) && !Selected)
  const count = (type: string) => staying.filter(({ PaxType }) => PaxType === type).length
  return count('Infant') > count('Adult')
}
