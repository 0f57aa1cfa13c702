/*
 * Checks which fare a finished search reports to the shared calendar, and that a calendar day's
 * address opens the right search. Sample answers pass through `startRun` and `addResult` first, so
 * the report is made from real cards and not from hand-made ones.
 */
import { expect, test } from 'vitest'
import { readResultsQuery } from '../search_form/results_query'
import type { SearchCriteria } from '../search_form/search_criteria'
import type { Flight } from './flight_records'
import { dayAddress, lowFareReport } from './low_fares'
import { sampleAnswer, sampleCriteria, sampleFlight } from './sample_flights'
import { addResult, startRun } from './search_run'

/**
 * Only an explicit `false` lets a fare be reported; an absent flag counts like a cached one.
 */
const fresh = { Cached: false }
const dear = sampleFlight('a', { a: 5200.5 }, fresh)
/**
 * 4800.9 is cut to 4800, not rounded, and the amount of 0 must not win as the cheapest.
 */
const cheap = sampleFlight('b', { b: 4800.9, free: 0 }, { ...fresh, Flight_Numbers: '7', Airline_Code: 'SG' })
const roundTrip = { tripType: 'ROUNDTRIP', returnDate: '20/02/2027' } as const
const report = { Origin: 'DEL', Destination: 'BOM', TravelDate: '02152027', AirlineCode: 'SG', Amount: 4800 }

// Each row gives the changed criteria, the flights by direction and the report. With the cheapest
// fare cached, nothing is reported: the dearer fresh one does not step in.
test.for<[string, Partial<SearchCriteria>, Flight[][], object | null]>([
  ['the cheapest fare of a one-way search', {}, [[dear, cheap]], report],
  ['nothing for a fare from the cache', {}, [[{ ...cheap, Cached: true }, dear]], null],
  ['nothing when nobody says where the fare is from', {}, [[{ ...cheap, Cached: undefined }]], null],
  ['nothing for other cabins', { cabin: 'BUSINESS' }, [[cheap]], null],
  [
    'the way back of a round trip',
    roundTrip,
    [[dear], [cheap]],
    { ...report, Origin: 'BOM', Destination: 'DEL', TravelDate: '02202027' },
  ],
  ['nothing without a flight back', roundTrip, [[dear], []], null],
  ['nothing for both ways in one fare', { ...roundTrip, tripType: 'SPECIALROUNDTRIP' }, [[cheap]], null],
])('reports %s', ([, changes, directions, expected]) => {
  const pricing = { currencySymbol: '₹', maxDiscountCap: 50, signedIn: false }
  const run = startRun(sampleCriteria(changes), 0, 1, pricing)
  expect(lowFareReport(addResult(run, { request: 0, response: sampleAnswer(...directions) }))).toEqual(
    expected,
  )
})

test('a day of a route leads to its search', async () => {
  const { from, to } = sampleCriteria().legs[0]
  // The day travels as "02152027", then "15-02-2027" in the address, and is read back as
  // "15/02/2027".
  const address = dayAddress({ from, to }, { TravelDate: '02152027', AirlineCode: 'SG', Amount: 4800 })
  const { criteria } = await readResultsQuery(address.replace('flights/', ''), {
    today: '01/01/2027',
    findCity: async (code) => [from, to].find(({ Value }) => Value === code),
    multiCity: null,
  })
  expect(criteria).toMatchObject({ tripType: 'ONE_WAY', legs: [{ from, to, date: '15/02/2027' }], adults: 1 })
})
