import { toList } from '@/shell/outside_values'
import type { SearchCriteria } from '../search_form/search_criteria'
import { legsOf, travelType } from './air_search_request'
import { orderFares, selectFare, setPrice, type Pricing } from './fare_pricing'
import { CheckPromoMessage } from './fare_swap'
import type {
  AirSearchResponse,
  CardFare,
  Flight,
  FlightCard,
  Rating,
  ResponseHeader,
  SearchRun,
} from './flight_records'
import { Duration } from './journey_time'
import { readFlight, type ReadFlight } from './read_flight'

/** A run while its answers come in. */
export interface OpenRun extends SearchRun {
  readonly pricing: Pricing & RunPricing
  /** Requests without an answer. */
  readonly outstanding: number
  /** The flights of both directions, by card key, also those without a fare to show. */
  readonly merged: readonly [onward: Merged, back: Merged]
  readonly ratings: readonly RatingsOfAnswer[]
}

interface RatingsOfAnswer {
  request: number
  byNumber: ReadonlyMap<string, Rating>
}

export interface RunPricing extends Omit<Pricing, 'tripType' | 'leg'> {
  /** Signed-in users see the fares that are hidden from guests. */
  signedIn: boolean
}

/** What came of one request of a run. */
export interface ThreadResult {
  /** Its place among the run's requests, which decides the order of equals. */
  request: number
  response?: AirSearchResponse
  ratings?: readonly Rating[]
  /** A supplier's failure. */
  error?: ResponseHeader
  /** No answer, or none that can be read. */
  failed?: boolean
}

/** An offer of a flight, with its fares priced. */
interface OfferedFlight {
  request: number
  position: number
  flight: ReadFlight
}

interface MergedFlight {
  offers: readonly OfferedFlight[]
  /** Nothing while no fare can be shown. */
  card: FlightCard | null
}

type Merged = ReadonlyMap<string, MergedFlight>

let lastToken = 0

/** A run that waits for the answers to its requests. */
export function startRun(
  criteria: SearchCriteria,
  leg: number,
  requests: number,
  pricing: RunPricing,
): OpenRun {
  return {
    token: ++lastToken,
    criteria,
    tripType: criteria.tripType,
    travelType: travelType(criteria, leg),
    leg,
    onward: [],
    return: [],
    Search_Key: '',
    complete: requests === 0,
    error: null,
    failed: false,
    pricing: { ...pricing, tripType: criteria.tripType, leg },
    outstanding: requests,
    merged: [new Map(), new Map()],
    ratings: [],
  }
}

/**
 * The run with one more request settled. Whatever order the answers come in, the cards are the same in the end:
 * one for each flight, with the fares of all its offers.
 */
export function addResult(
  run: OpenRun,
  { request, response, ratings = [], error, failed = false }: ThreadResult,
): OpenRun {
  const outstanding = run.outstanding - 1
  const next = { ...run, outstanding, complete: outstanding <= 0, failed: run.failed || failed }
  if (error) next.error = { ...error, Error_InnerException: innerExceptions(run.error, error) }
  if (response) next.Search_Key = response.Search_Key
  if (ratings.length) {
    const byNumber = new Map(ratings.map((rating) => [rating.FlightNumber, rating]))
    next.ratings = [...run.ratings, { request, byNumber }].sort((a, b) => a.request - b.request)
  }
  // Ratings concern cards that are there already.
  const all = ratings.length > 0
  const merge = (direction: 0 | 1) =>
    CompareTrips(run.merged[direction], offersIn(next, response, request, direction), next, all)
  next.merged = [merge(0), merge(1)]
  next.onward = cardsOf(next.merged[0])
  next.return = cardsOf(next.merged[1])
  return next
}

const innerExceptions = (...errors: (ResponseHeader | null)[]) =>
  errors.map((error) => error?.Error_InnerException ?? '').join('')

function offersIn(
  run: OpenRun,
  response: AirSearchResponse | undefined,
  request: number,
  direction: number,
): OfferedFlight[] {
  if (direction === 1 && run.tripType !== 'ROUNDTRIP') return []
  const flights = toList(response?.TripDetails?.[direction]?.Flights)
  return flights.flatMap((sent, position) => {
    const flight = readFlight(sent)
    if (!flight || (run.criteria.directOnly && !isDirect(flight, run))) return []
    for (const fare of flight.Fares) {
      // Guests see only the fares that are marked as open to them.
      fare.Hide_Fare = !run.pricing.signedIn && fare.Hide_Fare !== false
      setPrice(fare, run.pricing)
    }
    return { request, position, flight }
  })
}

