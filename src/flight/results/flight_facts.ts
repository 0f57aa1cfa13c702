import { cityOf, dateOf, timeOf } from '../flight_texts'
import type { FlightCard, Segment } from '../search/flight_records'
import type { TripType } from '../search_form/search_criteria'

/** The two lists of a round trip; every other search has the onward list alone. */
export type ListName = 'onward' | 'return'

/** The choices that consist of entries to tick. */
export const facetNames = [
  'FilterAirlineTypes',
  'FilterAirlineStops',
  'FilterDepartTerminals',
  'FilterArrivalTerminals',
  'FilterLayerCity',
  'FilterArrivalCity',
  'FilterDepartCity',
  'selection_Oneway',
] as const
export type FacetName = (typeof facetNames)[number]
export type PerFacet<T> = Record<FacetName, T>

export const perFacet = <T>(value: (facet: FacetName) => T) =>
  Object.fromEntries(facetNames.map((facet) => [facet, value(facet)])) as PerFacet<T>

/** Start and end hour of the departure times to tick. The night ends after every time of the day. */
export const timeWindows = ['00 - 06', '06 - 12', '12 - 18', '18 - 25'] as const

/** What the filters ask of a flight, read from it once. */
export interface FlightFacts {
  /** One label per direction that the card holds. */
  readonly stops: readonly string[]
  /** The entries that the flight brings to the filter sheet. */
  readonly entries: Readonly<PerFacet<readonly string[]>>
  /** What must be ticked for the flight to pass, one of them for each facet; "" fits every tick. */
  readonly keys: Readonly<PerFacet<readonly string[]>>
  readonly sameDay: boolean
}

/** A flight of the run with its facts. */
export interface ListedFlight {
  readonly card: FlightCard
  readonly facts: FlightFacts
}

export function factsOf(card: FlightCard, tripType: TripType, list: ListName): FlightFacts {
  const directions = directionsOf(card.Segments, tripType)
  const special = directions.length > 1
  const first = card.Segments[0]!
  const last = card.Segments.at(-1)!
  const stops = directions.map(special || list === 'return' ? stopsByCount : stopLabel)
  const entries: PerFacet<string[]> = {
    FilterAirlineTypes: [card.Airline_Code],
    FilterAirlineStops: stops,
    FilterDepartTerminals: [first.Origin_Terminal || ''],
    FilterArrivalTerminals: [last.Destination_Terminal || ''],
    FilterLayerCity: directions.flatMap((segments) => changesOf(segments).slice(0, 2)),
    FilterArrivalCity: [airportLabel(last.Destination_City, last.Destination).toUpperCase()],
    FilterDepartCity: [airportLabel(first.Origin_City, first.Origin).toUpperCase()],
    selection_Oneway: list === 'return' ? [''] : departureWindows(directions),
  }
  const keys = { ...entries }
  for (const facet of facetNames) keys[facet] = entries[facet].map((entry) => tickKey(facet, entry, list))
  if (directions.some(({ length }) => length > 3)) keys.FilterLayerCity = []
  if (special) keys.FilterAirlineStops = stops[0] === stops[1] ? [stops[0]!] : []
  else if (list === 'onward' && /Stops?$/.test(stops[0]!) && card.Segments.length > 1)
    keys.FilterAirlineStops = [stops[0]!, stopsByCount(card.Segments)]
  const sameDay = dateOf(first.Departure_DateTime) === dateOf(last.Arrival_DateTime)
  return { stops, entries, keys, sameDay }
}

/** What a ticked entry is compared by: airports by their code, in the return list by their city. */
export function tickKey(facet: FacetName, entry: string, list: ListName): string {
  if (!facet.endsWith('City')) return entry
  const [city = '', code = ''] = entry.toUpperCase().split(/[()]/)
  return list === 'onward' ? code : city
}

/** A special round trip's card holds both directions. */
const directionsOf = (segments: Segment[], tripType: TripType): Segment[][] =>
  tripType === 'SPECIALROUNDTRIP'
    ? [false, true].map((way) => segments.filter(({ Return_Flight }) => Return_Flight === way))
    : [segments]

const airportLabel = (city: string, code: string) => `${cityOf(city)}(${code})`

const changesOf = (segments: Segment[]) =>
  segments
    .slice(0, -1)
    .map(({ Destination_City, Destination }) => airportLabel(Destination_City, Destination))

/** A stop is a landing of the same flight, a change the way to another one. */
function stopLabel(segments: Segment[]): string {
  const stops = segments.findLast(({ Stop_Over }) => Stop_Over?.length)?.Stop_Over?.length
  if (!stops) return stopsByCount(segments)
  return stops > 1 ? '1+ Stops' : '1 Stop'
}

function stopsByCount(segments: Segment[]): string {
  if (segments.length > 2) return '1+ Changes'
  if (segments.length === 2) return '1 Change'
  return segments[0]?.Stop_Over?.length ? '1 Stop' : 'Non-Stop'
}

/** The windows in which every direction of the card departs. */
const departureWindows = (directions: Segment[][]) =>
  timeWindows.filter((window) => {
    const [from, to] = window.split(' - ').map((hour) => `${hour}:00`) as [string, string]
    return directions.every(([first]) => {
      const time = first ? timeOf(first.Departure_DateTime) : ''
      return time >= from && time <= to
    })
  })

const fareTypes = ['RetailFare', 'CouponFare', 'CorporateFare', 'SMEFare', 'RTSPLFare']

/** The labels that a flight takes along when it is booked. */
export function tripLabels(card: FlightCard, tripType: TripType, list: ListName) {
  const { stops } = factsOf(card, tripType, list)
  const refundable = card.SelectedFare.Refundable ? 'Refundable' : 'Non Refundable'
  const fareType = fareTypes[card.SelectedFare.FareType]
  return {
    ...(tripType === 'SPECIALROUNDTRIP'
      ? { OSegments_Stops: stops[0], RSegments_Stops: stops[1] }
      : { Segments_Stops: stops[0] }),
    ...(list === 'onward'
      ? { Flight_Refundable: refundable, FlightOnward_FareType: fareType }
      : { Refundable_Return: refundable, FlightReturn_FareType: fareType }),
  }
}
