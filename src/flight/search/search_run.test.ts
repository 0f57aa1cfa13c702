import { expect, test } from 'vitest'
import { searchAnswer } from '../../../standin/flight/search_answer'
import type { SearchCriteria } from '../search_form/search_criteria'
import { airSearchRequests } from './air_search_request'
import { offerOfFare, type FlightCard } from './flight_records'
import { createConfig } from '@/shell/config'
import { sampleAnswer, sampleCriteria, sampleFlight, sampleSegment } from './sample_flights'
import { addResult, startRun, type ThreadResult } from './search_run'

const guest = { currencySymbol: '₹', maxDiscountCap: 50, signedIn: false }

const finished = (results: ThreadResult[], criteria: Partial<SearchCriteria> = {}, pricing = guest) =>
  results.reduce(addResult, startRun(sampleCriteria(criteria), 0, results.length, pricing))

const fareIds = (card: FlightCard | undefined) => card?.Fares.map(({ Fare_Id }) => Fare_Id)
const at = (Departure_DateTime: string) => sampleSegment({ Departure_DateTime })

test('the cards do not depend on the order in which the answers come', () => {
  const criteria = sampleCriteria({ tripType: 'ROUNDTRIP', returnDate: '20/02/2027' })
  const now = new Date('2027-01-10T06:00:00Z')
  const results: ThreadResult[] = airSearchRequests(criteria, 0, createConfig()).map((question, request) => ({
    request,
    response: searchAnswer(question, '', now),
    ratings: [{ FlightNumber: '2031', RatingValue: `${80 + request}%` }],
  }))
  results.push({ request: 9, error: { Error_Desc: 'No answer' } })
  const one = finished(results, criteria)
  const other = finished(results.toReversed(), criteria)
  expect(one.complete).toBe(true)
  expect(one.onward.length).toBeGreaterThan(400)
  expect(one.onward.some(({ PromoFareMessage }) => PromoFareMessage)).toBe(true)
  expect(other.onward).toEqual(one.onward)
  expect(other.return).toEqual(one.return)
})

test('offers of one flight share a card, and each fare knows its offer', () => {
  const run = finished([
    {
      request: 0,
      response: sampleAnswer([sampleFlight('a', { a1: 5000 }), sampleFlight('b', { b1: 4000 })]),
    },
    { request: 1, response: sampleAnswer([sampleFlight('c', { c1: 4500 }, { InventoryType: 5 })]) },
  ])
  const [card, ...others] = run.onward
  expect(others).toEqual([])
  expect(card).toMatchObject({ Flight_Id: 'a', isGroupParent: true, Total_Amount: 4000 })
  expect(fareIds(card)).toEqual(['b1', 'c1', 'a1'])
  expect(offerOfFare(card!, card!.Fares[1]!)).toMatchObject({ Flight_Id: 'c', InventoryType: 5 })
})

test('an offer that another thread repeats is dropped, but not what was found beside it', () => {
  const first = sampleAnswer([sampleFlight('a', { a1: 5000 })])
  const second = sampleAnswer([sampleFlight('a', { a2: 4000 }), sampleFlight('b', { b1: 4500 })])
  const run = finished([
    { request: 0, response: first },
    { request: 1, response: second },
  ])
  expect(run.onward.map(fareIds)).toEqual([['b1', 'a1']])
})

test('connections that continue on another day are other flights', () => {
  const Flight_Numbers = '2031-402'
  const connection = (id: string, day: string) =>
    sampleFlight(
      id,
      { [id]: 5000 },
      { Flight_Numbers, Segments: [at('02/15/2027 10:00'), at(`02/${day}/2027 09:00`)] },
    )
  const response = sampleAnswer([connection('a', '15'), connection('b', '16')])
  expect(finished([{ request: 0, response }]).onward).toHaveLength(2)
})

test.each([true, undefined])('guests see no fare marked %s as hidden; who is signed in does', (hidden) => {
  const flight = sampleFlight('a', { a1: 5000 })
  flight.Fares[0]!.Hide_Fare = hidden!
  const results = [{ request: 0, response: sampleAnswer([flight]) }]
  expect(finished(results).onward).toEqual([])
  expect(finished(results, {}, { ...guest, signedIn: true }).onward).toHaveLength(1)
})

test.for<[string, Partial<SearchCriteria>, number, string[] | null, boolean]>([
  ['one flight', {}, 1, null, true],
  ['a landing on the way', {}, 1, ['JAI'], false],
  ['a change', {}, 2, null, false],
  ['one flight each way', { tripType: 'SPECIALROUNDTRIP' }, 2, null, true],
  ['a change on the way back', { tripType: 'SPECIALROUNDTRIP' }, 3, null, false],
])('direct only: %s', ([, criteria, count, Stop_Over, direct]) => {
  const Segments = Array.from({ length: count }, (_, index) =>
    sampleSegment({ Stop_Over, Return_Flight: index > 0 }),
  )
  const response = sampleAnswer([sampleFlight('a', { a1: 5000 }, { Segments })])
  expect(finished([{ request: 0, response }], { ...criteria, directOnly: true }).onward).toHaveLength(
    direct ? 1 : 0,
  )
})

test('flights that cannot be read take no other flight along', () => {
  const broken = [{}, sampleFlight('x', {}), sampleFlight('y', { y1: 1 }, { Segments: [] })]
  const response = sampleAnswer([...(broken as never[]), sampleFlight('a', { a1: 5000 })])
  expect(finished([{ request: 0, response }]).onward.map(({ Flight_Id }) => Flight_Id)).toEqual(['a'])
})