/** One flight without a landing on its way, for each direction or leg that the card holds. */
function isDirect({ Segments }: Flight, { criteria, tripType, leg }: OpenRun): boolean {
  const parts = tripType === 'SPECIALROUNDTRIP' ? 2 : legsOf(criteria, leg).length
  return Segments.length === parts && Segments.every(({ Stop_Over }) => !Stop_Over?.length)
}

function CompareTrips(merged: Merged, offers: OfferedFlight[], run: OpenRun, all: boolean): Merged {
  const next = new Map(merged)
  const touched = new Set<string>(all ? next.keys() : [])
  for (const offer of offers) {
    const key = cardKey(offer.flight)
    next.set(key, { offers: [...(next.get(key)?.offers ?? []), offer], card: null })
    touched.add(key)
  }
  for (const key of touched) {
    const sorted = [...next.get(key)!.offers].sort(inRequestOrder)
    next.set(key, { offers: sorted, card: cardOf(key, sorted, run) })
  }
  if (run.complete)
    for (const [key, { offers, card }] of next)
      if (card) next.set(key, { offers, card: withSwapDiscounts(card, run) })
  return next
}

/** The discounts depend on all fares of a flight, so they come at the end of the run. */
function withSwapDiscounts(card: FlightCard, { pricing }: OpenRun): FlightCard {
  const swapped = CheckPromoMessage(card.Airline_Code, card.Fares, pricing)
  if (swapped === card.Fares) return card
  const ordered = orderFares(swapped)
  return { ...card, ...ordered, ...selectFare(ordered.FilterShowFare[0]!) }
}

const inRequestOrder = (a: OfferedFlight, b: OfferedFlight) =>
  a.request - b.request || a.position - b.position

/** Flights are the same when they carry the same numbers at the same times, connections included. */
const cardKey = ({ Airline_Code, Flight_Numbers, Segments }: Flight) =>
  [Airline_Code, Flight_Numbers, ...Segments.map(({ Departure_DateTime }) => Departure_DateTime)].join('|')

/** Sorts behind every duration. */
const LAST = '~'

function cardOf(key: string, found: readonly OfferedFlight[], run: OpenRun): FlightCard | null {
  const offers = withoutRepeats(found)
  const { flight } = offers[0]!
  const pooled: CardFare[] = []
  const { Fares, FilterShowFare } = orderFares(pooled.concat(...offers.map((offer) => offer.flight.Fares)))
  const [SelectedFare] = FilterShowFare
  if (!SelectedFare) return null

  const { Segments } = flight
  const special = run.tripType === 'SPECIALROUNDTRIP'
  const duration = Duration(Segments)
  const number = flight.Flight_Numbers.split('-')[0]!
  return {
    Card_Key: key,
    // Those that were dropped, too: the server may swap fares among all of them.
    Offers: found.map((offer) => identity(offer.flight)),
    isGroupParent: offers.length > 1,
    FilterShowFare,
    ...selectFare(SelectedFare),
    Departure_DateTime: Segments[0]!.Departure_DateTime.split(' ')[1]!,
    Arrival_DateTime: Segments.at(-1)!.Arrival_DateTime.split(' ')[1]!,
    Duration: duration,
    DurationTime: duration || LAST,
    SplDuration: special ? Duration(Segments.filter(({ Return_Flight }) => !Return_Flight)) : duration,
    SplRTDuration: special ? Duration(Segments.filter(({ Return_Flight }) => Return_Flight)) : '',
    RatingFlight: run.ratings.flatMap(({ byNumber }) => byNumber.get(number) ?? []),
    ...flight,
    Fares,
  }
}

/** A thread that repeats another one's offer adds nothing. */
function withoutRepeats(found: readonly OfferedFlight[]) {
  const first = new Map<string, number>()
  return found.filter(({ request, flight: { Flight_Id } }) => {
    if (!first.has(Flight_Id)) first.set(Flight_Id, request)
    return first.get(Flight_Id) === request
  })
}

const identity = ({ Flight_Id, Flight_Key, InventoryType, Filler, Filler1 }: Flight) => ({
  Flight_Id,
  Flight_Key,
  InventoryType,
  Filler,
  Filler1,
})

/** Cheapest first; what costs the same stands in the order of the requests. */
function cardsOf(merged: Merged): FlightCard[] {
  const shown = [...merged.values()].filter(({ card }) => card)
  const price = ({ card }: MergedFlight) => card!.SelectedFare.FareDetails[0]!.OrderFareAmount!
  shown.sort((a, b) => price(a) - price(b) || inRequestOrder(a.offers[0]!, b.offers[0]!))
  return shown.map(({ card }) => card!)
}
