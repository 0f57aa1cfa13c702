/*
 * Takes a ticket through a change of flights in four calls: search, price, track and confirmation.
 * What is to move travels inside the keys: the search key is the request as JSON, and the price
 * key wraps that key with the chosen flights. Later steps unpack the key and search again, so
 * nothing about an unfinished change has to be kept here. The booking itself is changed by the
 * last two calls: tracking marks the parts of an offline change, and the confirmation moves the
 * ticket.
 */
import type { Actions, Call } from '../agency'
import { noAnswer, refused, success, supplierFailure } from '../answers'
import { FROM_WALLET, type World } from '../world'
import { cabinOf } from './booked_flight'
import { moveTicket, type Move } from './move_ticket'
import { markParts } from './part_states'
import { findFlights, rescheduleSearch } from './reschedule'
import type { SearchRequest } from './search_answer'

/** A price that was told: the search, the flights taken from it, and whether the staff see to the change. */
interface Priced {
  /**
   * The whole search request as JSON, with the `move` in it.
   */
  searchKey: string
  wanted: { Flight_Key: string }[]
  isOffline: boolean
}

/** Behind the airline's PNR the key of a price holds all that the change needs. */
const pricedBy = (key: string) => {
  // Cuts at the first brace: "AB12CD-{...}" leaves "{...}". This holds as long as the PNR has no
  // brace itself.
  const priced: Priced = JSON.parse(key.slice(key.indexOf('{')))
  // The fields of the search lie beside those of the price. `move` is missing when the search was
  // not made for a known booking, and then no booking is touched.
  return { ...priced, ...(JSON.parse(priced.searchKey) as SearchRequest & { move?: Move }) }
}

