/*
 * Turns the filters that are set into labels, each with a lift function that goes back through
 * HotelResults to undo that one alone. Reading the query changes nothing; only calling lift does.
 */
import { limitsText } from '@/components/price_range'
import { CL } from '@/localisation/localisation'
import { facilities } from './facilities'
import type { HotelResults } from './HotelResults'

/** What the hotels are narrowed to, each with the way to lift it. */
export function activeFilters(results: HotelResults) {
  const { filters } = results.query
  const { price, address } = filters
  // One entry for each ticked value, so stars 4 and 3 give two labels; lift toggles its value a
  // second time.
  const ticked = <T extends string | number>(
    name: Parameters<HotelResults['toggle']>[0],
    values: readonly T[],
    write: (value: T) => string,
  ) => values.map((value) => ({ label: write(value), lift: () => results.toggle(name, value) }))
  // No price and an empty address give no entry. A facility id has to be in the facilities table,
  // where its label is found.
  return [
    ...(price ? [{ label: limitsText(price, '₹ '), lift: () => results.setFilter('price', null) }] : []),
    ...ticked('stars', filters.stars, (value) => `${value} ${CL('Star')}`),
    ...ticked('ratings', filters.ratings, (value) => `${CL('Rating')} ${value}`),
    ...ticked('locations', filters.locations, String),
    ...ticked('names', filters.names, String),
    ...ticked('facilities', filters.facilities, (value) =>
      CL(facilities.find(({ id }) => id === value)!.filter),
    ),
    ...(address ? [{ label: address, lift: () => results.setFilter('address', '') }] : []),
  ]
}
