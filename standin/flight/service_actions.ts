/*
 * Answers the questions about services and seats for flights that are named by their keys. Both
 * actions wait, look the flights up in the world, and let the destination of the first one decide
 * whether the answer fails, is empty or is complete. Services also depend on how often they were
 * asked for.
 */
import type { Actions, Call } from '../agency'
import { noAnswer, success, supplierFailure } from '../answers'
import type { World } from '../world'
import { seatMapOf } from './cabins'
import { findFlight } from './offers'
import { servicesOf } from './services'

/** Services and seats beside a flight that is being booked; the README says what the destinations bring about. */
export default function serviceActions(world: World): Actions {
  return {
    async 'FlightBooking/GetSSR'({ body, header }: Call) {
      await world.pause(900)
      const flights = (body.AirSSRRequestDetails as { Flight_Key: string }[]).map(({ Flight_Key }) =>
        findFlight(world, Flight_Key),
      )
      const to = flights[0]?.Destination
      // Counted by process and destination, so a new process starts afresh: for BHO its first
      // question stays unanswered and the next one goes through.
      const times = world.count(`services for ${header.ProcessId} to ${to}`)
      if (to === 'BHO' && times === 1) return noAnswer()
      // Must come before the answer is built, which takes each flight as found.
      if (flights.includes(undefined))
        return supplierFailure({ Error_Desc: 'These flights are no longer on offer.' })
      return success({
        // By the time that the fare has gone up, the first meal is sold out.
        SSRFlightDetails: flights.map((flight) => ({
          SSRDetails: servicesOf(flight!).slice(to === 'AMD' && times > 1 ? 1 : 0),
        })),
      })
    },

    async 'FlightBooking/SeatMap'({ body }: Call) {
      await world.pause(1100)
      const flights = (body.SeatMapRequest.Flight_Keys as string[]).map((key) => findFlight(world, key))
      const to = flights[0]?.Destination
      if (to === 'JDH') return noAnswer()
      // One unknown key refuses the whole request, so seatMapOf below gets no undefined flight.
      if (to === 'UDR' || flights.includes(undefined))
        return supplierFailure({
          Response_Header: {
            Error_Desc: 'The airline does not answer questions about seats right now.',
            Request_Id: `SM${world.count('seat maps refused')}`,
          },
        })
      return success({
        AirSeatMaps: to === 'DED' ? [] : flights.map((flight) => seatMapOf(flight!)),
        Response_Header: {},
      })
    },
  }
}
