/*
 * Checks the pure functions that turn a query into another one and at last into a request: the
 * order, the moves between pages and the filter text. Page places depend on the total, so each
 * case states how many hotels there are.
 */
import { expect, test } from 'vitest'
import {
  firstQuery,
  moreHotelsRequest,
  movedTo,
  placeOf,
  sortedBy,
  withFilter,
  type PageMove,
} from './hotel_query'

const range = { min: 800, max: 950 }

test('each change of the order turns it round, and begins at the end that comes first then', () => {
  const turned = sortedBy(firstQuery, 'price')
  expect(turned.SortingOrder).toBe(false)
  // With 250 hotels the turned order begins at 250 - 100 = 150, and 150 / 100 is rounded up to
  // page 2.
  expect(placeOf(turned, 250)).toEqual({ LowerBound: 150, CurrentIndex: 2 })
  const back = sortedBy(turned, 'hotelname')
  expect(back).toMatchObject({ SortingKey: 'hotelname', SortingOrder: true })
  expect(placeOf(back, 250)).toEqual({ LowerBound: 0, CurrentIndex: 0 })
  // Fewer hotels than a page holds: 60 - 100 is raised to 0.
  expect(placeOf(turned, 60)).toEqual({ LowerBound: 0, CurrentIndex: 0 })
})

const atEnd = sortedBy(firstQuery, 'price')
// The expected pair is the lower bound and the page number; undefined means that there is no such
// move. Back from 150 leads to 50, which rounds up to page 1, and back from 50 stops at 0.
test.each<[string, typeof firstQuery, PageMove, number, [number, number] | undefined]>([
  ['last of 250', firstQuery, 'last', 250, [200, 2]],
  ['next of 250', firstQuery, 'next', 250, [100, 1]],
  ['next of exactly one page', firstQuery, 'next', 100, undefined],
  ['last on the last one', atEnd, 'last', 250, undefined],
  ['first on the first one', firstQuery, 'first', 250, undefined],
  ['the page on show', firstQuery, 0, 250, undefined],
  ['back from the end', atEnd, 'previous', 250, [50, 1]],
  ['back over the beginning', { ...atEnd, LowerBound: 50 }, 'previous', 250, [0, 0]],
  ['a page by its number', atEnd, 1, 250, [100, 1]],
])('page: %s', (_, query, move, total, expected) => {
  const moved = movedTo(query, move, total)
  expect(moved && Object.values(placeOf(moved, total))).toEqual(expected)
})

test('the server gets the filters as nine fields, which typed text cannot end', () => {
  const open = moreHotelsRequest(firstQuery, 250, range)
  // With nothing chosen the price falls back to the range of the search, and both level fields
  // list 0 to 5.
  expect(open.FilterString).toBe('800$950$0^1^2^3^4^5$0^1^2^3^4^5$$$$$')
  // Page 2 had begun at 200, but a new filter drops that place, so the request starts from 0. The
  // address loses $ and ^, which separate fields and values.
  const chosen = withFilter(withFilter(movedTo(firstQuery, 2, 250)!, 'stars', [4, 3]), 'address', 'Baga $1^')
  expect(moreHotelsRequest(chosen, 250, range)).toMatchObject({
    FilterString: '800$950$4^3$0^1^2^3^4^5$$$$Baga 1$',
    ActionType: 'filterbyaddress',
    LowerBound: 0,
  })
})
