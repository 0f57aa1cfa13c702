/*
 * Checks the search answer at a fixed moment through one helper, which asks as a given thread and
 * lets a test replace parts of the request. The first test compares two threads on one route, the
 * second a special round trip with a plain one.
 */
import { expect, test } from 'vitest'
import { searchAnswer, type SearchRequest } from './search_answer'

const now = new Date('2027-01-10T06:00:00Z')
/**
 * The thread's number doubles as its inventory, so two threads differ in their keys as well as in
 * their fares.
 */
const ask = (InventoryType: number, more: Partial<SearchRequest> = {}) =>
  searchAnswer(
    {
      ThreadIndex: InventoryType,
      InventoryType,
      Adult_Count: 1,
      Child_Count: 0,
      Infant_Count: 1,
      Class_Of_Travel: 'ECONOMY',
      Booking_Type: 'ONE_WAY',
      TripInfo: [{ Origin: 'DEL', Destination: 'BOM', TravelDate: '02/15/2027' }],
      ...more,
    },
    'run-1',
    now,
  )

test('the same search finds the same flights, from several threads with fares of their own', () => {
  expect(ask(0)).toEqual(ask(0))
  const retail = ask(0).TripDetails[0]!.Flights
  const coupon = ask(5).TripDetails[0]!.Flights
  const numbers = new Set(retail.map(({ Flight_Numbers }) => Flight_Numbers))
  expect(retail.length).toBeGreaterThan(300)
  expect(coupon.filter(({ Flight_Numbers }) => numbers.has(Flight_Numbers)).length).toBeGreaterThan(100)
  // Flight numbers, first departure and Fare_Id together must name one fare across both threads; a
  // repeat would make the set smaller than the list.
  const fares = [...retail, ...coupon].flatMap(({ Flight_Numbers, Segments, Fares }) =>
    Fares.map(({ Fare_Id }) => [Flight_Numbers, Segments[0]!.Departure_DateTime, Fare_Id].join()),
  )
  expect(new Set(fares).size).toBe(fares.length)
})

test('a special round trip holds both directions in one flight', () => {
  const TripInfo = [
    { Origin: 'MAA', Destination: 'DXB', TravelDate: '02/15/2027' },
    { Origin: 'DXB', Destination: 'MAA', TravelDate: '02/20/2027' },
  ]
  const { TripDetails } = ask(0, { Booking_Type: 'SPECIALROUNDTRIP', TripInfo })
  expect(TripDetails).toHaveLength(1)
  const { Segments } = TripDetails[0]!.Flights[0]!
  expect(Segments[0]).toMatchObject({ Origin: 'MAA', Return_Flight: false })
  expect(Segments.at(-1)).toMatchObject({ Destination: 'MAA', Return_Flight: true })
  expect(ask(0, { Booking_Type: 'ROUNDTRIP', TripInfo }).TripDetails).toHaveLength(2)
})
