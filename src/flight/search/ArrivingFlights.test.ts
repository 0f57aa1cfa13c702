/*
 * Search answers are fed one at a time into ArrivingFlights, with a plain object in the place of
 * the result list. After each answer the flights last shown and the number waiting are noted, so a
 * test can compare a list left alone with one that was touched. Each call of arrive builds its own
 * run and its own list.
 */
import { expect, test, vi } from 'vitest'
import { ArrivingFlights } from './ArrivingFlights'
import type { SearchRun } from './flight_records'
import { sampleAnswer, sampleCriteria, sampleFlight } from './sample_flights'
import { addResult, startRun } from './search_run'

const pricing = { currencySymbol: '₹', maxDiscountCap: 50, signedIn: false }
/**
 * The price is part of the card's key as well as its fare, while Flight_Numbers alone names the
 * flight in the expected lists.
 */
const flight = (Flight_Numbers: string, price: number) =>
  sampleFlight(Flight_Numbers + price, { [Flight_Numbers + price]: price }, { Flight_Numbers })

/** Four answers: none, a flight, a cheaper fare for it with another flight, and one more flight. */
const answers = [[], [flight('1', 5000)], [flight('1', 4500), flight('2', 4000)], [flight('3', 3000)]]

/** Gives what stands in the list after each answer; a touch comes after the second one, a filter hides a flight. */
function arrive(touched: boolean, hidden = '') {
  const shown: SearchRun[] = []
  const renew = vi.fn()
  const matching = ({ onward }: SearchRun) => onward.filter(({ Flight_Numbers }) => Flight_Numbers !== hidden)
  const results = {
    show: (run: SearchRun) => void shown.push(run),
    renew,
    matching,
    latest: null as SearchRun | null,
  }
  const arrivals = new ArrivingFlights(results)
  const numbers = () =>
    shown
      .at(-1)!
      .onward.map(({ Flight_Numbers }) => Flight_Numbers)
      .join()
  // The run starts with no flights and is received before any answer, so the list first shows an
  // empty run.
  let run = startRun(sampleCriteria(), 0, answers.length, pricing)
  arrivals.receive(run)
  const lists = answers.map((flights, request) => {
    run = addResult(run, { request, response: { ...sampleAnswer(flights), Search_Key: `S${request}` } })
    arrivals.receive(run)
    // The touch follows the first flights, so the last answer finds the list in use and must not
    // replace it.
    if (touched && request === 1) arrivals.touch()
    return [numbers(), arrivals.waiting.flights]
  })
  return { arrivals, lists, numbers, renew, results }
}

test('the list fills at the first flights and when all have answered', () => {
  const { lists, arrivals } = arrive(false)
  expect(lists).toEqual([
    ['', 0],
    ['1', 0],
    ['1', 1],
    ['3,2,1', 0],
  ])
  // The timer that ends settling cannot have fired, as the test runs through without a pause.
  expect(arrivals.settling).toBe(true)
})

test('nothing moves in a list that is in use, until more is wanted', () => {
  const { arrivals, lists, numbers, renew, results } = arrive(true)
  expect(results.latest!.Search_Key).toBe('S3')
  expect(lists.at(-1)).toEqual(['1', 2])
  // Flight 1 is on show at 5000 and waits at 4500.
  expect(arrivals.waiting.fares).toBe(true)
  expect(renew.mock.calls).toMatchObject([[{ complete: true }]])
  arrivals.ShowAll()
  expect(numbers()).toBe('3,2,1')
  expect(arrivals.waiting).toEqual({ flights: 0, fares: false })
  // Flights 2 and 3 both wait, but the filter hides 3, so one is counted.
  expect(arrive(true, '3').arrivals.waiting.flights).toBe(1)
})
