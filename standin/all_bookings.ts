import { knownRides } from './bus/booked_bus'
import { knownBookings } from './flight/older_bookings'
import { knownStays } from './hotel/booked_hotel'
import type { World } from './world'

/** The bookings of all products, the older ones among them. */
export function allBookings(world: World) {
  for (const known of [knownBookings, knownStays, knownRides]) known(world)
  return world.bookings
}
