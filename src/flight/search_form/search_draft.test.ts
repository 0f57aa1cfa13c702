/*
 * Checks how a flight search draft is validated, switched between trip types, repaired when old,
 * carried past midnight and moved by a day. Most cases overlay a few fields on `newDraft(today)`,
 * so a row shows only what matters to it. `today` is passed into each call, which keeps the
 * results independent of the clock.
 */
import { expect, test } from 'vitest'
import type { City, TripType } from './search_criteria'
import {
  ChangeDate,
  criteriaOf,
  draftFaults,
  mendDraft,
  newDraft,
  searchFromToday,
  switchTripType,
  type SearchDraft,
} from './search_draft'

/**
 * The last day of a year: "05/01/2027" is later but sorts before it as text, so comparing dates as
 * plain strings would fail here.
 */
const today = '31/12/2026'
const DEL: City = { Name: 'NEW DELHI (DEL)', Value: 'DEL', Type: 'H' }
const BOM: City = { Name: 'MUMBAI (BOM)', Value: 'BOM', Type: 'H' }
const trip = { from: DEL, to: BOM, date: today }

// The number in a message is the leg's index, so the second leg is Trip1. A leg lacking everything
// reports its origin first.
test.for<[Partial<SearchDraft>, string | undefined]>([
  [{ legs: [trip] }, undefined],
  [{ legs: [{ date: '' }] }, 'Please Enter Origin'],
  [{ legs: [{ ...trip, to: undefined }] }, 'Please Enter Destination'],
  [{ legs: [{ ...trip, to: DEL }] }, 'Orign And Destination Cities Are Same. Kindly Select Different Cities'],
  [{ legs: [{ ...trip, date: '30/12/2026' }] }, 'Please select onward date'],
  [{ legs: [trip], tripType: 'ROUNDTRIP' }, 'Please select return date'],
  [{ legs: [trip], tripType: 'SPECIALROUNDTRIP', returnDate: '30/12/2026' }, 'Please select return date'],
  [{ legs: [trip, { date: today }] }, 'Please Enter Trip1 Origin'],
  [{ legs: [trip, trip, { ...trip, to: undefined }] }, 'Please Enter Trip2 Destination'],
  [
    { legs: [trip, trip, trip, { ...trip, to: DEL }] },
    'Trip3 Orign And Trip3 Destination Cities Are Same. Kindly Select Different Cities',
  ],
  [{ legs: [trip, trip, trip, trip, { ...trip, date: '' }] }, 'Please select Trip4 onward date'],
])('%o: %s', ([changes, problem]) => {
  expect(draftFaults({ ...newDraft(today), ...changes }, today)[0]?.text).toBe(problem)
})

// A round trip keeps its dates only as a pair: a return of 04/01 before an onward 05/01 resets
// both, while the same day is kept.
test.for<[TripType, string, string, string, string]>([
  ['ONE_WAY', '05/01/2027', '09/01/2027', today, ''],
  ['ROUNDTRIP', '05/01/2027', '', today, '01/01/2027'],
  ['ROUNDTRIP', '05/01/2027', '04/01/2027', today, '01/01/2027'],
  ['ROUNDTRIP', '05/01/2027', '05/01/2027', '05/01/2027', '05/01/2027'],
])('a switch to %s from %s and return %s starts on %s, returns on %s', ([type, date, back, onward, home]) => {
  const draft = { ...newDraft(today), legs: [{ date }], returnDate: back }
  switchTripType(draft, type, today, '01/01/2027')
  expect([draft.legs[0]!.date, draft.returnDate]).toEqual([onward, home])
})

test('a remembered search is brought up to date', () => {
  const legs = [{ ...trip, date: '01/06/2026' }]
  const draft: SearchDraft = { ...newDraft(today), legs, tripType: 'ROUNDTRIP', returnDate: '08/06/2026' }
  // NaN fails every comparison, so the count falls back to 1. The draft is changed in place, and
  // the next steps build on it.
  mendDraft(Object.assign(draft, { adults: NaN }), today)
  expect(draft).toMatchObject({ legs: [{ date: today }], returnDate: today, adults: 1 })
  mendDraft(Object.assign(draft, { adults: 2, infants: 3 }), today)
  expect(draft).toMatchObject({ adults: 2, infants: 0 })
  // Two adults and a child could travel, but the student fare takes adults only, so the child goes
  // and the fare stays.
  mendDraft(Object.assign(draft, { children: 1, student: true }), today)
  expect(draft).toMatchObject({ adults: 2, children: 0, student: true })
})

// The return is measured against the onward date after that has moved: 30/12 becomes 31/12 along
// with it.
test.for<[string, string[], string, string[], string]>([
  ['one way of yesterday', ['30/12/2026'], '', [today], ''],
  ['a way back that is still to come', ['30/12/2026'], '02/01/2027', [today], '02/01/2027'],
  ['a way back that would be the first', ['29/12/2026'], '30/12/2026', [today], today],
  ['further legs', ['30/12/2026', '30/12/2026', '05/01/2027'], '', [today, today, '05/01/2027'], ''],
  ['a day that was never chosen', [''], '', [''], ''],
])('after midnight, %s', ([, dates, returnDate, days, back]) => {
  const stated = { ...newDraft(today), legs: dates.map((date) => ({ date })), returnDate }
  const search = searchFromToday(stated, today)
  expect([search.legs.map(({ date }) => date), search.returnDate]).toEqual([days, back])
})

// The last row would begin on 30/12, before today, so there is no search at all and both dates
// read as undefined.
test.for([
  ['increase', '31/12/2026', '28/02/2027', '01/01/2027', '01/03/2027'],
  ['decrease', '01/03/2028', '', '29/02/2028', ''],
  ['decrease', '31/12/2026', '31/12/2026', undefined, undefined],
] as const)('%s of %s and %s', ([action, date, returnDate, onward, back]) => {
  const search = ChangeDate(criteriaOf({ ...newDraft(today), legs: [{ date }], returnDate }), action, today)
  expect([search?.legs[0].date, search?.returnDate]).toEqual([onward, back])
})
