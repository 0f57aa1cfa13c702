/*
 * Sends cards built by `cardOf` through `factsOf` and `filterFlights`, then compares the cards,
 * counts and refundable total that come out. The `filter` helper joins these steps and fills in
 * the choices that a test leaves out. The cards at the top are shared between tests, so filtering
 * must leave its input unchanged. Two tests call `factsOf` directly, for layovers and stop labels.
 */
import { describe, expect, test } from 'vitest'
import type { FlightCard } from '../search/flight_records'
import type { TripType } from '../search_form/search_criteria'
import { cardOf } from './card_fixture'
import { factsOf, type FacetName, type ListName } from './flight_facts'
import { filterFlights, noChoices, type FilterChoices } from './result_filter'

interface Question {
  cards: FlightCard[]
  ticked?: Partial<Record<FacetName, string[]>>
  choices?: Partial<FilterChoices>
  tripType?: TripType
  list?: ListName
}

const filter = ({ cards, ticked, choices, tripType = 'ONE_WAY', list = 'onward' }: Question) => {
  const all = { ...noChoices(), ...choices }
  const flights = cards.map((card) => ({ card, facts: factsOf(card, tripType, list) }))
  // `ticked` is merged one level deeper, since a facet that a test leaves out must still be an
  // empty list.
  return filterFlights(flights, { ...all, ticked: { ...all.ticked, ...ticked } }, list, {
    tripType,
    agent: false,
  })
}

/**
 * 06:00 ends one window and starts the next; both bounds count, so it has two keys.
 */
const direct = cardOf(['DEL 06:00 BOM 08:10'], { airline: '6E', terminals: ['T1', 'T2'] })
/**
 * 23:59 still lies before the "25:00" that ends the night. Landing a day later fails the same-day
 * choice, and the empty terminal becomes the key "" that fits every tick.
 */
const evening = cardOf(['DEL 23:59 BOM 02:10+1'], { airline: 'AI', terminals: ['', 'T2'] })
const landing = cardOf(['DEL 09:00 BOM 12:00'], { airline: 'AI', stopOvers: { 0: ['JAI'] } })
/**
 * Two segments and a stop on the first: the label is "1 Stop", but the keys are "1 Stop" and "1
 * Change", so either tick finds it.
 */
const change = cardOf(['DEL 09:00 JAI 10:00', 'JAI 11:00 BOM 13:00'], { stopOvers: { 0: ['AGR'] } })
const twoChanges = cardOf(['DEL 09:00 DXB 10:00', 'DXB 11:00 DOH 13:00', 'DOH 14:00 LHR 20:00'])
/**
 * With more than three segments a direction gives no layover keys, so ticking B does not find this
 * card.
 */
const longWay = cardOf(['A 01:00 B 02:00', 'B 03:00 C 04:00', 'C 05:00 D 06:00', 'D 07:00 E 08:00'])
const all = [direct, evening, landing, change]

// "BOMBAY(BOM)" finds cards of "City BOM" because the onward list compares only the code in
// brackets.
test.each<[string, Question, FlightCard[]]>([
  ['nothing chosen', { cards: all }, all],
  ['either airline', { cards: all, ticked: { FilterAirlineTypes: ['AI', '6E'] } }, all],
  [
    'an airline and no stop',
    { cards: all, ticked: { FilterAirlineTypes: ['AI'], FilterAirlineStops: ['Non-Stop'] } },
    [evening],
  ],
  [
    'a change takes flights that also land on the way',
    { cards: all, ticked: { FilterAirlineStops: ['1 Change'] } },
    [change],
  ],
  ['a stop', { cards: all, ticked: { FilterAirlineStops: ['1 Stop'] } }, [landing, change]],
  [
    'a full hour belongs to both windows',
    { cards: all, ticked: { selection_Oneway: ['00 - 06'] } },
    [direct],
  ],
  ['the night', { cards: all, ticked: { selection_Oneway: ['18 - 25'] } }, [evening]],
  [
    'a flight without a terminal fits every terminal',
    {
      cards: [direct, evening, cardOf(['DEL 07:00 BOM 09:00'], { terminals: ['T3', 'T2'] })],
      ticked: { FilterDepartTerminals: ['T1'] },
    },
    [direct, evening],
  ],
  ['one day only', { cards: all, choices: { Samedayfilter: true } }, [direct, landing, change]],
  [
    'layovers',
    {
      cards: [...all, twoChanges, longWay],
      ticked: { FilterLayerCity: ['City DOH(DOH)', 'City DXB(DXB)', 'City B(B)'] },
    },
    [twoChanges],
  ],
  ['an airport by its code', { cards: all, ticked: { FilterArrivalCity: ['BOMBAY(BOM)'] } }, all],
  [
    'a whole price limit hides a fraction above it',
    {
      cards: [cardOf(['A 01:00 B 02:00'], { fares: [540.5] }), direct],
      choices: { price: { min: 500, max: 540 } },
    },
    [],
  ],
])('%s', (_, question, expected) => expect(filter(question).cards).toEqual(expected))

