import { CheckPromoMessage } from '@/flight/search/fare_swap'
import type { Flight } from '@/flight/search/flight_records'
import { readFlight } from '@/flight/search/read_flight'
import type { TripType } from '@/flight/search_form/search_criteria'
import type { World } from '../world'
import { sameFlights } from './offers'

/**
 * What the results promise as "Instant off" for a fare that others sell for less. The agency takes it off the price itself;
 * a deal that saves more is left to the traveller's booking.
 */
export function instantOff(
  world: World,
  flight: Flight,
  Fare_Id: string,
  kinds: number[],
  tripType: TripType = 'ONE_WAY',
): number {
  const fares = sameFlights(world, flight, kinds).flatMap(
    (one) => readFlight(structuredClone(one))?.Fares ?? [],
  )
  const pricing = { tripType, currencySymbol: '', maxDiscountCap: 50 }
  const fare = CheckPromoMessage(flight.Airline_Code, fares, pricing).find((one) => one.Fare_Id === Fare_Id)
  return fare?.FareDiff ? fare.PromoFareDiscount : 0
}
