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
  /** Place of the page's first hotel among all, from 0. */
  LowerBound: number
  /** Number of the page, from 0. */
  CurrentIndex: number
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

const firstPage = { LowerBound: 0, CurrentIndex: 0 }

/** The hotels as a search itself finds them. */
export const firstQuery: HotelQuery = {
  filters: noFilters,
  SortingKey: 'price',
  SortingOrder: true,
  ...firstPage,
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

/** Other filters begin at their first page. */
export const withFilter = <Name extends keyof HotelFilters>(
  query: HotelQuery,
  name: Name,
  value: HotelFilters[Name],
): HotelQuery => ({
  ...query,
  ...firstPage,
  filters: { ...query.filters, [name]: value },
  ActionType: actions[name],
})

/** All hotels again, in the same order. */
export const withoutFilters = (query: HotelQuery): HotelQuery => ({
  ...query,
  ...firstPage,
  filters: noFilters,
  ActionType: 'reset',
})

const lastPage = (total: number) => Math.max(0, Math.ceil(total / PAGE_SIZE) - 1)

/** One flag serves all keys: each tap turns the order round, and the turned one begins at the end. */
export const sortedBy = (query: HotelQuery, key: SortingKey, total: number): HotelQuery =>
  fromStart({ ...query, SortingKey: key, SortingOrder: !query.SortingOrder }, total)

/** The same hotels from where their order begins. */
export const fromStart = (query: HotelQuery, total: number): HotelQuery => ({
  ...query,
  ...(query.SortingOrder
    ? firstPage
    : { LowerBound: Math.max(0, total - PAGE_SIZE), CurrentIndex: lastPage(total) }),
  ActionType: 'sorting',
})

export type PageMove = 'first' | 'previous' | 'next' | 'last' | number

/** Another page; nothing when there is none that way. */
export function movedTo(query: HotelQuery, move: PageMove, total: number): HotelQuery | undefined {
  const { LowerBound, CurrentIndex } = query
  const page = (index: number) => ({ LowerBound: index * PAGE_SIZE, CurrentIndex: index })
  const hasPrevious = LowerBound > 0
  const hasNext = LowerBound + PAGE_SIZE < total
  const places = {
    first: hasPrevious && page(0),
    previous: hasPrevious && {
      LowerBound: Math.max(0, LowerBound - PAGE_SIZE),
      CurrentIndex: Math.max(0, CurrentIndex - 1),
    },
    next: hasNext && { LowerBound: LowerBound + PAGE_SIZE, CurrentIndex: CurrentIndex + 1 },
    last: hasNext && page(lastPage(total)),
  }
  const place = typeof move === 'number' ? move !== CurrentIndex && page(move) : places[move]
  return place ? { ...query, ...place, ActionType: 'pagination' } : undefined
}

/** What the server needs to find the page. `range` has the lowest and the highest price of the search. */
export const moreHotelsRequest = (query: HotelQuery, range: { min: number; max: number }) => ({
  LowerBound: query.LowerBound,
  ResultParPage: PAGE_SIZE,
  SortingKey: query.SortingKey,
  SortingOrder: query.SortingOrder,
  FilterString: filterString(query.filters, range),
  ActionType: query.ActionType,
})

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
