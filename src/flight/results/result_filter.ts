import { CalculatemoreFareAmount, type FareViewer } from '../fare_sums'
import { selectFare } from '../search/fare_pricing'
import type { CardFare, FlightCard, SearchRun } from '../search/flight_records'
import {
  facetNames,
  perFacet,
  tickKey,
  type FacetName,
  type ListedFlight,
  type ListName,
  type PerFacet,
} from './flight_facts'

type Refundability = 'Refundable' | 'Non Refundable'

/** What the traveller has narrowed the lists to. */
export interface FilterChoices {
  /** The ticked entries of each facet; within one they are alternatives. */
  ticked: PerFacet<string[]>
  FilterAirlineRefundable: Refundability | null
  Samedayfilter: boolean
  /** The lowest and the highest price to show; nothing while the slider stands open. */
  price: { min: number; max: number } | null
}

export const noChoices = (): FilterChoices => ({
  ticked: perFacet(() => []),
  FilterAirlineRefundable: null,
  Samedayfilter: false,
  price: null,
})

export const isNarrowed = ({ ticked, ...others }: FilterChoices) =>
  Object.values(ticked).some(({ length }) => length) || Object.values(others).some(Boolean)

export interface FilteredList {
  cards: FlightCard[]
  /** How many flights each entry would show beside the other facets' choices, by its key. */
  counts: PerFacet<Map<string, number>>
  /** The same for the refundability. */
  refundable: number
}

/**
 * The flights that pass every choice, in the list's order; prices as the viewer sees them. `fareOf` names the
 * fare that the traveller took for a flight, if any.
 */
export function filterFlights(
  flights: readonly ListedFlight[],
  choices: FilterChoices,
  list: ListName,
  viewer: FareViewer,
  fareOf: (card: FlightCard) => string | undefined = () => undefined,
): FilteredList {
  const { price, Samedayfilter, FilterAirlineRefundable: refundability } = choices
  const wanted = perFacet((facet) => wantedKeys(facet, choices.ticked[facet], flights, list))
  const result: FilteredList = { cards: [], counts: perFacet(() => new Map()), refundable: 0 }
  const affordable = (fare: CardFare | undefined) => {
    if (!fare || !price) return Boolean(fare)
    const amount = CalculatemoreFareAmount(fare.FareDetails[0]!, viewer)
    return amount >= price.min && amount <= price.max
  }

  for (const { card, facts } of flights) {
    if (Samedayfilter && !facts.sameDay) continue
    const failed = facetNames.filter((facet) => {
      const keys = wanted[facet]
      return keys && !facts.keys[facet].some((key) => keys.has(key))
    })
    if (failed.length > 1) continue
    if (!failed.length && affordable(card.FilterShowFare.find(({ Refundable }) => Refundable)))
      result.refundable++

    const offered = withFares(card, refundability, fareOf(card))
    if (!offered || !affordable(offered.FilterShowFare[0])) continue
    if (!failed.length) result.cards.push(offered)
    for (const facet of failed.length ? failed : facetNames)
      for (const key of new Set(facts.keys[facet]))
        result.counts[facet].set(key, (result.counts[facet].get(key) ?? 0) + 1)
  }
  return result
}

/** The card with only the fares of one refundability and the given one of them chosen; nothing without a fare. */
export function withFares<Card extends FlightCard>(
  card: Card,
  refundability: Refundability | null,
  fareId?: string,
): Card | undefined {
  const fits = (fare: CardFare) => !refundability || fare.Refundable === (refundability === 'Refundable')
  const FilterShowFare = refundability ? card.FilterShowFare.filter(fits) : card.FilterShowFare
  const SelectedFare = FilterShowFare.find(({ Fare_Id }) => Fare_Id === fareId) ?? FilterShowFare[0]
  if (!SelectedFare || (!refundability && SelectedFare === card.SelectedFare)) return SelectedFare && card
  return {
    ...card,
    Fares: card.Fares.filter(fits),
    FilterShowFare,
    ...selectFare(SelectedFare),
  }
}

/**
 * Gives flights as a run has them now: with the discounts and offers that have come in since, and still with the fare
 * that each one shows.
 */
export function asFoundNow({ onward, return: back }: SearchRun, refundability: Refundability | null = null) {
  const found = new Map([...onward, ...back].map((card) => [card.Card_Key, card]))
  return <Card extends FlightCard>(card: Card): Card => {
    const now = found.get(card.Card_Key)
    return now ? { ...card, ...withFares(now, refundability, card.SelectedFare.Fare_Id) } : card
  }
}

/**
 * The keys of which a flight must have one; nothing when the facet lets every flight pass. The choices of
 * places come from both lists of a round trip: those that no flight of a list has do not concern it.
 */
function wantedKeys(facet: FacetName, ticked: string[], flights: readonly ListedFlight[], list: ListName) {
  let keys = ticked.map((entry) => tickKey(facet, entry, list))
  if (/City|Terminals/.test(facet))
    keys = keys.filter((key) => flights.some(({ facts }) => facts.keys[facet].includes(key)))
  return keys.length ? new Set([...keys, '']) : null
}
