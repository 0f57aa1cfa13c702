import { faultsOf, type Fault } from '@/components/CheckedForm'
import { daysAfter, isEarlier, isScreenDate, serverDate } from '@/shell/dates'
import type { BusCity, BusSearch } from '../bus_records'

/** What most people who come here look for. */
const CHENNAI: BusCity = { Value: '102', Name: 'Chennai' }
const BANGALORE: BusCity = { Value: '3', Name: 'Bangalore' }

export const newSearch = (): BusSearch => ({ from: CHENNAI, to: BANGALORE, date: '' })

export type SearchField = keyof BusSearch

/** What keeps a bus from being looked for. */
export function searchFaults({ from, to, date }: BusSearch, today: string): Fault<SearchField>[] {
  const isSame = from.Value === to.Value || from.Name === to.Name
  return faultsOf<SearchField>({
    to: isSame && 'Orign And Destination Cities Are Same. Kindly Select Different Cities',
    date: (!isScreenDate(date) || isEarlier(date, today)) && 'Select the Travel Date',
  })
}

export const searchRequest = ({ from, to, date }: BusSearch) => ({
  FromCity: from.Value,
  ToCity: to.Value,
  TravelDate: serverDate(date),
})

/** The same a day earlier or later; nothing before today. */
export function movedSearch(
  search: BusSearch,
  direction: 'decrease' | 'increase',
  today: string,
): BusSearch | undefined {
  const date = daysAfter(search.date, direction === 'increase' ? 1 : -1)
  return isEarlier(date, today) ? undefined : { ...search, date }
}
