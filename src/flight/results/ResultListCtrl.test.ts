/*
 * Feeds a result list the successive states of a search run and checks what the traveller sees,
 * picks and books. The runs are built from generated answers, and the booking and leg-opening
 * actions are mocks whose calls are read back. A test shows a run before it touches filters or
 * flights, because the lists are derived from the run on show. Cards are found again by key after
 * each step, since filtering and new answers replace the lists.
 */
import { describe, expect, test, vi } from 'vitest'
import { searchAnswer } from '../../../standin/flight/search_answer'
import { testClient } from '../../../standin/test_client'
import { ANY_PRICE } from '@/components/price_range'
import { CalculatemoreFareAmount } from '../fare_sums'
import type { FlightCard, SearchRun } from '../search/flight_records'
import { addResult, startRun } from '../search/search_run'
import type { SearchCriteria, TripType } from '../search_form/search_criteria'
import { ResultListCtrl } from './ResultListCtrl'

const from = { Name: 'NEW DELHI (DEL)', Value: 'DEL', Type: 'H' } as const
const to = { Name: 'MUMBAI (BOM)', Value: 'BOM', Type: 'H' } as const
/**
 * Dates are written day first.
 */
const there = { from, to, date: '10/02/2027' }
const back = { from: to, to: from, date: '15/02/2027' }

/** The states of a run over two fare threads: at its start, after each answer. */
function runOf(tripType: TripType, criteria?: SearchCriteria, leg = 0): SearchRun[] {
  // Handing in the criteria of an earlier run yields another leg of the same trip. The controller
  // compares criteria by identity, so an equal but fresh object would start a new trip and drop
  // the picks.
  criteria ??= {
    tripType,
    legs: tripType === 'MULTICITY' ? [there, back] : [there],
    returnDate: tripType === 'ROUNDTRIP' ? back.date : '',
    adults: 2,
    children: 0,
    infants: 1,
    cabin: 'ECONOMY',
  } as unknown as SearchCriteria
  // A round trip asks for both ways in one search, while each multi-city leg is a search of its
  // own.
  const journeys = tripType === 'ROUNDTRIP' ? [there, back] : [criteria.legs[leg]!]
  // The travel date is turned month first for the request: 10/02/2027 becomes 02/10/2027.
  const answer = (InventoryType: number) =>
    searchAnswer(
      {
        ThreadIndex: InventoryType,
        InventoryType,
        Adult_Count: 2,
        Child_Count: 0,
        Infant_Count: 1,
        Class_Of_Travel: 'ECONOMY',
        Booking_Type: tripType,
        mostFlights: 50,
        TripInfo: journeys.map((journey) => ({
          Origin: journey.from.Value,
          Destination: journey.to.Value,
          TravelDate: journey.date.replace(/(..).(..)/, '$2/$1'),
        })),
      },
      'P',
      new Date('2027-01-01'),
    )
  // The run expects two answers, which are added as requests 0 and 1. All three states are
  // returned so that a test can show them one at a time.
  const waiting = startRun(criteria, leg, 2, { signedIn: false, currencySymbol: '₹', maxDiscountCap: 50 })
  const first = addResult(waiting, { request: 0, response: answer(0) })
  return [waiting, first, addResult(first, { request: 1, response: answer(5) })]
}

function open() {
  const { agency, shell } = testClient()
  const actions = { keep: vi.fn(), book: vi.fn(), OpenTrip: vi.fn() }
  return {
    agency,
    shell,
    actions,
    results: new ResultListCtrl(shell, 'P1', actions),
  }
}

/**
 * Builds a new array on each call, so sorting one result in place leaves another untouched.
 */
const prices = (cards: ResultListCtrl['ShowOnwardTrips']) =>
  cards.map(({ SelectedFare }) => SelectedFare.FareDetails[0]!.OrderFareAmount!)

