import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import type { FlightBooking } from '../../flight_booking'
import { chosenTrips } from '../reprice_request'

/**
 * When flights were ordered whose order has no answer, in milliseconds since 1970. They are kept by what they are, apart
 * from their booking: the same flights may be chosen again in another search.
 */
type UnansweredOrders = Record<string, number>

const KEY = 'UnansweredFlightOrders'

/** "6E2031 02/15/2027": the time of departure may change between two searches. */
export const flightsOf = (booking: FlightBooking) =>
  chosenTrips(booking)
    .flatMap(({ Segments }) => Segments)
    .map(({ Airline_Code, Flight_Number, Departure_DateTime }) =>
      [Airline_Code + Flight_Number, Departure_DateTime.split(' ')[0]].join(' '),
    )
    .join()

const ordersIn = (local: KeyStore) => readRecord<UnansweredOrders>(local, KEY) ?? {}

/** Whether these flights were ordered after that time, and nobody knows what came of it. */
export const isOrderOpen = (local: KeyStore, booking: FlightBooking, after: number) =>
  (ordersIn(local)[flightsOf(booking)] ?? 0) > after

/** Notes that flights are being ordered, and forgets what was ordered before that time. */
export function openOrder(local: KeyStore, booking: FlightBooking, orderedAt: number, after: number) {
  const open = Object.entries(ordersIn(local)).filter(([, at]) => at > after)
  writeRecord(local, KEY, { ...Object.fromEntries(open), [flightsOf(booking)]: orderedAt })
}

/** The order has its answer. */
export function closeOrder(local: KeyStore, booking: FlightBooking) {
  const open = ordersIn(local)
  delete open[flightsOf(booking)]
  writeRecord(local, KEY, open)
}
