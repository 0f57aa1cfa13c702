/*
 * Answers with the fare families of one chosen flight. The flight is looked up among the
 * remembered offers, the search is run again for each open inventory, and the results for the same
 * flight are listed behind the chosen one. The finished list is remembered as offers before the
 * answer goes out, because its flights may carry keys that the first search did not give.
 */
import type { Fare, Flight } from '@/flight/search/flight_records'
import type { Actions, Call } from '../agency'
import { success, supplierFailure } from '../answers'
import type { World } from '../world'
import { findOffers, kindsOf, rememberOffers } from './offers'
import { searchAnswer, type SearchRequest } from './search_answer'

/** All that sell fares to everybody. */
const inventories = [0, 1, 2, 5, 6]

/** The fare families of a flight: what the other threads sell of it, and the agency's own fare. */
export default function familyActions(world: World): Actions {
  return {
    async 'FlightBooking/RepriceBundle'({ body, header }: Call) {
      await world.pause(900)
      const search = body.AirSearchRequest as SearchRequest
      const [chosen] = findOffers(world, body.Trips, kindsOf(search))
      if (!chosen || chosen.Destination === 'IXB')
        return supplierFailure({ Error_Code: '0031', Error_Desc: 'No fare families' })
      const sold = inventories.flatMap((inventory) => {
        const thread = { ...search, ThreadIndex: inventory, InventoryType: inventory }
        const [found] = searchAnswer(thread, header.ProcessId ?? '', world.now()).TripDetails
        return found!.Flights.filter((flight) => isSameFlight(flight, chosen))
      })
      // The chosen flight leads the list, and its own copy from the repeated search is dropped by
      // key, so it does not appear twice.
      const Flights = [chosen, ...sold.filter(({ Flight_Key }) => Flight_Key !== chosen.Flight_Key)]
      if (chosen.Airline_Code === '6E') Flights.push(withEasyRefund(chosen))
      rememberOffers(world, search, { TripDetails: [{ Flights }] })
      const entry = {
        SelectedFlightId: chosen.Flight_Id,
        SelectedFareId: body.Trips[0].Fare_Id as string,
        Flights,
      }
      return success({
        Filler1: JSON.stringify({ AirRepriceBundleResponses: [entry] }),
        Filler2: `B${world.count('bundle')}`,
      })
    },
  }
}

/**
 * Flight numbers return on other days, so the first departure has to agree as well.
 */
const isSameFlight = (one: Flight, other: Flight) =>
  one.Flight_Numbers === other.Flight_Numbers &&
  one.Segments[0]!.Departure_DateTime === other.Segments[0]!.Departure_DateTime

/** The same seat with the agency's promise to pay the fare back. */
function withEasyRefund(flight: Flight): Flight {
  // A deep copy, because the rows and classes below are changed in place and would otherwise
  // change the flight that was passed in.
  const fare: Fare = structuredClone(flight.Fares[0]!)
  Object.assign(fare, { Fare_Id: 'BRELL', ProductClassGroup: 'BRELL', Refundable: true })
  fare.Privileges = [...(fare.Privileges ?? []), 'Full fare refund until 24 hours before departure']
  for (const row of fare.FareDetails) {
    // Basic and total rise by the same sum, so the total still equals its parts while the taxes
    // stay as they were.
    row.Basic_Amount += 649
    row.Total_Amount += 649
    for (const one of row.FareClasses) one.Class_Desc = 'Brell Fare (Easy Refund)-ECONOMY'
  }
  return { ...flight, Flight_Id: `${flight.Flight_Id}B`, Flight_Key: `${flight.Flight_Key}B`, Fares: [fare] }
}
