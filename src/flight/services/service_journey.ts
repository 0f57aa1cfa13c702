import { captionOf, type Passenger } from '@/travellers/passenger'
import type { PaxType } from '@/travellers/ages'
import { cityOf, journeyParts } from '../flight_texts'
import type { Flight, Segment } from '../search/flight_records'
import type { TripType } from '../search_form/search_criteria'

/** A segment with the place of its trip among those of the booking. */
export type FlightSegment = Segment & { Flight_Index: number }

/** A form of the booking screen, or a passenger of a ticket. */
export interface ServiceTraveller {
  readonly Pax_Id: number
  readonly Pax_type: PaxType
  /** "Adult 1" */
  readonly name: string
  readonly passenger: Readonly<Pick<Passenger, 'Title' | 'First_Name' | 'Last_Name'>>
}

/** Who flies where: what services and seats are chosen for. */
export interface ServiceJourney {
  tripType: TripType
  /** Of all trips, in flying order. */
  segments: readonly FlightSegment[]
  travellers: readonly ServiceTraveller[]
  /** Services of a ticket are listed by flight alone. */
  anyLeg?: boolean
  /** Whether the ticket has a seat for the traveller already. */
  holdsSeat?: (Pax_Id: number, segment: FlightSegment) => boolean
}

export const CombineSegments = (trips: readonly Pick<Flight, 'Segments'>[]): FlightSegment[] =>
  trips.flatMap(({ Segments }, Flight_Index) => Segments.map((segment) => ({ ...segment, Flight_Index })))

/** "DELHI - DUBAI": the segment, or the whole way out or back that it belongs to. */
export function wayText(segment: Segment, segments: readonly Segment[], whole: boolean): string {
  const part = (whole && journeyParts(segments).find((some) => some.includes(segment))) || [segment]
  return `${cityOf(part[0]!.Origin_City)} - ${cityOf(part.at(-1)!.Destination_City)}`
}

/** "Ms.ASHA" as long as there is no room for more; before a name is typed "Adult 1". */
export function shortName(traveller: ServiceTraveller) {
  const { Title, First_Name } = traveller.passenger
  return First_Name.trim() ? [Title, First_Name.trim()].filter(Boolean).join('.') : captionOf(traveller)
}