describe('while answers come in', () => {
  test('filters stay, are applied to every answer and never take a flight from the run', () => {
    const { results } = open()
    const [waiting, first, second] = runOf('ONE_WAY') as [SearchRun, SearchRun, SearchRun]
    results.show(waiting)
    results.show(first)
    results.toggle('FilterAirlineTypes', 'SG')
    const before = results.ShowOnwardTrips.length
    results.show(second)
    expect(results.ShowOnwardTrips.every(({ Airline_Code }) => Airline_Code === 'SG')).toBe(true)
    expect(results.ShowOnwardTrips.length).toBeGreaterThanOrEqual(before)
    // An entry is counted beside the choices of the other sections only, so 6E keeps its count
    // while SG alone is ticked.
    expect(results.countOf('FilterAirlineTypes', '6E')).toBeGreaterThan(0)
    results.clearFilters()
    // The full length shows that filtering narrowed the list on show and not the run itself.
    expect(results.ShowOnwardTrips).toHaveLength(second.onward.length)
    expect(prices(results.ShowOnwardTrips)).toEqual(prices(results.ShowOnwardTrips).sort((a, b) => a - b))
  })

  test('a flight set aside stands above the list only, until it is put back', () => {
    const { results } = open()
    const [, first, second] = runOf('ONE_WAY') as [SearchRun, SearchRun, SearchRun]
    results.show(first)
    const card = results.ShowOnwardTrips[3]!
    results.SelectPinnedFlight(card)
    results.show(second)
    // No flight has this airline code, so the list empties. The flight set aside is looked up in
    // the run by its key and stays.
    results.toggle('FilterAirlineTypes', 'none')
    const keys = () => results.ShowOnwardTrips.map(({ Card_Key }) => Card_Key)
    expect(results.FilterPinnedFlights.map(({ Card_Key }) => Card_Key)).toEqual([card.Card_Key])
    results.clearFilters()
    expect(keys()).not.toContain(card.Card_Key)
    // The same call puts a flight back when its key is already among those set aside.
    results.SelectPinnedFlight(results.FilterPinnedFlights[0]!)
    expect(keys()).toContain(card.Card_Key)
    expect(results.FilterPinnedFlights).toEqual([])
  })

  test('a fare that was taken stays on the flight', async () => {
    const { results, actions } = open()
    const [, first, second] = runOf('ONE_WAY') as [SearchRun, SearchRun, SearchRun]
    results.show(first)
    // Only a flight with a second fare lets the taken fare differ from the one first shown.
    const card = results.ShowOnwardTrips.find(({ FilterShowFare }) => FilterShowFare.length > 1)!
    const dearer = card.FilterShowFare[1]!
    results.picker.ClassFare([card])
    results.picker.ChangeClassFare(dearer)
    // Taken fares are remembered by card key, so deriving the lists from the next answer applies
    // the choice again.
    results.show(second)
    const listed = results.ShowOnwardTrips.find(({ Card_Key }) => Card_Key === card.Card_Key)!
    expect(listed.SelectedFare.Fare_Id).toBe(dearer.Fare_Id)
    // Taking a fare puts a changed card into the lists; the card first read from them keeps its
    // own fare.
    expect(card.SelectedFare).not.toBe(dearer)
    await results.picker.BookSelectedFare()
    expect(actions.book.mock.lastCall![0]).toMatchObject([{ SelectedFare: { Fare_Id: dearer.Fare_Id } }])
  })
})

test('flights that are picked, open or on show take the discounts of the last answer and stay where they are', () => {
  const { results, actions } = open()
  const [, first, last] = runOf('ROUNDTRIP') as [SearchRun, SearchRun, SearchRun]
  // Finds a flight whose present fare carries a discount message in the last run. The check for an
  // empty message below makes sure that it had none at first.
  const discounted = ({ SelectedFare, Card_Key }: FlightCard) =>
    last.onward
      .find((card) => card.Card_Key === Card_Key)!
      .Fares.some((fare) => fare.Fare_Id === SelectedFare.Fare_Id && fare.PromoFareMessage)
  results.show(first)
  const card = results.ShowOnwardTrips.find(discounted)!
  expect(card.PromoFareMessage).toBe('')
  // The one flight is now held in several places: listed, picked, open for its fares and open for
  // its details. Each holds a card of its own that has to be renewed.
  results.picker.SelectFlight(card)
  results.picker.SelectFlight(results.ReturnTrips[0]!)
  results.picker.ClassFare([card])
  results.OpenViewFlights(card)
  const order = results.ShowOnwardTrips.map(({ Card_Key }) => Card_Key)
  // Unlike show, this neither filters nor sorts again, so the order noted above must survive.
  results.renew(last)

  const same = {
    PromoFareMessage: expect.stringContaining('Instant off'),
    SelectedFare: { Fare_Id: card.SelectedFare.Fare_Id },
  }
  expect(results.ShowOnwardTrips.map(({ Card_Key }) => Card_Key)).toEqual(order)
  expect(results.ShowOnwardTrips[order.indexOf(card.Card_Key)]).toMatchObject(same)
  expect(results.ViewTripFlights).toMatchObject(same)
  expect(results.picker.HeaderTripFlights).toMatchObject([same])
  results.picker.book()
  expect(actions.book.mock.lastCall![0][0]).toMatchObject(same)
})

