import { captionOf, type Passenger } from '@/travellers/passenger'
import type { PaxType } from '@/travellers/ages'
import { cityOf, journeyParts } from '../flight_texts'
import type { Segment } from '../search/flight_records'
import type { TripType } from '../search_form/search_criteria'

/** The place of a segment's trip among those of the booking, and its own within that. */
interface SegmentPlace {
  Flight_Index: number
  Segment_Index: number
}
export type FlightSegment = Segment & SegmentPlace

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

export const CombineSegments = <S>(trips: readonly { Segments: readonly S[] }[]): (S & SegmentPlace)[] =>
  trips.flatMap(({ Segments }, Flight_Index) =>
    Segments.map((segment, Segment_Index) => ({ ...segment, Flight_Index, Segment_Index })),
  )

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
