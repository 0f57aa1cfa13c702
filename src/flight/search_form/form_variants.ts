import type { calendarVariants } from '../calendar/calendar_variants'
import type { TripType } from './search_criteria'
import { specialFareNames, type SpecialFare } from './special_fares'

/** How the search form differs between the screens that hold it. */
export interface FormVariant {
  tripTypes: TripType[]
  specialFares: SpecialFare[]
  /** Ticking a special fare clears the others, and the children and infants, who have no place in most of them. */
  exclusiveFares: boolean
  /** Special fares whose conditions are shown when they are ticked. */
  explainedFares: SpecialFare[]
  /** Asks for the defence details before a defence search; otherwise the results screen does. */
  asksDefenceDetails: boolean
  /** Days from onward to return date when a switch to a round trip sets both anew. */
  nights: 0 | 1
  /** A switch to a round trip leaves the onward date as it is. */
  keepsOnward: boolean
  /** Origin and destination may be the same city. */
  sameCity: boolean
  /** A round trip abroad begins with the round-trip discount. */
  discountAbroad: boolean
  /** A return date can be added to a one-way trip and makes it a round trip. */
  datesMakeTripType: boolean
  /** Titles of the calendar for the onward and the return date. */
  dateTitles: [onward: string, back: string]
  calendar: keyof typeof calendarVariants
  recentSearches: boolean
}

const home: FormVariant = {
  tripTypes: ['ONE_WAY', 'ROUNDTRIP', 'MULTICITY'],
  specialFares: specialFareNames,
  exclusiveFares: true,
  explainedFares: specialFareNames,
  asksDefenceDetails: true,
  nights: 0,
  keepsOnward: false,
  sameCity: false,
  discountAbroad: false,
  datesMakeTripType: true,
  dateTitles: ['Select Departure', 'Select Return'],
  calendar: 'search',
  recentSearches: true,
}

export const formVariants = {
  home,
  blog: { ...home, tripTypes: ['ONE_WAY', 'ROUNDTRIP'], specialFares: ['defence'] },
  /** The box over the results in which a search is changed. */
  results: {
    ...home,
    exclusiveFares: false,
    explainedFares: ['defence'],
    nights: 1,
    dateTitles: ['Departure', 'Return'],
    recentSearches: false,
  },
  offers: {
    ...home,
    tripTypes: ['ONE_WAY', 'ROUNDTRIP'],
    specialFares: ['defence'],
    asksDefenceDetails: false,
    discountAbroad: true,
    datesMakeTripType: false,
    dateTitles: ['Departure', 'Return'],
    calendar: 'offer',
    recentSearches: false,
  },
  /** Route and dates of a group enquiry, which asks for nothing else of the form. */
  group: {
    ...home,
    tripTypes: ['ONE_WAY', 'ROUNDTRIP'],
    keepsOnward: true,
    sameCity: true,
    datesMakeTripType: false,
    dateTitles: ['Departure', 'Return'],
    calendar: 'group',
    recentSearches: false,
  },
} satisfies Record<string, FormVariant>

export type FormName = keyof typeof formVariants
