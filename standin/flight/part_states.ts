import { partStates, type BookedFlight, type PartState } from './booked_flight'

/** A passenger on a segment, counted as the booking's record does: flights and passengers from 1, segments from 0. */
export interface BookedPart {
  FlightId: string
  SegmentId: number
  PassengerId: string
}

const keyOf = ({ FlightId, SegmentId, PassengerId }: BookedPart) =>
  [FlightId, SegmentId, PassengerId].join('.')

export function markParts(booked: BookedFlight, entries: BookedPart[], state: PartState) {
  booked.states ??= {}
  for (const entry of entries) booked.states[keyOf(entry)] = state
}

/** Every passenger on every segment. */
export const everythingOf = ({ flights, passengers }: BookedFlight): BookedPart[] =>
  flights.flatMap(({ Segments }, flight) =>
    Segments.flatMap((_, SegmentId) =>
      passengers.map((_, place) => ({
        FlightId: String(flight + 1),
        SegmentId,
        PassengerId: String(place + 1),
      })),
    ),
  )

/** The same without what has moved to a booking of its own, with its price. */
export const stayingOf = (booked: BookedFlight) =>
  everythingOf(booked).filter((entry) => booked.states?.[keyOf(entry)] !== 'Rescheduled')

/** How a flight, a segment or a passenger of it stands once all of that has changed; nothing before. */
export function stateOf(booked: BookedFlight, flight: number, part: Partial<BookedPart> = {}) {
  const meant = { ...part, FlightId: String(flight + 1) }
  const states = everythingOf(booked)
    .filter((entry) => keyOf({ ...entry, ...meant }) === keyOf(entry))
    .map((entry) => booked.states?.[keyOf(entry)])
  return states.every(Boolean) ? partStates.find((state) => states.includes(state)) : undefined
}
