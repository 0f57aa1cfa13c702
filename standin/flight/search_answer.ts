/*
 * Builds the flights that one search thread answers with, from the timetable and from draws seeded
 * by the question. The request becomes a fare question and a list of journeys for each way; the
 * ways are then kept apart or joined into whole trips. A trip yields no offer, one, or several,
 * with its legs written out as segments. Times stay minutes since 1970 in UTC until they are
 * written as local text at the very end.
 */
import type { AirSearchResponse, Flight, Segment } from '@/flight/search/flight_records'
import { agencyDay } from '../agency_time'
import { faresOf, type FareQuestion } from './fares'
import { pick, seeded } from '../seeded'
import { timetable, type Itinerary, type Leg } from './timetable'

const DAY = 24 * 60

/** What the stand-in reads of a search request. */
export interface SearchRequest {
  ThreadIndex: number
  InventoryType: number
  Adult_Count: number
  Child_Count: number
  Infant_Count: number
  Class_Of_Travel: string
  Booking_Type: string
  Host_Search?: boolean
  StudentFare_Search?: boolean
  SrCitizen_Search?: boolean
  Filtered_Airline?: { Airline_Code: string }[]
  TripInfo: { Origin: string; Destination: string; TravelDate: string }[]
  /** Tests need few flights a day. */
  mostFlights?: number
}

/** One thread's answer: the same for the same question, whenever it is asked on the same day. */
export function searchAnswer(request: SearchRequest, processId: string, now: Date): AirSearchResponse {
  const minute = Math.floor(now.getTime() / 60_000)
  // Passenger kinds are positions in the list of counts: one adult, no child and one infant give
  // [0, 2].
  const question: FareQuestion = {
    inventory: request.InventoryType,
    cabin: request.Class_Of_Travel,
    passengers: [request.Adult_Count, request.Child_Count, request.Infant_Count].flatMap((count, kind) =>
      count > 0 ? [kind] : [],
    ),
    student: request.StudentFare_Search ?? false,
    senior: request.SrCitizen_Search ?? false,
    today: agencyDay(now),
  }
  // Blank codes are dropped, and an empty list lets every airline through.
  const airlines = (request.Filtered_Airline ?? []).map(({ Airline_Code }) => Airline_Code).filter(Boolean)
  // Only the first leg is looked at: it must leave more than two hours from now and, if airlines
  // were chosen, belong to one of them.
  const ways = request.TripInfo.map(({ Origin, Destination, TravelDate }) =>
    timetable(Origin, Destination, dayOf(TravelDate)).filter(
      ([first]) =>
        first!.departure > minute + 120 && (!airlines.length || airlines.includes(first!.carrier.code)),
    ),
  )
  const journeys = request.Booking_Type === 'ROUNDTRIP' ? ways.map(single) : [combined(ways)]
  // With Infinity the step in few becomes 1, so nothing is dropped.
  const { mostFlights = Infinity } = request
  return {
    Search_Key: `S${request.ThreadIndex}${Math.floor(seeded(JSON.stringify(request.TripInfo)) * 1e9)}`,
    Response_Header: { Process_Id: processId, Status_Id: '11', Error_Desc: '', Request_Id: '' },
    TripDetails: journeys.map((found, direction) => ({
      Flights: few(found, mostFlights).flatMap((journey) => offers(journey, direction, request, question)),
    })),
  }
}

const dayOf = (date: string) => {
  // Gives whole days since 1970: "02/15/2027" becomes 20864. Months count from 0 in Date.UTC,
  // hence the subtraction.
  const [month, day, year] = date.split('/').map(Number)
  return Date.UTC(year!, month! - 1, day) / 60_000 / DAY
}

const single = (journeys: Itinerary[]) => journeys.map((journey) => [journey])

/** Whole trips with one airline: the way out and the way back, or all legs of a multi-city trip. */
function combined([first = [], ...others]: Itinerary[][]): Itinerary[][] {
  if (!others.length) return single(first)
  return others.reduce<Itinerary[][]>(
    (trips, next, index) =>
      trips
        .flatMap((trip) => {
          const earlier = trip.at(-1)!
          // Carriers are compared as objects, not by code, so the timetable has to use one object
          // per airline. The next journey must leave more than two hours after the last arrival.
          const fitting = next.filter(
            (journey) =>
              journey[0]!.carrier === earlier[0]!.carrier &&
              journey[0]!.departure > earlier.at(-1)!.arrival + 120,
          )
          // The first join tries up to 8 journeys per trip, later ones just 1, and each join is
          // cut at 240 trips, so that long trips do not multiply. With 20 fitting journeys and 8
          // wanted, few takes every third and keeps 7.
          return few(fitting, index ? 1 : 8).map((journey) => [...trip, journey])
        })
        .slice(0, 240),
    single(few(first, 60)),
  )
}

/** Some of a list, spread over the whole of it. */
const few = <T>(list: T[], count: number) =>
  list.filter((_, index) => index % Math.max(1, Math.ceil(list.length / count)) === 0)