/** The airline PNR of the ticket decides what goes wrong (see the README). */
export default function rescheduleActions(world: World): Actions {
  return {
    /** The day of the month that is asked for decides what goes wrong (see the README). */
    async 'FlightHistory/AirTicketRescheduleSearch'({ body }: Call) {
      await world.pause(1500)
      const { RefNo, AirTicketRescheduleDetails, InstaReschedule, OkToReschedule } =
        body.lobjAirTicketReschedule
      const details: { PassengerId: string; FlightId: string; SegmentId: number; RescheduleDate: string }[] =
        AirTicketRescheduleDetails
      const booked = world.bookings.find(RefNo, 'flight')?.booked
      // Dates come as month/day/year, so the second piece is the day. The first detail decides for
      // all of them.
      const day = details[0]!.RescheduleDate.split('/')[1]
      if (!booked) return supplierFailure({ Error_Desc: 'This booking is not known.', Request_Id: 'RS1001' })
      if (day === '13' && InstaReschedule) return refused('The airline takes no changes online.')
      // The client can ask its user and send the same search again with `OkToReschedule`, which
      // then gets through.
      if (day === '14' && !OkToReschedule)
        return refused('', '3', {
          Error_InnerException: 'The travellers who change get a booking of their own. Do you agree?',
        })
      // One trip to search for each direction that changes, in the order in which the details
      // first name them.
      const ways = new Map<string, SearchRequest['TripInfo'][number]>()
      for (const { FlightId, SegmentId, RescheduleDate } of details) {
        const segment = booked.flights[Number(FlightId) - 1]!.Segments[SegmentId]!
        // The direction is part of the key because a special round trip has both directions in one
        // flight, and they must be searched apart.
        const way = `${FlightId} ${segment.Return_Flight}`
        const { Origin } = ways.get(way) ?? segment
        // Connecting segments become one trip: the first gives the origin, the last the
        // destination. DEL to BOM and BOM to MAA end as DEL to MAA. This relies on the details
        // naming the segments in order of travel.
        ways.set(way, { Origin, Destination: segment.Destination, TravelDate: RescheduleDate })
      }
      const flight = booked.flights[Number(details[0]!.FlightId) - 1]!
      const isOneFlight = new Set(details.map(({ FlightId }) => FlightId)).size === 1
      // Details name a traveller once for each segment, so the set keeps anybody from being
      // counted twice.
      const travellers = [...new Set(details.map(({ PassengerId }) => PassengerId))].map(
        (id) => booked.passengers[Number(id) - 1]!.Pax_type,
      )
      const count = (type: string) => travellers.filter((one) => one === type).length
      // Two directions within one flight make a special round trip, in two flights a plain one.
      // `SegmentId` is made a number because `moveTicket` compares it strictly with the place of a
      // segment; the other two ids stay text.
      const request = {
        ThreadIndex: 0,
        InventoryType: 0,
        Adult_Count: count('ADT'),
        Child_Count: count('CHD'),
        Infant_Count: count('INF'),
        Class_Of_Travel: cabinOf(flight),
        Filtered_Airline: [{ Airline_Code: flight.Airline_Code }],
        Booking_Type: ways.size < 2 ? 'ONE_WAY' : isOneFlight ? 'SPECIALROUNDTRIP' : 'ROUNDTRIP',
        TripInfo: [...ways.values()],
        mostFlights: world.mostFlights,
        move: {
          RefNo,
          parts: details.map(({ SegmentId, ...part }) => ({ ...part, SegmentId: Number(SegmentId) })),
        },
      }
      return success(rescheduleSearch(request, world.now()))
    },

    async 'FlightHistory/AirTicketReschedulePenalty'({ body }: Call) {
      await world.pause(900)
      const { AirRepriceRequests, AirTicketRescheduleResponse_Key, ForceOfflineReschedule, AirlinePNR } =
        body.lobjAirTicketRescheduleGetPenalty
      if (AirlinePNR === 'NOWEB1' && !ForceOfflineReschedule)
        return refused('The airline takes no changes online.')
      const Flights = findFlights(AirTicketRescheduleResponse_Key, AirRepriceRequests, world.now())
      // `findFlights` leaves out what it does not find, so a shorter list means that a chosen
      // flight is gone.
      if (Flights.length < AirRepriceRequests.length)
        return supplierFailure({ Error_Desc: 'This flight is no longer available.', Request_Id: 'RP1001' })
      const isFree = AirlinePNR === 'NOFEE1'
      const priced: Priced = {
        searchKey: AirTicketRescheduleResponse_Key,
        wanted: AirRepriceRequests,
        isOffline: ForceOfflineReschedule,
      }
      return success({
        Airline_PNR: AirlinePNR,
        Flights,
        ChangeFee: isFree ? 0 : 1240.5,
        PenaltyAmount: isFree ? 0 : 2750,
        Filler: { ProcessingFee: isFree ? 0 : 300 },
        AirTicketReschedulePenaltyResponse_Key: `${AirlinePNR}-${JSON.stringify(priced)}`,
      })
    },

    async 'FlightHistory/AirTicketRescheduleInsertTrack'({ body }: Call) {
      await world.pause(600)
      const { AirTicketReschedulePenaltyResponse_Key: key } = body.lobjAirTicketInsertRescheduleTrackRequest
      // The key starts with the airline's PNR, so this tests the PNR of the ticket.
      if (key.startsWith('CLOSED'))
        return supplierFailure({
          Error_Desc: 'This ticket is being changed already.',
          Request_Id: 'RT1001',
        })
      const { isOffline, move } = pricedBy(key)
      const booking = move && world.bookings.find(move.RefNo, 'flight')
      // An online change leaves no mark at this step.
      if (isOffline && booking) markParts(booking.booked, move.parts, 'ToReschedule')
      return success({ ProcessNo: `RS${1000 + world.count('reschedule')}` })
    },

    async 'FlightHistory/AirTicketRescheduleConfirmation'({ body }: Call) {
      await world.pause(1500)
      const { ProcessNo, AirTicketReschedulePenaltyResponse_Key: key } =
        body.lobjAirTicketRescheudleConfirmationRequest
      // Counts the confirmations of this process. A repeated one neither pays nor moves the ticket
      // a second time.
      const isFirst = world.count(ProcessNo) === 1
      if (key.startsWith('SILENT') && isFirst) return noAnswer()
      if (key.startsWith('REFUSE'))
        return supplierFailure({
          Error_Desc: 'The airline did not accept the change.',
          Request_Id: 'RC1001',
        })
      const { move, searchKey, wanted, TripInfo } = pricedBy(key)
      const booking = move && world.bookings.find(move.RefNo, 'flight')
      if (booking && isFirst) {
        // The fee of the payment gateway is no part of what the booking has cost: 4500 with a fee
        // of 90 leaves 4410.
        const amount = body.Amount - body.PaymentGatewayFee
        const payment = { id: ProcessNo, amount, charge: 0, mode: FROM_WALLET }
        // The wallet is charged when it is the chosen way to pay. If it lacks the money, the
        // answer goes out before the ticket moves.
        if (body.Payment_Mode === FROM_WALLET && !world.pay(move.RefNo, payment))
          return refused('There is not enough money in your wallet.')
        moveTicket(world, move, findFlights(searchKey, wanted, world.now()), amount)
      }
      // Comes after the move on purpose: the change is made and just its answer gets lost.
      // Confirming again then brings success.
      const isLost = isFirst && TripInfo[0]!.TravelDate.split('/')[1] === '15'
      return isLost ? noAnswer() : success(null)
    },
  }
}
