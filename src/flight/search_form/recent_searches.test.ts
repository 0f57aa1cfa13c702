/*
 * Checks the list of remembered searches through a memory store: its order, its limit, what
 * replaces an entry and what is skipped on reading. Searches are built as form drafts and turned
 * into criteria, then pushed and read back. The damage cases write the stored text directly, since
 * a push writes complete entries.
 */
import { expect, test } from 'vitest'
import { memoryStore } from '@/platform/storage'
import { readRecentSearches, PushRecentSearch } from './recent_searches'
import type { City } from './search_criteria'
import { criteriaOf, newDraft, type SearchDraft } from './search_draft'

const city = (Value: string): City => ({ Name: `CITY ${Value} (${Value})`, Value, Type: 'H' })
const leg = (from: string, to: string, date = '05/01/2027') => ({ from: city(from), to: city(to), date })
const search = (legs: SearchDraft['legs'], more: Partial<SearchDraft> = {}) =>
  criteriaOf({ ...newDraft(''), legs, ...more })

// The fourth push drops BOM, as three are kept. The fifth has the trip type and route of the
// second, so it replaces that one although its date differs.
test('the last three trips are remembered, newest first and each once', () => {
  const store = memoryStore()
  const roundTrip = { tripType: 'ROUNDTRIP', returnDate: '09/01/2027', adults: 2, infants: 1 } as const
  PushRecentSearch(store, search([leg('DEL', 'BOM')]))
  PushRecentSearch(store, search([leg('DEL', 'GOI')], roundTrip))
  PushRecentSearch(store, search([leg('DEL', 'MAA'), leg('MAA', 'BLR')], { tripType: 'MULTICITY' }))
  PushRecentSearch(store, search([leg('DEL', 'CCU')]))
  PushRecentSearch(store, search([leg('DEL', 'GOI', '06/01/2027')], roundTrip))

  const recent = readRecentSearches(store)
  expect(recent.map(({ legs }) => legs.map(({ to }) => to?.Value).join())).toEqual(['GOI', 'CCU', 'MAA,BLR'])
  // The newer date proves which of the two GOI searches survived.
  expect(recent[0]).toEqual({ ...roundTrip, children: 0, legs: [leg('DEL', 'GOI', '06/01/2027')] })
})

test('a journey that began yesterday is not offered again', () => {
  const store = memoryStore()
  for (const [to, date] of Object.entries({ BOM: '30/12/2026', GOI: '31/12/2026', MAA: '01/01/2027' }))
    PushRecentSearch(store, search([leg('DEL', to, date)]))
  // Only an onward date equal to the given day is skipped, so BOM of the 30th stays.
  const recent = readRecentSearches(store, '31/12/2026')
  expect(recent.map(({ legs }) => legs[0]!.to!.Value)).toEqual(['MAA', 'BOM'])
})

test('a damaged search takes no other one along', () => {
  const store = memoryStore()
  PushRecentSearch(store, search([leg('DEL', 'BOM')]))
  const [whole] = JSON.parse(store.read('RecentSearch')!)
  const [first] = whole.Search
  // In turn: legs that are no array, a second leg that is null, and a leg whose destination name
  // is lost, because JSON leaves out undefined.
  const damaged = [
    { Search: 'x' },
    { Search: [first, null] },
    { Search: [{ ...first, Destination: undefined }] },
  ]
  store.write('RecentSearch', JSON.stringify([...damaged, whole]))
  expect(readRecentSearches(store)).toHaveLength(1)
})

// The list in the fourth text is an array, so there each entry is rejected by itself.
test.for(['', 'null', '{}', '[null, {}, {"Search": []}]', 'broken'])('nothing is read of %s', (stored) => {
  expect(readRecentSearches(memoryStore({ RecentSearch: stored }))).toEqual([])
})
