import { journeyParts } from '../flight_texts'
import type { ChosenTrip } from '../flight_booking'
import { offerOfFare, type FlightCard, type Segment } from '../search/flight_records'
import { minutesBetween } from '../search/journey_time'

/** A flight picked from the list. */
export type ChosenCard = FlightCard & ChosenTrip

/** Minutes between landing and leaving again on the same day. */
const LEAST_STAY = 180

/** When a journey leaves and lands. */
export interface Timed {
  Segments: readonly Pick<Segment, 'Departure_DateTime' | 'Arrival_DateTime'>[]
}

/** Whether the way back starts too early: before the landing or, on the same day, too soon after it. */
export function departsTooEarly([onward, back]: readonly Timed[], sameDay: boolean) {
  const landing = onward!.Segments.at(-1)!.Arrival_DateTime
  const stay = minutesBetween(landing, back!.Segments[0]!.Departure_DateTime)
  return stay < (sameDay ? LEAST_STAY : 0)
}

/** The supplier whose special fares pair only with each other. */
const SPECIAL_FARES = 18

/** What both flights of a round trip must have when one has it, and what to say about the one that lacks it. */
const pairings: { has(trip: ChosenTrip): boolean; backLacks: string; onwardLacks: string }[] = [
  {
    has: ({ SelectedFare }) => Boolean(SelectedFare.RoundTripSpecialFare),
    backLacks:
      'Your onward flight have roundtrip special discount . Please select return flight with round trip discount to avail the discount',
    onwardLacks:
      'Your return flight have roundtrip special discount . Please select onward flight with round trip discount to avail the discount',
  },
  {
    has: ({ API_Id }) => API_Id === SPECIAL_FARES,
    backLacks:
      'Your onward flight have special fare discount . Please select return flight with special fare discount to avail the discount',
    onwardLacks:
      'Your return flight have special fare discount . Please select onward flight with special fare discount to avail the discount',
  },
]

/** Why two fares cannot be booked together; nothing when they can. */
export function unpairedFares([onward, back]: readonly ChosenTrip[]): string | undefined {
  for (const { has, backLacks, onwardLacks } of pairings)
    if (has(onward!) !== has(back!)) return has(onward!) ? backLacks : onwardLacks
  return undefined
}

/** Whether passengers change the terminal between two flights of one direction. Long journeys are not asked about. */
export const CheckChangeTerminal = (segments: readonly Segment[]) =>
  segments.length <= 3 &&
  journeyParts(segments).some((part) =>
    part.some(({ Origin, Origin_Terminal }, index) => {
      const before = part[index - 1]
      if (!before?.Destination_Terminal || !Origin_Terminal) return false
      // Two airports of one city may name their terminals alike.
      return before.Destination_Terminal !== Origin_Terminal || before.Destination !== Origin
    }),
  )

/**
 * The flight under the name of the offer that brought its chosen fare; nothing when that offer is not known, for
 * the server would price another one.
 */
export function CheckGroupFare(trip: ChosenCard): ChosenCard | undefined {
  const offer = offerOfFare(trip, trip.SelectedFare)
  return offer && { ...trip, ...offer }
}
