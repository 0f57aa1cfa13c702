import type { Actions, Call } from '../agency'
import { refused, success, supplierFailure } from '../answers'
import type { World } from '../world'
import { findFlights } from './reschedule'

/** The airline PNR of the ticket decides what goes wrong (see the README). */
export default function rescheduleActions(world: World): Actions {
  return {
    async 'FlightHistory/AirTicketReschedulePenalty'({ body }: Call) {
      await world.pause(900)
      const { AirRepriceRequests, AirTicketRescheduleResponse_Key, ForceOfflineReschedule, AirlinePNR } =
        body.lobjAirTicketRescheduleGetPenalty
      if (AirlinePNR === 'NOWEB1' && !ForceOfflineReschedule)
        return refused('The airline takes no changes online.')
      const Flights = findFlights(AirTicketRescheduleResponse_Key, AirRepriceRequests, world.now())
      if (Flights.length < AirRepriceRequests.length)
        return supplierFailure({ Error_Desc: 'This flight is no longer available.', Request_Id: 'RP1001' })
      const isFree = AirlinePNR === 'NOFEE1'
      return success({
        Airline_PNR: AirlinePNR,
        Flights,
        ChangeFee: isFree ? 0 : 1240.5,
        PenaltyAmount: isFree ? 0 : 2750,
        Filler: { ProcessingFee: isFree ? 0 : 300 },
        AirTicketReschedulePenaltyResponse_Key: `${AirlinePNR}-${AirRepriceRequests[0].Flight_Key}`,
      })
    },

    async 'FlightHistory/AirTicketRescheduleInsertTrack'({ body }: Call) {
      await world.pause(600)
      const { AirTicketReschedulePenaltyResponse_Key: key } = body.lobjAirTicketInsertRescheduleTrackRequest
      if (key.startsWith('CLOSED'))
        return supplierFailure({
          Error_Desc: 'This ticket is being changed already.',
          Request_Id: 'RT1001',
        })
      return success({ ProcessNo: `RS${1000 + world.count('reschedule')}` })
    },

    async 'FlightHistory/AirTicketRescheduleConfirmation'({ body }: Call) {
      await world.pause(1500)
      const { ProcessNo, AirTicketReschedulePenaltyResponse_Key: key } =
        body.lobjAirTicketRescheudleConfirmationRequest
      if (key.startsWith('SILENT') && world.count(ProcessNo) === 1) return new Response('', { status: 504 })
      if (key.startsWith('REFUSE'))
        return supplierFailure({
          Error_Desc: 'The airline did not accept the change.',
          Request_Id: 'RC1001',
        })
      return success(null)
    },
  }
}
