import type { Airport } from '@/refdata/airports'
import type { CabinClass } from '@/refdata/cabins'

export type TripType = 'ONE_WAY' | 'ROUNDTRIP' | 'SPECIALROUNDTRIP' | 'MULTICITY'
export type TravelType = 'DOMESTIC' | 'INTERNATIONAL'

export type { CabinClass }

/** What a search needs to know of an airport: a row of the airport table, or what a stored record kept of it. */
export type City = Pick<Airport, 'Name' | 'Value' | 'Type'>

export interface SearchLeg {
  readonly from: City
  readonly to: City
  /** "DD/MM/YYYY" */
  readonly date: string
}

/**
 * A flight search as it was stated. Never changed: whoever wants another search makes another record. The
 * results address, the requests and the stored forms are each written from it and read back into it.
 */
export interface SearchCriteria {
  /** A round trip with the round-trip discount is "SPECIALROUNDTRIP". */
  readonly tripType: TripType
  /** One leg, or two to five for "MULTICITY". The way back of a round trip is no leg: it has `returnDate`. */
  readonly legs: readonly [SearchLeg, ...SearchLeg[]]
  /** "DD/MM/YYYY"; empty unless it is a round trip. */
  readonly returnDate: string
  readonly adults: number
  readonly children: number
  readonly infants: number
  readonly cabin: CabinClass
  readonly directOnly: boolean
  /** Asks the airlines themselves instead of the server's cache. */
  readonly noCache: boolean
  /** At most one of the four special fares. */
  readonly defence: boolean
  readonly student: boolean
  readonly senior: boolean
  readonly doctor: boolean
  /** All legs of a multi-city trip priced together as one itinerary. */
  readonly multiCityFare: boolean
}

export const isRoundTrip = ({ tripType }: Pick<SearchCriteria, 'tripType'>) =>
  tripType === 'ROUNDTRIP' || tripType === 'SPECIALROUNDTRIP'

/** Domestic when both airports are in the home country. */
export const GetTravelType = ({ from, to }: Pick<SearchLeg, 'from' | 'to'>): TravelType =>
  from.Type === 'H' && to.Type === 'H' ? 'DOMESTIC' : 'INTERNATIONAL'
