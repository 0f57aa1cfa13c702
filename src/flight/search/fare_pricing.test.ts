/*
 * Checks how fares are priced, ordered and offered, by running sample fares through
 * `FindLowestFare`. The table covers which discount is taken off one fare and what its card says;
 * the later tests cover the legs of a multi-city trip, the order of several fares, and fares that
 * cost nothing.
 */
import { expect, test } from 'vitest'
import type { TripType } from '../search_form/search_criteria'
import { FindLowestFare } from './fare_pricing'
import type { CardFare, Deal } from './flight_records'
import { sampleFare } from './sample_flights'

/**
 * The cap has to be there for the type, but pricing a fare does not read it; it matters to swap
 * discounts only.
 */
const pricing = (tripType: TripType = 'ONE_WAY') => ({ tripType, currencySymbol: '₹', maxDiscountCap: 50 })
/**
 * The amount per transaction only has to be above 0 for the deal to count; the amount per
 * passenger is what comes off the price.
 */
const deal = (DealValuePerPax: number, changes: Partial<Deal> = {}): Deal => ({
  DealCode: 'FLY',
  Deal_Key: 'k',
  DealValuePerTransaction: 300,
  DealValuePerPax,
  DisplayInSearch: true,
  HiddenDealCode: false,
  ...changes,
})
/**
 * A fare that already carries a swap discount of 200. A deal of 150 leaves it alone, while one of
 * 250 replaces it together with its message.
 */
const swapped = { PromoFareDiscount: 200, PromoFareMessage: '₹ 200 Instant off', FareDiff: 700 }

// Each order amount starts from 5000 less the commission of 100, so 4900 without a discount. An
// open deal of 150 gives 4750. A deal of 99.5 gives 4800.5, as only the message is rounded. The
// deal with a hidden code also gives 4750, but through `PromoAmount`, so no message appears.
test.for<[string, Partial<CardFare>, TripType, { order: number; shown: number; message: string }]>([
  ['no deal', {}, 'ONE_WAY', { order: 4900, shown: 0, message: '' }],
  [
    'an open deal',
    { DealDetails: [deal(150)] },
    'ONE_WAY',
    { order: 4750, shown: 0, message: '₹ 150 Instant off' },
  ],
  [
    'half a rupee',
    { DealDetails: [deal(99.5)] },
    'ONE_WAY',
    { order: 4800.5, shown: 0, message: '₹ 100 Instant off' },
  ],
  [
    'a deal to show but not to name',
    { DealDetails: [deal(150, { HiddenDealCode: true })] },
    'MULTICITY',
    { order: 4750, shown: 150, message: '' },
  ],
  [
    'a hidden deal',
    { DealDetails: [deal(150, { HiddenDealCode: true, DisplayInSearch: false })] },
    'ONE_WAY',
    { order: 4900, shown: 0, message: '' },
  ],
  [
    'a larger swap discount',
    { ...swapped, DealDetails: [deal(150)] },
    'ONE_WAY',
    { order: 4700, shown: 0, message: '₹ 200 Instant off' },
  ],
  [
    'a smaller swap discount',
    { ...swapped, DealDetails: [deal(250)] },
    'ONE_WAY',
    { order: 4650, shown: 0, message: '₹ 250 Instant off' },
  ],
  [
    'a deal on a round trip',
    { DealDetails: [deal(150)] },
    'ROUNDTRIP',
    { order: 4900, shown: 0, message: '' },
  ],
  [
    'a swap discount on a round trip',
    swapped,
    'SPECIALROUNDTRIP',
    { order: 4700, shown: 0, message: '₹ 200 Instant off' },
  ],
])('a fare of 5000 with %s', ([, changes, tripType, { order, shown, message }]) => {
  const fare = sampleFare('A', { Total_Amount: 5000, Gross_Commission: 100 }, changes)
  const [priced] = FindLowestFare([fare], pricing(tripType)).Fares
  expect(priced!.FareDetails[0]).toMatchObject({ OrderFareAmount: order, PromoAmount: shown })
  expect(priced!.PromoFareMessage).toBe(message)
})

// Leg 0 counts like no leg at all and keeps the deal: 5000 - 150 = 4850. Both rounds price the
// same `fare` object, so this also relies on pricing a copy; otherwise the discount of the first
// leg would still be on the second.
test('of the legs of a multi-city trip only the first has its deal taken off', () => {
  const fare = sampleFare('A', { Total_Amount: 5000 }, { DealDetails: [deal(150)] })
  const prices = [0, 1].map((leg) => FindLowestFare([fare], { ...pricing('MULTICITY'), leg }).Fares[0]!)
  expect(prices.map(({ FareDetails }) => FareDetails[0]!.OrderFareAmount)).toEqual([4850, 5000])
  expect(prices[1]!.PromoFareMessage).toBe('')
})

// B costs 4500 - 10 = 4490, the same as C, and stays ahead of it. The second A is dropped although
// it costs 100, because repeated ids go before the sorting. The hidden D keeps its place in
// `Fares` and is missing only from `FilterShowFare`.
test('the cheapest fare comes first, equals as they came, each id once', () => {
  const fares = [
    sampleFare('A', { Total_Amount: 5000 }),
    sampleFare('B', { Total_Amount: 4500, Gross_Commission: 10 }),
    sampleFare('C', { Total_Amount: 4490 }),
    sampleFare('A', { Total_Amount: 100 }),
    sampleFare('D', { Total_Amount: 4000 }, { Hide_Fare: true }),
  ]
  const { Fares, FilterShowFare } = FindLowestFare(fares, pricing())
  expect(Fares.map(({ Fare_Id }) => Fare_Id)).toEqual(['D', 'B', 'C', 'A'])
  expect(FilterShowFare.map(({ Fare_Id }) => Fare_Id)).toEqual(['B', 'C', 'A'])
})

// A price of 0 sorts to the front, where the fare is marked hidden if another stands beside it.
// Alone it stays on offer.
test('a fare without a price is offered only when there is no other', () => {
  const free = sampleFare('free', { Total_Amount: 0 })
  const shown = (...fares: CardFare[]) =>
    FindLowestFare(fares, pricing('ROUNDTRIP')).FilterShowFare.map(({ Fare_Id }) => Fare_Id)
  expect(shown(free, sampleFare('A'))).toEqual(['A'])
  expect(shown(free)).toEqual(['free'])
})