test('a picked flight is listed at the price that it was picked for, or not as the picked one', () => {
  const { results } = open()
  const [, first, last] = runOf('ROUNDTRIP') as [SearchRun, SearchRun, SearchRun]
  results.show(first)
  // Looks for a flight that the last answer would show with another fare, since otherwise keeping
  // the picked fare would prove nothing.
  const card = results.ShowOnwardTrips.find(({ Card_Key, SelectedFare }) => {
    const later = last.onward.find((one) => one.Card_Key === Card_Key)!
    return later.SelectedFare.Fare_Id !== SelectedFare.Fare_Id
  })!
  results.picker.SelectFlight(card)
  // The fares of picked flights are laid over the run's own choice whenever the lists are derived,
  // so the card keeps the fare that it was picked with.
  results.show(last)
  const picked = () => results.ShowOnwardTrips.filter((one) => results.picker.isPicked(one))
  expect(picked()).toMatchObject([
    { Card_Key: card.Card_Key, SelectedFare: { Fare_Id: card.SelectedFare.Fare_Id } },
  ])
  // The opposite refund choice rules out the picked fare. The flight may still be listed with
  // another fare, but then it must not count as picked.
  results.narrow({ FilterAirlineRefundable: card.SelectedFare.Refundable ? 'Non Refundable' : 'Refundable' })
  expect(picked()).toEqual([])
})

test('a round trip is picked way by way, under the title of each', () => {
  const { results, shell, actions } = open()
  results.show(runOf('ROUNDTRIP').at(-1)!)
  expect([shell.root.ModuleName, shell.root.ModuleDetail]).toEqual([
    'NEW DELHI - MUMBAI',
    'Wed, 10 Feb 2027, 2 ADT, 1 INF',
  ])
  // Picking the way out turns to the way back, and the title follows with the cities swapped.
  results.picker.SelectFlight(results.ShowOnwardTrips[0]!)
  expect(results.selectedTrip).toBe('return')
  expect(shell.root.ModuleName).toBe('MUMBAI - NEW DELHI')
  expect(results.picker.complete).toBe(false)
  results.picker.SelectFlight(results.ReturnTrips[0]!)
  results.picker.book()
  const [trips] = actions.book.mock.lastCall!
  expect(trips).toMatchObject([
    { Origin: 'DEL', Segments_Stops: expect.any(String), Flight_Refundable: expect.any(String) },
    { Origin: 'BOM', Refundable_Return: expect.any(String), FlightReturn_FareType: expect.any(String) },
  ])
})

test('the filters of a round trip count the flights of the way on show', () => {
  const { results } = open()
  results.show(runOf('ROUNDTRIP').at(-1)!)
  // The lists are read through functions because every change of the filters replaces them.
  for (const [way, shown] of [
    ['onward', () => results.ShowOnwardTrips],
    ['return', () => results.ReturnTrips],
  ] as const) {
    results.ShowXsTrip(way)
    // The count is taken before the tick: what the entry promises must equal what the list holds
    // afterwards. Counting starts from the list on show, so the way has to be chosen first.
    const count = results.countOf('FilterAirlineTypes', '6E')
    results.toggle('FilterAirlineTypes', '6E')
    expect(shown()).toHaveLength(count)
    // Without this the second way would be counted under the first one's tick.
    results.clearFilters()
  }
})

