import type { Flight } from '@/flight/search/flight_records'
import type { Booking } from '../world'
import { fareOf, paidFare, type BookedFlight } from './booked_flight'
import { seatPrice } from './cabins'
import type { BookedPart } from './part_states'

/** What each traveller's part of a booking has cost, so that the parts together are what was paid. */

const cents = (amount: number) => Math.round(amount * 100)

/** The next of equal shares: together they are the whole, to the last hundredth. */
const shareOf = (whole: number, shares: number, place: number) =>
  Math.floor((whole * (place + 1)) / shares) - Math.floor((whole * place) / shares)

/** Seats are ordered without their price. */
const servicePrice = (flight: Flight, service: object) => {
  const { SSR_Key, Total_Amount } = service as { SSR_Key: string; Total_Amount?: number | string }
  return Number(Total_Amount ?? seatPrice(flight, SSR_Key))
}

/** The fare, and the traveller's own services. */
function ownPrice({ flights, passengers, services, byAgent }: BookedFlight, index: number, place: number) {
  const flight = flights[index]!
  const own = (services[index] ?? []).filter((one) => 'Pax_Id' in one && one.Pax_Id === place + 1)
  return own.reduce(
    (sum, service) => sum + cents(servicePrice(flight, service)),
    cents(paidFare(fareOf(flight, passengers[place]!), byAgent)),
  )
}

/**
 * The price of parts of a booking. Promo codes, insurance and whatever else belongs to the whole of it is shared out
 * equally.
 */
export function priceOfParts({ amount, booked }: Booking<'flight'>, parts: BookedPart[]): number {
  const { flights, passengers } = booked
  const own = flights.flatMap((_, index) => passengers.map((__, place) => ownPrice(booked, index, place)))
  const shared = own.reduce((rest, price) => rest - price, cents(amount))
  const prices = parts.map(({ FlightId, SegmentId, PassengerId }) => {
    const index = Number(FlightId) - 1
    const ticket = index * passengers.length + Number(PassengerId) - 1
    const price = own[ticket]! + shareOf(shared, own.length, ticket)
    return shareOf(price, flights[index]!.Segments.length, Number(SegmentId))
  })
  return prices.reduce((sum, price) => sum + price, 0) / 100
}
