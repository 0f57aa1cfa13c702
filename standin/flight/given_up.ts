import type { BookedFlight } from './booked_flight'

/** A passenger on a segment, counted as the booking's record does: flights and passengers from 1, segments from 0. */
export interface GivenUp {
  FlightId: string
  SegmentId: number
  PassengerId: string
}

const keyOf = ({ FlightId, SegmentId, PassengerId }: GivenUp) => [FlightId, SegmentId, PassengerId].join('.')

export function markGivenUp(booked: BookedFlight, entries: GivenUp[], status: 'Cancelled' | 'Tocancel') {
  booked.givenUp ??= {}
  for (const entry of entries) booked.givenUp[keyOf(entry)] = status
}

/** Every passenger on every segment. */
export const everythingOf = ({ flights, passengers }: BookedFlight): GivenUp[] =>
  flights.flatMap(({ Segments }, flight) =>
    Segments.flatMap((_, SegmentId) =>
      passengers.map((_, place) => ({
        FlightId: String(flight + 1),
        SegmentId,
        PassengerId: String(place + 1),
      })),
    ),
  )

/** How a flight, a segment or a passenger of it stands once all of that has been given up; nothing before. */
export function givenUpState(booked: BookedFlight, flight: number, part: Partial<GivenUp> = {}) {
  const meant = { ...part, FlightId: String(flight + 1) }
  const states = everythingOf(booked)
    .filter((entry) => keyOf({ ...entry, ...meant }) === keyOf(entry))
    .map((entry) => booked.givenUp?.[keyOf(entry)])
  if (!states.every(Boolean)) return undefined
  return states.includes('Tocancel') ? 'Tocancel' : 'Cancelled'
}
