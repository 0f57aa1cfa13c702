/*
 * Feeds made-up thread results through startRun and addResult and checks the cards of the finished
 * run. Covered are the merging of offers into cards, hidden fares, the direct-only filter and
 * records with odd or absent parts. Some tests pass the cards on to the code that reprices, sums
 * or displays them, so a change in what a card holds can show up here too.
 */
import { expect, test } from 'vitest'
import { searchAnswer } from '../../../standin/flight/search_answer'
import type { ChosenTrip } from '../flight_booking'
import { GetAllFlightKey } from '../booking/reprice_request'
import { GetFareSettings } from '../fare_sums'
import { RSActionFilter } from '../flight_texts'
import { factsOf } from '../results/flight_facts'
import type { SearchCriteria } from '../search_form/search_criteria'
import { airSearchRequests } from './air_search_request'
import { offerOfFare, type Flight, type FlightCard } from './flight_records'
import { createConfig } from '@/shell/config'
import { sampleAnswer, sampleCriteria, sampleFare, sampleFlight, sampleSegment } from './sample_flights'
import { addResult, startRun, type ThreadResult } from './search_run'

const guest = { currencySymbol: '₹', maxDiscountCap: 50, signedIn: false }

/**
 * The run expects exactly as many answers as there are results, so it completes with the last one.
 * The place in the list is the order of arrival; the request number inside each result is what
 * ranks equals.
 */
const finished = (results: ThreadResult[], criteria: Partial<SearchCriteria> = {}, pricing = guest) =>
  results.reduce(addResult, startRun(sampleCriteria(criteria), 0, results.length, pricing))

const fareIds = (card: FlightCard | undefined) => card?.Fares.map(({ Fare_Id }) => Fare_Id)
const at = (Departure_DateTime: string) => sampleSegment({ Departure_DateTime })

test('the cards do not depend on the order in which the answers come', () => {
  // A ROUNDTRIP is needed here, since for other trip types the second direction of an answer is
  // ignored and the return lists would be equal by being empty.
  const criteria = sampleCriteria({ tripType: 'ROUNDTRIP', returnDate: '20/02/2027' })
  const now = new Date('2027-01-10T06:00:00Z')
  // Every answer rates the same flight number with another value, 80%, 81% and so on, so ratings
  // kept in order of arrival would make the two runs differ.
  const results: ThreadResult[] = airSearchRequests(criteria, 0, createConfig()).map((question, request) => ({
    request,
    response: searchAnswer({ ...question, mostFlights: 100 }, '', now),
    ratings: [{ FlightNumber: '2031', RatingValue: `${80 + request}%` }],
  }))
  // The failure comes last in one run and first in the other, and brings no flights either way.
  results.push({ request: 9, error: { Error_Desc: 'No answer' } })
  const one = finished(results, criteria)
  const other = finished(results.toReversed(), criteria)
  expect(one.complete).toBe(true)
  // Two empty or tiny lists would be equal as well, so the run must first prove to hold many
  // cards, some with a promo message.
  expect(one.onward.length).toBeGreaterThan(60)
  expect(one.onward.some(({ PromoFareMessage }) => PromoFareMessage)).toBe(true)
  expect(other.onward).toEqual(one.onward)
  expect(other.return).toEqual(one.return)
})

// All three offers share airline, number and departure, hence one card key. The card takes its
// Flight_Id from the first offer in request order, a, but its price from the cheapest fare, b1 at
// 4000.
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
  // The second fare is c1, which came with the other request; its offer must still be found with
  // its own InventoryType.
  expect(offerOfFare(card!, card!.Fares[1]!)).toMatchObject({ Flight_Id: 'c', InventoryType: 5 })
})

test('an offer that another thread repeats adds no fares, but its key for a later swap', () => {
  // The same Flight_Id from a later request counts as a repeat, so a2 is left out although its
  // 4000 would be the lowest price.
  const again = sampleFlight('a', { a2: 4000 }, { Flight_Key: 'key of another thread' })
  const run = finished([
    { request: 0, response: sampleAnswer([sampleFlight('a', { a1: 5000 })]) },
    { request: 1, response: sampleAnswer([again, sampleFlight('b', { b1: 4500 })]) },
  ])
  expect(run.onward.map(fareIds)).toEqual([['b1', 'a1']])
  const keys = GetAllFlightKey(run.onward[0] as unknown as ChosenTrip).map(({ Flight_Key }) => Flight_Key)
  // The card holds its offers as a, the repeat of a, then b. The key of b is expected first, the
  // offer with the cheapest and therefore selected fare.
  expect(keys).toEqual(['key of b', 'key of a', 'key of another thread'])
})

// The card key lists the departure of every segment. Here the two keys agree up to the last part,
// 02/15/2027 09:00 against 02/16/2027 09:00.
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

