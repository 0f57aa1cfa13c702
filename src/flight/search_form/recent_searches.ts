import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import { legRecordOf, readLegRecord, type LegRecord } from './leg_record'
import { GetTravelType, type SearchCriteria, type TravelType } from './search_criteria'
import type { SearchDraft } from './search_draft'

/** One remembered search, legs in travel order. */
interface RecentSearchEntry {
  Search: RecentSearchLeg[]
}

interface RecentSearchLeg extends LegRecord {
  /** What follows concerns the whole search and stands on the first leg. */
  BookingType?: SearchCriteria['tripType']
  ReturnDate?: string
  TravelType?: TravelType
  AdultCount?: number | string
  ChildCount?: number | string
  InfantCount?: number | string
  Airline?: string
}

/** What is remembered of a search; the rest of a form stays as it is. */
export type RecentSearch = Pick<
  SearchDraft,
  'tripType' | 'legs' | 'returnDate' | 'adults' | 'children' | 'infants'
>

const KEY = 'RecentSearch'
const KEPT = 3

/** The last searches, newest first. A journey that began yesterday is under way: nobody looks for it again. */
export const readRecentSearches = (store: KeyStore, yesterday = ''): RecentSearch[] =>
  readEntries(store).flatMap(({ Search }) => {
    const [first] = Search as [RecentSearchLeg]
    if (first.OngoingDate === yesterday) return []
    return {
      tripType: first.BookingType ?? 'ONE_WAY',
      legs: Search.map(readLegRecord),
      returnDate: first.ReturnDate ?? '',
      adults: Number(first.AdultCount) || 1,
      children: Number(first.ChildCount) || 0,
      infants: Number(first.InfantCount) || 0,
    }
  })

/** Puts a search that starts in front of the remembered ones; a search of the same trip gives way to it. */
export function PushRecentSearch(store: KeyStore, criteria: SearchCriteria): boolean {
  const entry = entryOf(criteria)
  const others = readEntries(store).filter((other) => tripOf(other) !== tripOf(entry))
  return writeRecord(store, KEY, [entry, ...others].slice(0, KEPT))
}

function readEntries(store: KeyStore): RecentSearchEntry[] {
  const entries = readRecord<RecentSearchEntry[]>(store, KEY)
  return Array.isArray(entries) ? entries.filter(isWhole) : []
}

/** One that is damaged is forgotten. */
const isWhole = (entry: RecentSearchEntry | null) =>
  Array.isArray(entry?.Search) &&
  entry.Search.length > 0 &&
  entry.Search.every((leg) =>
    [leg?.Origin, leg?.OriginCode, leg?.Destination, leg?.DestinationCode].every(isText),
  )

const isText = (value: unknown) => typeof value === 'string' && value !== ''

function entryOf(criteria: SearchCriteria): RecentSearchEntry {
  const [first, ...others] = criteria.legs.map(legRecordOf)
  const whole = {
    BookingType: criteria.tripType,
    ReturnDate: criteria.returnDate,
    TravelType: GetTravelType(criteria.legs[0]),
    AdultCount: criteria.adults,
    ChildCount: criteria.children,
    InfantCount: criteria.infants,
    Airline: '',
  }
  return { Search: [{ ...first!, ...whole }, ...others] }
}

const tripOf = ({ Search }: RecentSearchEntry) =>
  [Search[0]!.BookingType, ...Search.map((leg) => leg.OriginCode + leg.DestinationCode)].join()