describe('refundability', () => {
  // The fares become F0 at 4000, not refundable, and F1 at 4600 and F2 at 5200, both refundable.
  const mixed = cardOf(['DEL 10:00 BOM 12:00'], { fares: [4000, -4600, -5200] })
  const none = cardOf(['DEL 11:00 BOM 13:00'], { fares: [3900] })

  test('keeps the fitting fares of a flight, shows the cheapest of them and leaves the run alone', () => {
    const [card, ...others] = filter({
      cards: [mixed, none],
      choices: { FilterAirlineRefundable: 'Refundable' },
    }).cards
    expect(others).toEqual([])
    expect(card!.SelectedFare.FareDetails[0]!.Total_Amount).toBe(4600)
    expect(card!.FilterShowFare).toHaveLength(2)
    expect(mixed.FilterShowFare).toHaveLength(3)
  })

  test('never brings out a fare that is not offered', () => {
    // `Fares` still holds the refundable ones; only `FilterShowFare` is cut to the 4000 fare, and
    // the filter picks from that.
    const hidden = { ...mixed, FilterShowFare: mixed.FilterShowFare.slice(0, 1) }
    expect(filter({ cards: [hidden], choices: { FilterAirlineRefundable: 'Refundable' } }).cards).toEqual([])
  })

  test('the price limit is for the fare that is shown', () => {
    // 4500 lies between the cheapest fare, 4000, and the cheapest refundable one, 4600.
    const choices: Partial<FilterChoices> = {
      FilterAirlineRefundable: 'Refundable',
      price: { min: 0, max: 4500 },
    }
    expect(filter({ cards: [mixed], choices }).cards).toEqual([])
    // The card itself passes at 4000 here, but the refundable count tests the 4600 fare and stays
    // at 0.
    expect(filter({ cards: [mixed], choices: { price: choices.price } }).refundable).toBe(0)
  })
})

describe('a special round trip', () => {
  const ask = (card: FlightCard, ticked: Question['ticked']) =>
    filter({ cards: [card], ticked, tripType: 'SPECIALROUNDTRIP' }).cards.length

  test('must leave in one window both ways and stop alike', () => {
    // Out at 07:00 without a stop, back at 19:00 with a change: no window holds both departures
    // and the stop labels differ, so both facets have no keys and no tick can match.
    const split = cardOf(['DEL 07:00 BOM 09:00', 'BOM 19:00 JAI 20:00', 'JAI 21:00 DEL 22:00'], {
      wayBack: 1,
    })
    expect(ask(split, { selection_Oneway: ['06 - 12', '18 - 25'] })).toBe(0)
    expect(ask(split, { FilterAirlineStops: ['Non-Stop', '1 Change'] })).toBe(0)
    const alike = cardOf(['DEL 07:00 BOM 09:00', 'BOM 11:00 DEL 13:00'], { wayBack: 1 })
    expect(ask(alike, { selection_Oneway: ['06 - 12'], FilterAirlineStops: ['Non-Stop'] })).toBe(1)
  })

  test('has no layover where it turns round', () => {
    // Each direction drops its own last landing from the layovers, so BOM, where the way out ends,
    // is not one.
    const there = cardOf(['DEL 07:00 BOM 09:00', 'BOM 11:00 DEL 13:00'], { wayBack: 1 })
    expect(factsOf(there, 'SPECIALROUNDTRIP', 'onward').entries.FilterLayerCity).toEqual([])
  })
})

describe('the return list', () => {
  const back = cardOf(['BOM 09:00 DEL 11:00'], { terminals: ['T2', 'T1'] })
  const ask = (ticked: Question['ticked']) =>
    filter({ cards: [back], ticked, tripType: 'ROUNDTRIP', list: 'return' }).cards.length

  test('heeds only the places that it has, and no departure times', () => {
    // No return flight has T3 or the arrival city "CITY BOM", so both ticks are dropped instead of
    // emptying the list.
    expect(ask({ FilterDepartTerminals: ['T3'], FilterArrivalCity: ['CITY BOM(BOM)'] })).toBe(1)
    expect(ask({ selection_Oneway: ['18 - 25'] })).toBe(1)
    // An airline is not a place, so its tick stands even when no flight in the list has it.
    expect(ask({ FilterAirlineTypes: ['AI'] })).toBe(0)
  })

  test('tells a change from a stop by the number of flights', () => {
    // The onward list would call this "1 Stop" because of AGR; the return list counts segments
    // only.
    const stopping = cardOf(['BOM 09:00 JAI 10:00', 'JAI 11:00 DEL 12:00'], { stopOvers: { 0: ['AGR'] } })
    expect(factsOf(stopping, 'ROUNDTRIP', 'return').stops).toEqual(['1 Change'])
  })
})

test('each entry counts the flights that it would show beside the other sections', () => {
  // A flight that fails one facet is counted for that facet alone: `direct` under "6E", `landing`
  // under "1 Stop". `evening` passes and counts in both; `change` fails both and counts nowhere.
  const { counts } = filter({
    cards: all,
    ticked: { FilterAirlineTypes: ['AI'], FilterAirlineStops: ['Non-Stop'] },
  })
  expect(Object.fromEntries(counts.FilterAirlineTypes)).toEqual({ '6E': 1, AI: 1 })
  expect(Object.fromEntries(counts.FilterAirlineStops)).toEqual({ 'Non-Stop': 1, '1 Stop': 1 })
})