test('a multi-city trip keeps the picked legs and the one-day choice from leg to leg', async () => {
  const { results, shell, actions } = open()
  const first = runOf('MULTICITY').at(-1)!
  results.show(first)
  results.narrow({ Samedayfilter: true })
  results.toggle('FilterAirlineStops', 'Non-Stop')
  await results.picker.SelectFlight(results.ShowOnwardTrips[0]!)
  // Legs count from 0, so 1 asks for the second.
  expect(actions.OpenTrip).toHaveBeenCalledWith(1)
  // With one leg still unpicked, booking ends in a notice.
  results.picker.book()
  expect(shell.dialogs.notices.map(({ text }) => text)).toEqual([
    'Please select flight for all trips to continue',
  ])
  // The same criteria object with another leg keeps the picks and the one-day choice, while the
  // ticks are cleared.
  results.show(runOf('MULTICITY', first.criteria, 1).at(-1)!)
  expect(results.choices).toMatchObject({ Samedayfilter: true, ticked: { FilterAirlineStops: [] } })
  await results.picker.SelectFlight(results.ShowOnwardTrips[0]!)
  results.picker.book()
  expect(actions.book.mock.lastCall![0]).toMatchObject([{ Origin: 'DEL' }, { Origin: 'BOM' }])
})

test('a leg that is searched again renews its picked flight whole', async () => {
  const { results } = open()
  const first = runOf('MULTICITY').at(-1)!
  results.show(first)
  await results.picker.SelectFlight(results.ShowOnwardTrips[0]!)
  results.show(runOf('MULTICITY', first.criteria, 1).at(-1)!)
  // The first leg comes back under a new search key, and its flights under new flight keys. The
  // picked flight must take both, as its search key is what a question about its fare policy is
  // asked with.
  const again = { ...runOf('MULTICITY', first.criteria).at(-1)!, Search_Key: 'again' }
  results.show({ ...again, onward: again.onward.map((card) => ({ ...card, Flight_Key: 'again' })) })
  expect(results.picker.Trips).toMatchObject([{ Flight_Key: 'again', Search_Key: 'again' }])
})

test('the fares of a picked flight can all be compared, whatever was filtered when it was picked', async () => {
  const { results } = open()
  results.show(runOf('ROUNDTRIP').at(-1)!)
  const hasBoth = ({ FilterShowFare }: FlightCard) =>
    new Set(FilterShowFare.map((fare) => fare.Refundable)).size > 1
  // The fares are read before narrowing, so that their full number is known. The flight has
  // refundable and non-refundable ones, so the filter is bound to hide some.
  const { Card_Key, FilterShowFare } = results.ShowOnwardTrips.find(hasBoth)!
  results.narrow({ FilterAirlineRefundable: 'Refundable' })
  const card = results.ShowOnwardTrips.find((one) => one.Card_Key === Card_Key)!
  await results.picker.SelectFlight(card)
  const [picked] = results.picker.Trips
  expect(picked!.FilterShowFare).toHaveLength(FilterShowFare.length)
  // The picked flight regains all its fares, yet stays at the very fare that its filtered card
  // showed.
  expect(picked!.SelectedFare).toBe(card.SelectedFare)
})

test('the price slider speaks of the prices on the cards', () => {
  const { results } = open()
  results.show(runOf('ONE_WAY').at(-1)!)
  const { minimumPrice: min } = results
  const all = results.ShowOnwardTrips.length
  const priceOn = (card: FlightCard) =>
    CalculatemoreFareAmount(card.SelectedFare.FareDetails[0]!, results.viewer)
  // The slider's lower bound is worked out from every fare, the cards from the one each shows,
  // both for the same viewer; the lowest must agree.
  expect(min).toBe(Math.min(...results.ShowOnwardTrips.map(priceOn)))
  const card = results.ShowOnwardTrips[5]!
  // The upper bound is inclusive: a card priced exactly at it stays.
  results.narrow({ price: { min, max: priceOn(card) } })
  expect(results.ShowOnwardTrips).toContain(card)
  // Raising the lower bound by 500 shuts out at least the cheapest flight, while the upper end
  // stays open.
  results.narrow({ price: { min: min + 500, max: ANY_PRICE } })
  expect(results.ShowOnwardTrips.length).toBeLessThan(all)
})
