/*
 * Checks travellers in with two calls. The first turns the request into parts, tests them and
 * returns them as a JSON key without marking anything; the second reads that key and marks the
 * parts 'Checked in'. The other key is the booking's reference, by which the confirmation finds
 * the booking again.
 */
import type { WebCheckInRequest } from '@/flight/aftersales/check_in/check_in_request'
import type { Actions, Call } from '../agency'
import { noAnswer, refused, success } from '../answers'
import type { World } from '../world'
import { markParts, type BookedPart } from './part_states'
import { serviceKey } from './services'

/** Travellers are checked in on the web. Who it is decides what goes wrong (see the README). */
export default function checkInActions(world: World): Actions {
  return {
    async 'FlightSearch/AirWebCheckIn'({ body }: Call) {
      await world.pause(1200)
      const { RefNo, WebCheckInDetail } = body as unknown as WebCheckInRequest
      const booked = world.bookings.find(RefNo, 'flight')?.booked
      if (!booked) return refused('', '0', { Error_InnerException: 'This booking is not known.' })
      // Only the first segment of each entry is taken. The ids are converted because parts hold
      // the segment as a number and the passenger as text.
      const parts = WebCheckInDetail.map(
        ({ PassengerId, Flight_Id, Segment_Ids: [SegmentId] }): BookedPart => ({
          FlightId: Flight_Id,
          SegmentId: Number(SegmentId),
          PassengerId: String(PassengerId),
        }),
      )
      const names = parts.map(({ PassengerId }) => booked.passengers[Number(PassengerId) - 1]!.First_Name)
      if (names.includes('Ravi'))
        return refused('', '0', { Error_InnerException: 'Ravi has to check in at the airport.' })
      // Looks for a seat among the services ordered for this flight. FlightId counts from 1,
      // SegmentId from 0. A service key made with an empty name is the beginning that the keys of
      // this segment share.
      const isSeated = ({ FlightId, SegmentId, PassengerId }: BookedPart) => {
        const index = Number(FlightId) - 1
        const flight = booked.flights[index]!
        const segment = { ...flight.Segments[SegmentId]!, Segment_Id: SegmentId }
        const services = (booked.services[index] ?? []) as { Pax_Id: number; SSR_Key: string }[]
        const onSegment = serviceKey(flight, segment, '')
        return services.some(
          ({ Pax_Id, SSR_Key }) =>
            // "12A" is a place in the cabin, "01" a meal.
            Pax_Id === Number(PassengerId) && SSR_Key.startsWith(onSegment) && /[A-Z]$/.test(SSR_Key),
        )
      }
      // Someone travelling alone needs no seat. In a group one part without a seat is enough for a
      // refusal.
      if (booked.passengers.length > 1 && !parts.every(isSeated))
        return refused('', '0', {
          Error_Code: '0043',
          Error_InnerException: 'Please choose a seat before you check in.',
        })
      return success({
        AirWebCheckInRequest_Key: JSON.stringify(parts),
        AirWebCheckInResponse_Key: RefNo,
        TotalCost: 0,
      })
    },

    async 'FlightSearch/AirWebCheckInConfirm'({ body }: Call) {
      await world.pause(1500)
      const { booked } = world.bookings.find(body.AirWebCheckInResponse_Key, 'flight')!
      const parts: BookedPart[] = JSON.parse(body.AirWebCheckInRequest_Key)
      // Marked before the answer is chosen, so Meera is checked in although her answer gets lost.
      markParts(booked, parts, 'Checked in')
      const isLost = parts.some(
        ({ PassengerId }) => booked.passengers[Number(PassengerId) - 1]!.First_Name === 'Meera',
      )
      return isLost ? noAnswer() : success(null)
    },
  }
}
