import type { AirSearchResponse, Flight } from '@/flight/search/flight_records'
import type { World } from '../world'
import type { SearchRequest } from './search_answer'

/** The flights that were offered, as long as the agency runs: what is booked is found by the keys of its offer. */

/** More than some busy searches bring; then the oldest go. */
const KEPT = 20_000

/** 0 adult, 1 child, 2 infant: an offer names the price of each kind that travels. */
export const kindsOf = ({ Adult_Count, Child_Count, Infant_Count }: Partial<SearchRequest> = {}) =>
  [Adult_Count ?? 1, Child_Count ?? 0, Infant_Count ?? 0].flatMap((count, kind) => (count > 0 ? [kind] : []))

const keyOf = (flightKey: string, kinds: number[]) => `${flightKey} ${kinds.join('')}`

export function rememberOffers(
  { offers }: World,
  request: SearchRequest,
  answer: Pick<AirSearchResponse, 'TripDetails'>,
) {
  const kinds = kindsOf(request)
  for (const flight of answer.TripDetails.flatMap(({ Flights }) => Flights))
    offers.set(keyOf(flight.Flight_Key, kinds), flight)
  for (const key of offers.keys()) {
    if (offers.size <= KEPT) break
    offers.delete(key)
  }
}

/** A flight by its key alone, whoever travels. */
export const findFlight = ({ offers }: World, flightKey: string): Flight | undefined =>
  [[0], [0, 1], [0, 2], [0, 1, 2]]
    .map((kinds) => offers.get(keyOf(flightKey, kinds)))
    .find((flight) => flight !== undefined)

/** All offers of the same flight, as the results show them on one card. */
export const sameFlights = ({ offers }: World, flight: Flight, kinds: number[]): Flight[] =>
  [...offers].flatMap(([key, one]) =>
    key.endsWith(keyOf('', kinds)) && departuresOf(one) === departuresOf(flight) ? one : [],
  )

const departuresOf = ({ Flight_Numbers, Airline_Code, Segments }: Flight) =>
  [Airline_Code, Flight_Numbers, ...Segments.map(({ Departure_DateTime }) => Departure_DateTime)].join()

/** The flight of each chosen trip; nothing for one that is not on offer any more. */
export const findOffers = (
  { offers }: World,
  trips: { Flight_Key: string; Fare_Id: string }[],
  kinds: number[],
): (Flight | undefined)[] =>
  trips.map(({ Flight_Key, Fare_Id }) => {
    const flight = offers.get(keyOf(Flight_Key, kinds))
    return flight?.Fares.some((fare) => fare.Fare_Id === Fare_Id) ? flight : undefined
  })
