import type { Actions, Call } from '../agency'
import { noAnswer, refused, success } from '../answers'
import type { World } from '../world'
import type { BookedFlight } from './booked_flight'
import { markGivenUp, type GivenUp } from './given_up'

/** Tickets are given up, at once or by the agency's staff. The airline decides what goes wrong (see the README). */
export default function cancellationActions(world: World): Actions {
  const airlineOf = (booked: BookedFlight, details: GivenUp[]) =>
    booked.flights[Number(details[0]!.FlightId) - 1]!.Airline_Code

  return {
    async 'FlightBooking/Cancellation'({ body }: Call) {
      await world.pause(1500)
      const { RefNo, AirTicketCancelDetails, InstaCancellation, OkToSplit } = body.lobjTicketCancelRequest
      const details: GivenUp[] = AirTicketCancelDetails
      const booked = world.bookings.find(RefNo, 'flight')?.booked
      if (!booked) return refused('', '0', { Response_Header: { Error_Desc: 'This booking is not known.' } })
      const leaving = new Set(details.map(({ PassengerId }) => PassengerId)).size
      if (leaving < booked.passengers.length && !OkToSplit)
        return refused('', '3', {
          Error_InnerException: 'The other travellers get a booking of their own. Do you agree?',
        })
      if (!InstaCancellation) {
        markGivenUp(booked, details, 'Tocancel')
        return success({ InstaCancellation: false })
      }
      if (airlineOf(booked, details) === 'SG')
        return refused('', '0', { Error_Desc: 'The airline takes no cancellations online.' })
      return success({
        InstaCancellation: true,
        CancellationFee: String(3000 * leaving),
        ProcessingFee: 300 * leaving,
        IsApproxCancellationFee: true,
        AirTicketCancellationRequest_Key: JSON.stringify(details),
        AirTicketCancellationResponse_Key: `C${RefNo}`,
      })
    },

    async 'FlightBooking/ConfirmCancellation'({ body }: Call) {
      await world.pause(1500)
      const { RefNo, AirTicketCancellationRequest_Key } = body.airTicketCancellationConfirmationRequest
      const details: GivenUp[] = JSON.parse(AirTicketCancellationRequest_Key)
      const { booked } = world.bookings.find(RefNo, 'flight')!
      const airline = airlineOf(booked, details)
      if (airline === 'QP')
        return refused('', '0', {
          Response_Header: { Error_Code: '0035', Error_Desc: 'This ticket cannot be cancelled online.' },
        })
      markGivenUp(booked, details, 'Cancelled')
      // The ticket is cancelled, but nobody hears of it.
      return airline === 'AI' ? noAnswer() : success(null)
    },
  }
}
