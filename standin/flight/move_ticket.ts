import type { Flight, Segment } from '@/flight/search/flight_records'
import type { World } from '../world'
import type { BookedFlight } from './booked_flight'
import { markParts, type BookedPart } from './part_states'
import { priceOfParts } from './ticket_price'

/** What of a booking moves to other flights. */
export interface Move {
  RefNo: string
  parts: BookedPart[]
}

/**
 * Puts new flights, one for each that moves, in the place of the old ones. Whoever moves without the others gets a booking
 * of their own, which `paid` for the change is a part of.
 */
export function moveTicket(world: World, { RefNo, parts }: Move, found: Flight[], paid: number) {
  const booking = world.bookings.find(RefNo, 'flight')
  if (!booking) return
  const { booked, owner, payments } = booking
  const places = [...new Set(parts.map(({ FlightId }) => Number(FlightId) - 1))]
  const flights = places.map((place, index) =>
    replace(
      booked.flights[place]!,
      found[index]!,
      parts.filter(({ FlightId }) => Number(FlightId) === place + 1),
    ),
  )
  const moving = booked.passengers.filter((_, place) =>
    parts.some(({ PassengerId }) => Number(PassengerId) === place + 1),
  )
  if (moving.length === booked.passengers.length) {
    booking.amount += paid
    return places.forEach((place, index) => {
      booked.flights[place] = flights[index]!
      booked.services[place] = []
    })
  }
  markParts(booked, parts, 'Rescheduled')
  const own: BookedFlight = {
    ...booked,
    flights,
    passengers: moving.map((passenger, place) => ({ ...passenger, Pax_Id: place + 1 })),
    services: [],
    pnrs: flights.map(() => `MV${1000 + world.count('moved tickets')}`),
    states: undefined,
    refunds: undefined,
    // The policy names everybody, and stays where it is.
    insurance: undefined,
  }
  const amount = priceOfParts(booking, parts) + paid
  const { mode = '' } = payments[0] ?? {}
  world.bookings.add({
    product: 'flight',
    owner,
    amount,
    state: 'ticketed',
    payments: [{ id: `moved from ${RefNo}`, amount, charge: 0, mode }],
    booked: own,
  })
}

/** The fare stays what was paid. One direction of a special round trip may move without the other. */
function replace(old: Flight, found: Flight, parts: BookedPart[]): Flight {
  const isMoving = (_: Segment, place: number) => parts.some(({ SegmentId }) => SegmentId === place)
  const staying = old.Segments.filter((segment, place) => !isMoving(segment, place))
  const [{ Return_Flight }] = old.Segments.filter(isMoving) as [Segment]
  const moved = staying.length ? found.Segments.map((one) => ({ ...one, Return_Flight })) : found.Segments
  const Segments = Return_Flight ? [...staying, ...moved] : [...moved, ...staying]
  return {
    ...old,
    Segments,
    Flight_Key: found.Flight_Key,
    TravelDate: Segments[0]!.Departure_DateTime.split(' ')[0]!,
  }
}
