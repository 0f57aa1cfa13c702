/*
 * Checks the plain functions behind the bus search without any screen: reading, narrowing and
 * ordering buses, working out journey times and days, finding faults in a search, and remembering
 * recent ones. The list tests share one answer, read once by readFound; filterBuses and sortBuses
 * return new arrays, so the tests do not disturb each other.
 */
import { expect, test } from 'vitest'
import { memoryCookies } from '@/platform/cookies'
import { readBus } from '../bus_records'
import { boardingDay, droppingDay, Duration } from '../bus_times'
import { filterBuses, noFilters, readFound, sortBuses, type BusFilters } from './bus_list'
import { newSearch, searchFaults } from './bus_search'
import { pushRecentSearch, readRecentSearches } from './recent_searches'

/**
 * Every bus shares the stop Guindy and has one of its own, so a filter can match one bus or all of
 * them.
 */
const bus = (Bus_Key: string, Bus_Type: string, Departure_Time: string, price: number, seats = 9) => ({
  Bus_Key,
  Operator_Name: `Operator ${Bus_Key}`,
  Bus_Type,
  Departure_Time,
  Arrival_Time: '06:00 AM',
  Available_Seats: seats,
  FareMasters: [{ Total_Amount: String(price) }],
  BoardingDetails: [
    { Boarding_Id: 1, Boarding_Name: 'Guindy', Boarding_Time: '' },
    { Boarding_Id: 2, Boarding_Name: `Stop ${Bus_Key}`, Boarding_Time: '' },
  ],
})
/**
 * Holds the awkward cases: a key that comes twice, of which the first stays, an empty entry that
 * is dropped, a price with a fraction and a bus without seats.
 */
const answer = {
  Search_Key: 'S1',
  Buses: [
    bus('a', 'NON A/C SEMI SLEEPER', '07:30 pm', 700.9),
    bus('b', 'A/C Sleeper (2+1)', '12:30 AM', 1200, 20),
    bus('b', 'told twice', '12:30 AM', 1),
    null,
    bus('full', 'Volvo A/C Seater', '06:00 AM', 500, 0),
  ],
}
/**
 * Already ordered by seats: b with 20, a with 9, full with 0.
 */
const { buses } = readFound(answer)!
const keysOf = (list: readonly { Bus_Key: unknown }[]) => list.map(({ Bus_Key }) => Bus_Key).join(' ')

// "NON A/C SEMI SLEEPER" counts as sleeper and as seater. 06:00 AM is minute 360, which both the
// band ending at 6 and the one starting there include. A price of 700.9 is cut to 700 and so
// passes a maximum of 700.
test.each<[string, Partial<BusFilters>, string]>([
  ['nothing ticked', {}, 'b a full'],
  ['a type that is two types', { busTypes: ['Non-AC Sleeper'] }, 'a'],
  ['the same as a seater', { busTypes: ['Non-AC Seater'] }, 'a'],
  ['air conditioning', { busTypes: ['AC Sleeper', 'AC Seater'] }, 'b full'],
  ['an hour that ends a band', { times: ['06 - 12'] }, 'full'],
  ['the night', { times: ['00 - 06'] }, 'b full'],
  ['two ticked points of one bus', { boarding: ['Guindy', 'Stop a'], operators: ['Operator a'] }, 'a'],
  ['whole rupees', { price: { min: 500, max: 700 } }, 'a full'],
])('buses are narrowed by %s', (_, filters, expected) => {
  expect(keysOf(filterBuses(buses, { ...noFilters, ...filters }))).toBe(expected)
})

// The full bus is the cheapest at 500 and leaves later than b, yet neither brings it forward.
test('buses that are sold out stay last in every order', () => {
  expect(keysOf(sortBuses(buses, { column: 'FareMasters', down: false }))).toBe('a b full')
  expect(keysOf(sortBuses(buses, { column: 'Departure_Time', down: true }))).toBe('a b full')
})

// An arrival earlier on the clock than the departure is on the next day: 10:00 AM to 09:00 AM
// makes 23 hours. Without a departure there is no duration.
test.each([
  ['10:30 PM', '06:15 AM', '07hrs, 45mins'],
  ['12:30 PM', '02:00 AM', '13hrs, 30mins'],
  ['11:00 pm', '11:30 pm', '00hrs, 30mins'],
  ['10:00 AM', '09:00 AM', '23hrs, 00mins'],
  ['', '09:00 AM', ''],
])('from %s to %s it takes "%s"', (departure, arrival, expected) => {
  expect(Duration(departure, arrival)).toBe(expected)
})

// Boarding at 12:25 AM on a bus that leaves at 11:45 PM falls on the next day, here across the end
// of February; 08:45 PM before a 09:00 PM departure stays on the same day.
test.each([
  ['11:45 PM', '11:45 PM', '08:10 AM', '28/02/2027', '01/03/2027'],
  ['11:45 PM', '12:25 AM', '08:10 AM', '01/03/2027', '01/03/2027'],
  // Some call at a place shortly before they leave.
  ['09:00 PM', '08:45 PM', '11:30 PM', '28/02/2027', '28/02/2027'],
  ['', '', '', '28/02/2027', '28/02/2027'],
])('leaving at %s: on at %s, off at %s', (departure, on, off, boarding, dropping) => {
  const day = boardingDay('28/02/2027', departure, on)
  expect([day, droppingDay(day, on, off)]).toEqual([boarding, dropping])
})

test('a bus without anything is still a bus', () => {
  expect(readBus({ Bus_Key: 7 })).toMatchObject({ Bus_Key: 7, price: 0, boarding: [], Operator_Name: '' })
})

test('a search needs a day from today on and two cities', () => {
  const today = '05/01/2027'
  const faults = (change: object) =>
    searchFaults({ ...newSearch(), ...change }, today).map(({ field }) => field)
  expect(faults({})).toEqual(['date'])
  expect(faults({ date: '04/01/2027' })).toEqual(['date'])
  expect(faults({ date: today })).toEqual([])
  expect(faults({ date: today, to: newSearch().from })).toEqual(['to'])
})

// With 5 January as today, Agra to Goa was yesterday and is left out, while the search for the 3rd
// is moved to today and comes last. The second push of the 10th adds no entry and leaves the first
// in its place.
test('the five newest searches are listed once each, and none of a journey that is over', () => {
  const cookies = memoryCookies({
    BusPastSearch: '1$2$04/01/2027$Agra$Goa^102$3$03/01/2027$Chennai$Bangalore^',
  })
  const days = [10, 11, 12, 13, 10].map((day) => `${day}/01/2027`)
  for (const date of days) pushRecentSearch(cookies, { ...newSearch(), date })
  const listed = readRecentSearches(cookies, '05/01/2027')
  expect(listed.map(({ date }) => date.slice(0, 2))).toEqual(['13', '12', '11', '10', '05'])
  expect(listed[4]!.to).toEqual({ Value: '3', Name: 'Bangalore' })
})
