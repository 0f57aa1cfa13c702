import type { TripType } from '../search_form/search_criteria'

/** Where a special service is used. */
export interface ServiceSegment {
  /** Some suppliers write it as a text. */
  Segment_Id: number
  Flight_Index: number
  /** 0 onward, 1 return. */
  Leg_Index: number
  Return_Flight: boolean
}

/** A special service on offer: baggage, a meal, a seat … */
export interface ServiceOption extends Omit<ServiceSegment, 'Return_Flight'> {
  /** 0 adult, 1 child, 2 infant. */
  ApplicablePaxTypes: number[]
  SSR_Type: number
  /** Sold for each segment. Otherwise it is for the whole journey and stands on its first segment. */
  Segment_Wise: boolean
}

interface ServiceWish {
  passengerType: number
  serviceType: number
  tripType: TripType
  segment: ServiceSegment
  /** All segments of the journey, in flying order. */
  segments: readonly ServiceSegment[]
  /** After booking, services are listed by flight alone. */
  anyLeg?: boolean
}

/** The services of one kind that a passenger may pick on a segment. */
export function SSROptionFilter<Option extends ServiceOption>(
  options: readonly Option[],
  { passengerType, serviceType, tripType, segment, segments, anyLeg }: ServiceWish,
): Option[] {
  const starts =
    tripType === 'SPECIALROUNDTRIP'
      ? CheckStartingSegment(segment, segments)
      : Number(segment.Segment_Id) === 0
  return options.filter(
    (option) =>
      option.ApplicablePaxTypes.includes(passengerType) &&
      option.SSR_Type === serviceType &&
      Number(option.Segment_Id) === Number(segment.Segment_Id) &&
      option.Flight_Index === segment.Flight_Index &&
      (anyLeg || option.Leg_Index === segment.Leg_Index) &&
      (starts || option.Segment_Wise),
  )
}

/** Whether a special round trip sets out on this segment, in either direction. */
export function CheckStartingSegment(
  { Segment_Id, Leg_Index }: ServiceSegment,
  segments: readonly ServiceSegment[],
): boolean {
  return segments.some(
    (segment, index) =>
      Number(segment.Segment_Id) === Number(Segment_Id) &&
      segment.Leg_Index === Leg_Index &&
      (index === 0 || (segment.Return_Flight && !segments[index - 1]!.Return_Flight)),
  )
}