// For guests only an explicit false opens a fare, so a missing mark hides it just as true does.
// With its one fare hidden the flight has no card at all.
test.each([true, undefined])('guests see no fare marked %s as hidden; who is signed in does', (hidden) => {
  const flight = sampleFlight('a', { a1: 5000 })
  flight.Fares[0]!.Hide_Fare = hidden!
  const results = [{ request: 0, response: sampleAnswer([flight]) }]
  expect(finished(results).onward).toEqual([])
  expect(finished(results, {}, { ...guest, signedIn: true }).onward).toHaveLength(1)
})

// The columns are the name, the criteria, the number of segments, the landings and whether the
// flight is listed. A special round trip holds both ways in one flight and may have two segments;
// the one-leg search may have one. Three segments therefore mean a change, and a landing rules a
// flight out even when the count fits.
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

/** A flight, one of whose parts is changed to something odd. */
const odd = (part: 'flight' | 'segment' | 'fare' | 'amounts', changes: object): Flight => {
  const flight = sampleFlight('odd', { odd: 4000 }, part === 'flight' ? changes : {})
  // The changes may have set the segments or fares to null, so both are read with an empty list to
  // fall back on.
  const [segment] = flight.Segments ?? []
  const [fare] = flight.Fares ?? []
  if (part === 'segment') Object.assign(segment!, changes)
  if (part === 'fare') Object.assign(fare!, changes)
  if (part === 'amounts') Object.assign(fare!.FareDetails[0]!, changes)
  return structuredClone(flight)
}

// The last column says whether the odd flight itself gets a card. In every case the ordinary
// flight beside it must stay, with number 99 to keep it on a card of its own. When both are
// listed, odd stands first because 4000 is less than 5000.
test.each<[string, Flight | null, listed: boolean]>([
  ['nothing', null, false],
  ['no segments', odd('flight', { Segments: [] }), false],
  ['no fares', odd('flight', { Fares: null }), false],
  ['no departure', odd('segment', { Departure_DateTime: null }), false],
  ['an arrival without a time', odd('segment', { Arrival_DateTime: '02/15/2027' }), false],
  ['no amounts at all', odd('fare', { FareDetails: [] }), false],
  ['an empty row in place of its amounts', odd('fare', { FareDetails: [null] }), false],
  [
    'an empty row among its amounts',
    odd('fare', { FareDetails: [...sampleFare('').FareDetails, null] }),
    true,
  ],
  ['no number of its own', odd('flight', { Flight_Numbers: undefined }), true],
  ['no city names', odd('segment', { Origin_City: null, Destination_City: undefined }), true],
  ['no duration', odd('segment', { Duration: '' }), true],
  ['no deals', odd('fare', { DealDetails: {} }), true],
  ['its seats as a number', odd('fare', { Seats_Available: 4 }), true],
  ['no fare class', odd('amounts', { FareClasses: null }), true],
])('a flight with %s takes no other flight along', (_, flight, listed) => {
  const flights = [flight as Flight, sampleFlight('a', { a1: 5000 }, { Flight_Numbers: '99' })]
  const run = finished([{ request: 0, response: sampleAnswer(flights) }])
  expect(run.onward.map(({ Flight_Id }) => Flight_Id)).toEqual(listed ? ['odd', 'a'] : ['a'])
  // Being listed is not enough: the card must also survive the code that reads it later, so that a
  // missing duration, for one, does not end up as NaN on the screen.
  for (const card of run.onward) {
    expect(() => factsOf(card, 'ONE_WAY', 'onward')).not.toThrow()
    expect(RSActionFilter(card.SelectedFare.Seats_Available, 0)).toBe(card.SelectedFare.Seats_Available)
    expect(card.Duration + card.SplDuration).not.toContain('NaN')
  }
})

test('amounts that come as texts are sums all the same', () => {
  const amounts = { Total_Amount: '5000', Net_Commission: '150', Trade_Markup_Amount: '40', TDS: '7.50' }
  // The child has the same texts as the adult but keeps the numeric Gross_Commission of 0, so the
  // commission of 200 comes from the adult alone.
  const child = { ...sampleFare('', {}).FareDetails[0]!, PAX_Type: 1, ...amounts }
  const flight = odd('amounts', { ...amounts, Gross_Commission: '200' })
  flight.Fares[0]!.FareDetails.push(child as never)
  const [card] = finished([{ request: 0, response: sampleAnswer([flight]) }]).onward
  const party = { adults: 1, children: 1, infants: 0 }
  // Joined as texts, the totals would give 50005000 instead of 10000. The net amount agrees with
  // 10000 less 300 Net_Commission and 80 markup, plus 15 TDS.
  expect(GetFareSettings(card!.SelectedFare, party)).toEqual({ total: 10000, net: 9635, commission: 200 })
})
