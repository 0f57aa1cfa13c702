import type { LinkOrigin } from '../../link_origin'
import type { CardFare } from '../../search/flight_records'
import type { ReadFlight } from '../../search/read_flight'
import type { SearchCriteria } from '../../search_form/search_criteria'

/** The flights that a link leads to, as if they had been found by a search. */
export interface LinkedFlights {
  criteria: SearchCriteria
  /** One for each trip; none where the link knows none. */
  flights: ({ flight: ReadFlight; fare: CardFare } | null)[]
  Search_Key: string
  origin: LinkOrigin
}
