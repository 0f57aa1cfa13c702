import type { FlightCard } from '../search/flight_records'

/** The pairs of the sort section: options 1 and 2, 3 and 4 and so on; the second turns the order round. */
export const sortPairs: {
  heading: string
  labels: [string, string]
  key: (card: FlightCard) => number | string
}[] = [
  {
    heading: 'Price',
    labels: ['Cheapest', 'Highest'],
    key: ({ SelectedFare }) => SelectedFare.FareDetails[0]!.OrderFareAmount ?? 0,
  },
  { heading: 'Departure Time', labels: ['Earliest', 'Latest'], key: (card) => card.Departure_DateTime },
  { heading: 'Arrival Time', labels: ['Earliest', 'Latest'], key: (card) => card.Arrival_DateTime },
  { heading: 'Duration', labels: ['Shorter', 'Longer'], key: (card) => card.DurationTime },
]

interface SortChoice {
  /** The option that the list follows: the one touched last. */
  order: number
  /** The ticked options, at most one of each pair. */
  ticked: number[]
}

export const cheapestFirst = (): SortChoice => ({ order: 1, ticked: [1] })

/** The sort after a touch on an option. The list follows it, also when it loses its tick. */
export function RadioAction({ ticked }: SortChoice, option: number): SortChoice {
  const rest = ticked.filter((other) => other !== option)
  if (rest.length === ticked.length) {
    const partner = option % 2 ? option + 1 : option - 1
    return { order: option, ticked: [...rest.filter((other) => other !== partner), option] }
  }
  return option === 2 ? { order: 1, ticked: [...rest, 1] } : { order: option, ticked: rest }
}

/** Flights that are alike keep their order. */
export function sortCards(cards: readonly FlightCard[], option: number): FlightCard[] {
  const { key } = sortPairs[Math.ceil(option / 2) - 1]!
  const direction = option % 2 ? 1 : -1
  const keyed = cards.map((card) => ({ card, key: key(card) }))
  keyed.sort((a, b) => (a.key < b.key ? -direction : a.key > b.key ? direction : 0))
  return keyed.map(({ card }) => card)
}
