import { toGiven, toList, toNumber, toText, type Given } from '@/shell/outside_values'
import { readHotel, type Hotel } from '../hotel_records'

/** A search's answer, or that for one of its pages. */
export interface HotelAnswer {
  Search_Key?: unknown
  HotelDetails?: unknown
  FilterData?: { SearchItem?: unknown; MinRate?: unknown; MaxRate?: unknown; TotalResponseCount?: unknown }
}

/** Hotels with the key under which the server finds them. */
export interface HotelPage {
  Search_Key: Given
  hotels: readonly Hotel[]
  /** How many there are on all pages. */
  total: number
}

/** By what the hotels of a search can be narrowed. */
export interface SearchFacts {
  /** Whole rupees. */
  range: { min: number; max: number }
  locations: readonly string[]
  names: readonly string[]
}

export const noFacts: SearchFacts = { range: { min: 0, max: 0 }, locations: [], names: [] }

/** Hotels that repeat would be drawn twice, and ticked together. */
export function readPage(answer: HotelAnswer | null | undefined): HotelPage {
  const hotels = new Map<string, Hotel>()
  for (const sent of toList(answer?.HotelDetails as Parameters<typeof readHotel>[0][])) {
    const hotel = readHotel(sent)
    if (hotel && !hotels.has(hotel.HotelId)) hotels.set(hotel.HotelId, hotel)
  }
  const Search_Key = toGiven(answer?.Search_Key)
  // Without its key nothing of it could be opened.
  const found = Search_Key ? [...hotels.values()] : []
  return {
    Search_Key,
    hotels: found,
    total: found.length && Math.max(found.length, toNumber(answer?.FilterData?.TotalResponseCount)),
  }
}

export function readFacts({ FilterData }: HotelAnswer): SearchFacts {
  const items = toList(FilterData?.SearchItem as Record<'Location' | 'HotelName', unknown>[])
  const distinct = (texts: string[]) => [...new Set(texts)].filter(Boolean)
  return {
    // A hotel at either end belongs to the range.
    range: {
      min: Math.floor(toNumber(FilterData?.MinRate)),
      max: Math.ceil(toNumber(FilterData?.MaxRate)),
    },
    locations: distinct(items.map(({ Location }) => toText(Location))),
    names: distinct(items.map(({ HotelName }) => toText(HotelName))).sort((one, other) =>
      one.localeCompare(other),
    ),
  }
}
