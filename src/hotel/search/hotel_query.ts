import { ANY_PRICE, type PriceLimits } from '@/components/price_range'

/** Hotels on a page; the agency's server holds the others. */
export const PAGE_SIZE = 100

export type SortingKey = 'starhotel' | 'hotelname' | 'price'

/** What the hotels are narrowed to. Whatever is empty lets every hotel through. */
export interface HotelFilters {
  /** Whole rupees. */
  price: PriceLimits | null
  /** Star categories and travellers' ratings, 0 to 5. */
  stars: readonly number[]
  ratings: readonly number[]
  names: readonly string[]
  facilities: readonly number[]
  locations: readonly string[]
  /** Typed: a part of an address, or a PIN code. */
  address: string
}

/** Which hotels of a search are wanted, and in which order. */
export interface HotelQuery {
  filters: HotelFilters
  SortingKey: SortingKey
  /** False turns the order round. */
  SortingOrder: boolean
  /** Place of the page's first hotel among all, from 0. Nothing for the page with which the order begins. */
  LowerBound: number | null
  /** What was changed last, as the server calls it. */
  ActionType: string
}

export const noFilters: HotelFilters = {
  price: null,
  stars: [],
  ratings: [],
  names: [],
  facilities: [],
  locations: [],
  address: '',
}

/** The hotels as a search itself finds them. */
export const firstQuery: HotelQuery = {
  filters: noFilters,
  SortingKey: 'price',
  SortingOrder: true,
  LowerBound: null,
  ActionType: 'reset',
}

/** The filter that changes, and how the server calls such a change. */
const actions: Record<keyof HotelFilters, string> = {
  price: 'filter',
  stars: 'filter',
  ratings: 'filter',
  names: 'filterbyname',
  facilities: 'filterbyfacility',
  locations: 'filterbyloc',
  address: 'filterbyaddress',
}

export const withFilter = <Name extends keyof HotelFilters>(
  query: HotelQuery,
  name: Name,
  value: HotelFilters[Name],
): HotelQuery => ({
  ...query,
  LowerBound: null,
  filters: { ...query.filters, [name]: value },
  ActionType: actions[name],
})

/** All hotels again, in the same order. */
export const withoutFilters = (query: HotelQuery): HotelQuery => ({
  ...query,
  LowerBound: null,
  filters: noFilters,
  ActionType: 'reset',
})

/** One flag serves all keys: each tap turns the order round. */
export const sortedBy = (query: HotelQuery, key: SortingKey): HotelQuery =>
  fromStart({ ...query, SortingKey: key, SortingOrder: !query.SortingOrder })

/** The same hotels from where their order begins. */
export const fromStart = (query: HotelQuery): HotelQuery => ({
  ...query,
  LowerBound: null,
  ActionType: 'sorting',
})

/** Where the page lies among so many hotels, and its number, from 0. An order that is turned round begins at the end. */
export function placeOf({ LowerBound, SortingOrder }: HotelQuery, total: number) {
  const first = LowerBound ?? (SortingOrder ? 0 : Math.max(0, total - PAGE_SIZE))
  return { LowerBound: first, CurrentIndex: Math.ceil(first / PAGE_SIZE) }
}

export type PageMove = 'first' | 'previous' | 'next' | 'last' | number

/** Another page; nothing when there is none that way. */
export function movedTo(query: HotelQuery, move: PageMove, total: number): HotelQuery | undefined {
  const { LowerBound, CurrentIndex } = placeOf(query, total)
  const hasPrevious = LowerBound > 0
  const hasNext = LowerBound + PAGE_SIZE < total
  const places = {
    first: hasPrevious && 0,
    previous: hasPrevious && Math.max(0, LowerBound - PAGE_SIZE),
    next: hasNext && LowerBound + PAGE_SIZE,
    last: hasNext && (Math.ceil(total / PAGE_SIZE) - 1) * PAGE_SIZE,
  }
  const place = typeof move === 'number' ? move !== CurrentIndex && move * PAGE_SIZE : places[move]
  return place === false ? undefined : { ...query, LowerBound: place, ActionType: 'pagination' }
}

/**
 * What the server needs to find the page among so many hotels. `range` has the lowest and the highest price of the search.
 */
export function moreHotelsRequest(query: HotelQuery, total: number, range: { min: number; max: number }) {
  const { LowerBound } = placeOf(query, total)
  return {
    LowerBound,
    ResultParPage: PAGE_SIZE,
    SortingKey: query.SortingKey,
    SortingOrder: query.SortingOrder,
    FilterString: filterString(query.filters, range),
    // Any other change is answered from the first hotel on.
    ActionType: LowerBound && query.LowerBound === null ? 'sorting' : query.ActionType,
  }
}

/** Where the search has not told its highest price: none would hide every hotel. */
const HIGHEST = 99_999_999

/** Nine fields between "$"; the last one is for distances, by which nothing is narrowed. */
function filterString(filters: HotelFilters, range: { min: number; max: number }): string {
  const { min, max } = filters.price ?? { min: 0, max: ANY_PRICE }
  const everyLevel = [0, 1, 2, 3, 4, 5]
  const levels = (chosen: readonly number[]) => (chosen.length ? chosen : everyLevel).join('^')
  return [
    min || range.min,
    Math.min(max, range.max || HIGHEST),
    levels(filters.stars),
    levels(filters.ratings),
    filters.names.join('^'),
    filters.facilities.join('^'),
    filters.locations.join('^'),
    // These would end the field.
    filters.address.replace(/[$^]/g, ''),
    '',
  ].join('$')
}
