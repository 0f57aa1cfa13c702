/*
 * Checks how the dates of a search form depend on each other. Forms are built from short leg
 * strings, then a field is either opened, to see its fare question and earliest day, or given a
 * day, to see which other dates and which trip type change with it. The last test covers the end
 * of the sale period.
 */
import { expect, test } from 'vitest'
import { newDraft, type SearchDraft } from '../search_form/search_draft'
import { calendarOf, lastDayOnSale, pickDate, type DateField } from './travel_dates'

const city = (Value: string) => ({ Name: Value, Value, Type: 'H' as const })

/** "DEL BOM 05/03/2027" for each leg; "-" for a city still to be chosen. */
function draft(tripType: SearchDraft['tripType'], legs: string[], returnDate = ''): SearchDraft {
  // The cast holds only for legs with both spaces: "- - 01/02/2027" gives two undefined cities and
  // a date.
  const read = (leg: string) => {
    const [from, to, date] = leg.split(' ') as [string, string, string]
    return { from: from === '-' ? undefined : city(from), to: to === '-' ? undefined : city(to), date }
  }
  return { ...newDraft(''), tripType, legs: legs.map(read), returnDate }
}

/**
 * A function, because `pickDate` writes into the form it is given; a shared draft would carry
 * dates from one case to the next.
 */
const multiCity = () =>
  draft('MULTICITY', ['DEL BOM 05/03/2027', 'BOM MAA 07/03/2027', 'MAA BLR 09/03/2027', 'BLR - 09/03/2027'])

test.each<[string, SearchDraft, DateField, object | undefined]>([
  [
    'onward',
    draft('ONE_WAY', ['DEL BOM 05/03/2027']),
    0,
    { Origin: 'DEL', Destination: 'BOM', TravelDate: '05/03/2027', Type: 0 },
  ],
  [
    'return, the other way round',
    draft('ONE_WAY', ['DEL BOM 05/03/2027']),
    'return',
    { Origin: 'BOM', Destination: 'DEL', TravelDate: '', Type: 1 },
  ],
  ['first leg', multiCity(), 0, { Origin: 'DEL', Destination: 'BOM', TravelDate: '05/03/2027', Type: 1 }],
  ['later leg', multiCity(), 2, { Origin: 'MAA', Destination: 'BLR', TravelDate: '07/03/2027', Type: 3 }],
  ['leg without cities', multiCity(), 3, { Origin: 'MAA', Destination: '', Type: 4 }],
  ['no route yet', draft('ONE_WAY', ['DEL - 05/03/2027']), 0, undefined],
])('asks for the fares of the field: %s', (_, form, field, question) => {
  expect(calendarOf(form, field).question).toEqual(question)
})

test('a field opens at the day that it cannot be before', () => {
  const earliest = (form: SearchDraft, field: DateField) => calendarOf(form, field).earliest
  expect(earliest(draft('ROUNDTRIP', ['DEL BOM 05/03/2027'], '09/03/2027'), 'return')).toBe('05/03/2027')
  // The first leg has no leg before it, hence the empty text; leg 3 gets the date of leg 2.
  expect([0, 1, 3].map((leg) => earliest(multiCity(), leg))).toEqual(['', '05/03/2027', '09/03/2027'])
})

// The expected text is the trip type, the dates of the legs, then the return date after ">". In
// the first case the return of 01/03 would precede the new onward day, so it moves along to 05/03;
// in the second, 09/03 is late enough to stay.
test.each<[DateField, string, SearchDraft, string]>([
  [
    0,
    '05/03/2027',
    draft('ROUNDTRIP', ['- - 01/02/2027'], '01/03/2027'),
    'ROUNDTRIP 05/03/2027 > 05/03/2027',
  ],
  [
    0,
    '05/03/2027',
    draft('ROUNDTRIP', ['- - 01/02/2027'], '09/03/2027'),
    'ROUNDTRIP 05/03/2027 > 09/03/2027',
  ],
  [0, '31/12/2027', draft('ONE_WAY', ['- - 01/02/2027']), 'ONE_WAY 31/12/2027 > '],
  ['return', '09/03/2027', draft('ONE_WAY', ['- - 01/02/2027']), 'ROUNDTRIP 01/02/2027 > 09/03/2027'],
  [
    0,
    '05/03/2027',
    draft('SPECIALROUNDTRIP', ['- - 01/02/2027'], '09/03/2027'),
    'ROUNDTRIP 05/03/2027 > 09/03/2027',
  ],
  [1, '08/03/2027', multiCity(), 'MULTICITY 05/03/2027 08/03/2027 08/03/2027 08/03/2027 > '],
])('a day picked for field %s, %s', (field, day, form, expected) => {
  pickDate(form, field, day)
  expect(`${form.tripType} ${form.legs.map(({ date }) => date).join(' ')} > ${form.returnDate}`).toBe(
    expected,
  )
})

test('days are on sale for a year less five days, whatever the time of day', () => {
  // 19/12/2026 plus a year is 19/12/2027, less five days 14/12; the millisecond taken off does not
  // reach the day before at 15:00 or at 00:01.
  expect(lastDayOnSale(new Date(2026, 11, 19, 15))).toBe('14/12/2027')
  expect(lastDayOnSale(new Date(2026, 11, 19, 0, 1))).toBe('14/12/2027')
})