function offers(
  trip: Itinerary[],
  direction: number,
  request: SearchRequest,
  question: FareQuestion,
): Flight[] {
  // More legs than journeys means a connection somewhere. Only such trips are put to the thread's
  // draw below; nonstop ones skip it.
  const legs = trip.flat()
  const [first, last] = [legs[0]!, legs.at(-1)!]
  // Counted from day 0 the name tells dates apart and goes into Flight_Id; counted from today it
  // serves as the seed.
  const namesSince = (day: number) =>
    legs
      .map(({ carrier, number, departure }) => `${carrier.code}${number}.${departure - day * DAY}`)
      .join('-')
  const name = namesSince(0)
  // What is offered depends on how many days ahead it is, so that a day brings the same luck as any other.
  const seed = namesSince(question.today)
  // Each thread knows most flights, and no two threads know the same ones.
  if (legs.length > trip.length && seeded(`${seed}${question.inventory}`) > 0.7) return []
  const Fares = faresOf(trip, seed, question)
  if (!Fares.length) return []
  // Shared by all parts of the offer. A joined trip names the end of its first journey as
  // Destination: MAA to DXB and back says DXB.
  const flight = {
    Flight_Numbers: legs.map(({ number }) => number).join('-'),
    Airline_Code: first.carrier.code,
    Origin: first.from.code,
    Destination: (trip.length > 1 ? trip[0]!.at(-1)! : last).to.code,
    TravelDate: clock(first.departure + first.from.zone).slice(0, 10),
    InventoryType: question.inventory,
    Swap_Allowed: question.inventory !== 0,
    Cached: !request.Host_Search && seeded(`cached ${seed}`) < 0.3,
    API_Id: first.carrier.api,
    Biller_Id: '13',
    Supplier_Id: String(40 + question.inventory),
    Filler: `R${question.inventory}`,
    Filler1: '',
    Segments: trip.flatMap((journey, way) => segments(journey, request, way || direction)),
  }
  // Some suppliers sell each of their fares as an offer of its own.
  const apart = Fares.length > 1 && seeded(`apart ${seed}`) < 0.2
  const parts = apart ? Fares.map((fare) => [fare]) : [Fares]
  return parts.map((fares, part) => ({
    Flight_Id: `${request.ThreadIndex}.${direction}.${name}.${part}`,
    Flight_Key: `K${Math.floor(seeded(`${name}${question.inventory}${part}`) * 1e9).toString(36)}`,
    ...flight,
    Fares: fares,
  }))
}

/**
 * The way is the journey's place in a joined trip, or the direction where ways are listed apart,
 * so a way back has 1 in both cases. Segment_Id starts at 0 again for each journey.
 */
const segments = (journey: Itinerary, request: SearchRequest, way: number) =>
  journey.map((leg, index): Segment => ({
    Segment_Id: index,
    Leg_Index: way,
    Return_Flight: way === 1 && request.Booking_Type !== 'MULTICITY',
    Flight_Number: leg.number,
    Airline_Code: leg.carrier.code,
    Airline_Name: leg.carrier.name,
    OperatedBy: leg.carrier.name,
    Origin: leg.from.code,
    Origin_City: `${leg.from.city} (${leg.from.code})`,
    Origin_Terminal: terminal(leg, 'from'),
    Destination: leg.to.code,
    Destination_City: `${leg.to.city} (${leg.to.code})`,
    Destination_Terminal: terminal(leg, 'to'),
    Departure_DateTime: clock(leg.departure + leg.from.zone),
    Arrival_DateTime: clock(leg.arrival + leg.to.zone),
    Duration: hours(leg.arrival - leg.departure),
    Aircraft_Type: leg.aircraft,
    Stop_Over: leg.stopOver ? [leg.stopOver] : null,
  }))

/**
 * The choice hangs on airport, airline and the size of the other end, so an airline's flights to
 * equally large places share a terminal.
 */
const terminal = (leg: Leg, end: 'from' | 'to') =>
  leg[end].terminals.length
    ? pick(
        leg[end].terminals,
        `${leg[end].code}${leg.carrier.code}${leg[end === 'from' ? 'to' : 'from'].size}`,
      )
    : ''

const two = (number: number) => String(number).padStart(2, '0')
/**
 * Hours do not wrap at a day: 1500 minutes give "25:00".
 */
const hours = (minutes: number) => `${two(Math.floor(minutes / 60))}:${two(minutes % 60)}`

/** "MM/DD/YYYY HH:mm" of minutes since 1970 by the airport's own clock. */
function clock(minutes: number): string {
  // Callers have already added the airport's zone, so the UTC getters read local time: 20:00 UTC
  // plus 330 minutes gives 01:30 on the next day.
  const at = new Date(minutes * 60_000)
  const date = `${two(at.getUTCMonth() + 1)}/${two(at.getUTCDate())}/${at.getUTCFullYear()}`
  return `${date} ${two(at.getUTCHours())}:${two(at.getUTCMinutes())}`
}
