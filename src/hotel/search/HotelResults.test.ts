/*
 * Checks how the list of hotels grows, is filtered and sorted, and survives a reload. Tests about
 * late answers hold back the second provider, act on the first one's hotels and then release it.
 * Tests about reloads open a second client on the stores of the first: local is shared between
 * tabs, run belongs to one tab, and the address carries the process id of the search.
 */
import { expect, test, vi } from 'vitest'
import { ANY_PRICE } from '@/components/price_range'
import { memoryStore } from '@/platform/storage'
import { until, type TestClientOptions } from '../../../standin/test_client'
import { openSearch } from '../hotel_fixture'
import { askForResults } from '../hotel_records'

/** The second provider answers when it is released. */
function openSlowSearch(options: TestClientOptions = {}) {
  // The promise runs its callback at once, so release is already the resolver when it is returned
  // below; the empty function only satisfies the type.
  let release = () => {}
  const held = new Promise<void>((resolve) => (release = resolve))
  const search = openSearch({
    ...options,
    actions: {
      'HotelSearch/Search': async (call, otherwise) => {
        // ThreadId is the provider's place in the search, counted from 1, so the first provider
        // still answers without delay.
        if (call.body.ThreadId === 2) await held
        return otherwise(call)
      },
    },
  })
  return { ...search, release }
}

test('what a further provider adds waits while the list is being read', async () => {
  const { results, start, release } = openSlowSearch()
  start('Udaipur')
  await until(() => expect(results.page.total).toBeGreaterThan(0))
  const { page } = results
  // With hotels on show and reading set, a larger answer goes to arrived and page stays the same
  // object, which is why it is compared by identity.
  results.reading = true
  release()
  await until(() => expect(results.arrived?.total).toBe(30))
  expect(results.page).toBe(page)
  results.show(results.arrived!)
  expect(results.page.total).toBe(30)
})

test('what it adds to chosen hotels waits, too, and an order that begins at the end has it there', async () => {
  const { results, start, sent, release } = openSlowSearch()
  start('Panaji')
  await until(() => expect(results.page.total).toBeGreaterThan(0))
  results.reading = true
  // Any filter, even one that excludes little, replaces the first query. The second provider's
  // answer then leads to a new request for the page instead of being shown directly. A price is
  // asked for without the pause.
  results.setFilter('price', { min: 1, max: ANY_PRICE })
  await until(() => expect(results.loading).toBe(false))
  const { page } = results
  release()
  await until(() => expect(results.arrived?.total).toBe(250))
  expect([results.page, results.loading]).toEqual([page, false])
  results.fnSorting('price')
  await until(() => expect(results.loading).toBe(false))
  const sorted = sent('HotelSearch/GetMoreHotels').filter(({ ActionType }) => ActionType === 'sorting')
  // The bound is counted from the 250 hotels waiting in arrived. Counted from the smaller page on
  // show it would begin too early, and a second request would have to follow.
  expect(sorted.map(({ LowerBound }) => LowerBound)).toEqual([150])
})

test('a list that begins at its end still does when a further provider has added to it', async () => {
  const { results, start, release } = openSlowSearch()
  start('Panaji')
  await until(() => expect(results.page.total).toBeGreaterThan(0))
  results.fnSorting('price')
  // Released while the sorted page is still on its way, so the end of the list moves from the
  // first provider's hotels to the end of all 250.
  release()
  await until(() => expect(results.page.total).toBe(250))
  expect(Math.ceil(results.page.hotels[0]!.Total_Amount)).toBe(results.facts.range.max)
})

test('a list that begins at its end still does when it is narrowed, and widened again', async () => {
  const { results, search } = openSearch()
  await search('Panaji')
  // Each change sets loading before it returns, so the wait cannot end on the previous page.
  const first = async (change: () => void) => {
    change()
    await until(() => expect(results.loading).toBe(false))
    return results.page.hotels[0]!.Total_Amount
  }
  const dearest = await first(() => results.fnSorting('price'))
  // Just below the dearest hotel, so that the filter must drop it: 9000.4 would give 8999.
  const limit = Math.floor(dearest) - 1
  const narrowed = await first(() => results.setFilter('price', { min: 1, max: limit }))
  // More than 100 must remain, or beginning and end could be the same page. New filters make the
  // known total 0, so the first request begins at the start and the answer's total leads to
  // another one further on.
  expect([results.page.total > 100, narrowed <= limit]).toEqual([true, true])
  expect(narrowed).toBe(Math.max(...results.page.hotels.map(({ Total_Amount }) => Total_Amount)))
  expect(await first(() => results.ResetAll())).toBe(dearest)
  expect(results.CurrentIndex).toBe(2)
})

