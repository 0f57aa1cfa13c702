import type { LinkOrigin } from '../../link_origin'
import type { CardFare, Flight } from '../../search/flight_records'
import { readFlight, type ReadFlight } from '../../search/read_flight'
import type { SearchCriteria } from '../../search_form/search_criteria'

interface LinkedFlight {
  flight: ReadFlight
  fare: CardFare
}

/** The flights that a link leads to, as if they had been found by a search. */
export interface LinkedFlights {
  criteria: SearchCriteria
  /** One for each trip; none where the link knows none. */
  flights: (LinkedFlight | null)[]
  Search_Key: string
  origin: LinkOrigin
}

/** A flight with each of its fares. One without a price is no offer: nobody would pay for the flight. */
export function offersOf(sent: Flight | null): LinkedFlight[] {
  const flight = readFlight(sent)
  const fares = flight?.Fares.filter(({ FareDetails }) => FareDetails[0]!.Total_Amount > 0) ?? []
  return fares.map((fare) => ({ flight: flight!, fare }))
}
