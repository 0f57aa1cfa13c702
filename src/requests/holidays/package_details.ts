import { uniqueBy } from '@/shell/lists'
import { toList, toNumber, toText } from '@/shell/outside_values'
import type { HolidayPackage } from './catalogue'

/** What the agency tells of a package. An empty text says that there is nothing of its kind, whatever its list holds. */
interface PackageText extends HolidayPackage {
  Itinerary?: string | null
  Inclusion?: string | null
  Exclusions?: string | null
  /** One line for each rule. */
  CancellationPolicy?: string | null
}

export interface DetailsAnswer {
  Table?: PackageText[]
  Table1?: { InclusionDesc: string }[]
  Table2?: { ExclusionDesc: string }[]
  Table3?: { Title: string; ItineraryDesc: string }[]
  Table4?: { HotelName: string; StarRating: number | string; Amount: number | string }[]
  Table6?: { ImageValue: string }[]
  Table7?: { Origin: string; Destination: string; Value: number | string; Remarks?: string | null }[]
}

const MOST_STARS = 7

const linesOf = (text: string | null | undefined) =>
  toText(text)
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean)

/** Everything that there is to read about a package; nothing when the agency doesn't have it. */
export function readDetails(answer: DetailsAnswer | null) {
  const [about] = toList(answer?.Table)
  if (!answer || !about) return null
  const unlessNone = <T>(text: string | null | undefined, rows: T[] | undefined) =>
    text === '' ? [] : toList(rows)
  const HotelDetails = toList(answer.Table4).map((hotel) => ({
    ...hotel,
    StarRating: Math.min(Math.max(Math.round(toNumber(hotel.StarRating)), 0), MOST_STARS),
  }))
  return {
    about,
    picture: toList(answer.Table6)[0]?.ImageValue,
    description: linesOf(about.Description),
    Itinerary: unlessNone(about.Itinerary, answer.Table3),
    HotelDetails,
    FlightDetails: toList(answer.Table7),
    /** What the package costs with hotels of each rating. */
    StarRatingsList: uniqueBy(HotelDetails, 'StarRating').map(({ StarRating, Amount }) => ({
      StarRating,
      Amount,
      hotels: HotelDetails.filter((hotel) => hotel.StarRating === StarRating),
    })),
    Inclusion: unlessNone(about.Inclusion, answer.Table1).map(({ InclusionDesc }) => InclusionDesc),
    Exclusion: unlessNone(about.Exclusions, answer.Table2).map(({ ExclusionDesc }) => ExclusionDesc),
    CancellationPolicy: linesOf(about.CancellationPolicy),
  }
}

export type Details = NonNullable<ReturnType<typeof readDetails>>