test('a further provider adds to the order that was chosen meanwhile', async () => {
  const { results, start, sent, release } = openSlowSearch()
  start('Udaipur')
  await until(() => expect(results.page.total).toBeGreaterThan(0))
  results.fnSorting('hotelname')
  // Choosing the same key again turns the order round, so SortingOrder is true below; a single
  // choice leaves it false.
  results.fnSorting('hotelname')
  await until(() => expect(results.loading).toBe(false))
  const before = results.page.total
  release()
  await until(() => expect(results.page.total).toBe(30))
  expect(before).toBeLessThan(30)
  expect(sent('HotelSearch/GetMoreHotels').at(-1)).toMatchObject({
    SortingKey: 'hotelname',
    SortingOrder: true,
  })
})

test('what is ticked within a second is asked for once; a failure leaves the hotels and the choices as they were', async () => {
  const { results, search, sent, told } = openSearch()
  await search('Udaipur')
  vi.useFakeTimers()
  // Both ticks fall within the pause of 1000 ms. The second clears the timer of the first, and one
  // request carries both.
  results.toggle('facilities', 3)
  results.toggle('facilities', 1)
  await vi.advanceTimersByTimeAsync(1000)
  vi.useRealTimers()
  await until(() => expect(results.loading).toBe(false))
  expect(sent('HotelSearch/GetMoreHotels')).toHaveLength(1)
  const { page, query } = results
  expect(page.total).toBeLessThan(30)

  vi.useFakeTimers()
  results.setFilter('address', 'refused')
  await vi.advanceTimersByTimeAsync(1000)
  vi.useRealTimers()
  await until(() => expect(results.loading).toBe(false))
  // The query had already changed when the request went out; a failure sets it back to the one
  // that the page on show answers.
  expect([results.page, results.query]).toEqual([page, query])
  expect(told()).toEqual(['The hotels cannot be filtered at the moment.'])
})

test('a reload shows the same search again, whatever another tab does', async () => {
  const { results, screen, search, address, shell } = openSearch()
  await search('Udaipur')
  const { local, run } = shell.platform
  // Another tab searches elsewhere meanwhile.
  await openSearch({ local }).search('Jaipur')
  // The same run store and address stand for a reload. The total is checked without waiting, since
  // kept hotels are shown during start.
  const reloaded = openSearch({ local, run, href: address.href() })
  expect(reloaded.results.page.total).toBe(30)
  expect(reloaded.results.request!.Header).toEqual(results.request!.Header)
  // Where its hotels could not be kept, they are searched once more.
  run.remove('HotelSearchResult')
  // The request is still kept, so the same stay is searched under a new process id.
  const searched = openSearch({ local, run, href: address.href() })
  await until(() => expect(searched.results.page.total).toBe(30))
  expect(searched.results.request!.Header).not.toEqual(results.request!.Header)
  expect(openSearch({ local, href: address.href() }).screen.MasterResultView).toBe(false)
  screen.back()
  expect(openSearch({ local, run, href: address.href() }).screen.MasterResultView).toBe(false)
})

test('a search that a reload has cut short is taken up again, in the order of its hotels', async () => {
  const run = memoryStore()
  const { results, start, address, local, screen } = openSlowSearch({ run })
  start('Udaipur')
  await until(() => expect(results.page.total).toBeGreaterThan(0))
  results.fnSorting('hotelname')
  await until(() => expect(results.loading).toBe(false))
  // Ends the first client with one provider outstanding. Its hotels were therefore kept as null,
  // with the query alone, and the reload has to search again and apply that order.
  screen.stop()
  const reloaded = openSearch({ local, run, href: address.href() })
  await until(() => expect(reloaded.results.page.total).toBe(30))
  expect(reloaded.results.query).toMatchObject({ SortingKey: 'hotelname', SortingOrder: false })
})

test('a search that is reloaded after midnight is for tonight, with as many nights', async () => {
  const run = memoryStore()
  const before = openSearch({ run, now: () => new Date('2027-01-10T23:50:00') })
  // Five nights from 10 January. After midnight both days move on by one, to 11 and 16 January,
  // and the hotels kept for the old day are not used.
  before.screen.draft.CheckOutDate = '15/01/2027'
  await before.search('Udaipur')
  const { local, address } = before
  const now = () => new Date('2027-01-11T00:10:00')
  const { results } = openSearch({ local, run, href: address.href(), now })
  await until(() => expect(results.page.total).toBe(30))
  expect(results.stay).toMatchObject({ CheckInDate: '11/01/2027', CheckOutDate: '16/01/2027' })
})

test('a phone without room for the results searches again on the way back', async () => {
  const run = memoryStore()
  const write = run.write
  // Refuses the hotels alone, as a full store would; the request is still written, and the way
  // back can search with it.
  run.write = (key, value) => key !== 'HotelSearchResult' && write(key, value)
  const { screen, results, search, local } = openSearch({ run })
  await search('Udaipur')
  await screen.fnHotelDetails(results.page.hotels.at(-1)!)
  screen.SelectHotel(screen.opened!.fares[0]!)
  askForResults(local)
  // No address is handed over here: the wish left in local is what asks for the results.
  const back = openSearch({ local, run })
  await until(() => expect(back.results.page.total).toBe(30))
})
