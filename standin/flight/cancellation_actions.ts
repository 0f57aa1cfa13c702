/*
 * Gives up tickets in one step or two, and tells what comes back for them. Cancellation either
 * marks the parts 'Tocancel' for the staff, or quotes a fee and hands the parts out as a JSON key
 * without marking them; ConfirmCancellation takes that key back and marks them 'Cancelled'. The
 * marks on the booking are what the two share, and both look at them first. CancellationPenalty
 * quotes a refund beforehand, and RefundStatus reads the refunds kept with the booking.
 */
import type { Actions, Call } from '../agency'
import { noAnswer, refused, success, supplierFailure } from '../answers'
import type { Booking, World } from '../world'
import type { BookedFlight } from './booked_flight'
import { markParts, stateOf, type BookedPart } from './part_states'
import { knownBookings } from './older_bookings'
import { noteRefund, refundFor } from './refunds'

/** Tickets are given up, at once or by the agency's staff. The airline decides what goes wrong (see the README). */
export default function cancellationActions(world: World): Actions {
  // FlightId counts from 1, so "1" is `flights[0]`. The first part speaks for the whole request,
  // which must not be empty.
  const airlineOf = (booked: BookedFlight, details: BookedPart[]) =>
    booked.flights[Number(details[0]!.FlightId) - 1]!.Airline_Code

  /** Nothing is given up, and given back, twice. */
  const isGivenUp = ({ state, booked }: Booking<'flight'>, details: Partial<BookedPart>[]) =>
    state === 'cancelled' ||
    details.some(({ FlightId, ...part }) =>
      ['Cancelled', 'Tocancel', 'Rescheduled'].includes(stateOf(booked, Number(FlightId) - 1, part) ?? ''),
    )
  const alreadyGivenUp = () => refused('', '0', { Error_Desc: 'These tickets have been given up already.' })

  return {
    async 'FlightBooking/Cancellation'({ body }: Call) {
      await world.pause(1500)
      const { RefNo, AirTicketCancelDetails, InstaCancellation, OkToSplit } = body.lobjTicketCancelRequest
      const details: BookedPart[] = AirTicketCancelDetails
      const booking = world.bookings.find(RefNo, 'flight')
      if (!booking) return refused('', '0', { Response_Header: { Error_Desc: 'This booking is not known.' } })
      if (isGivenUp(booking, details)) return alreadyGivenUp()
      const { booked } = booking
      // Counts people, not parts: a passenger who is named for two segments leaves once.
      const leaving = new Set(details.map(({ PassengerId }) => PassengerId)).size
      const { FlightId } = details[0]!
      // Those who still have their place on the first flight named. PassengerId counts from 1,
      // hence `place + 1`.
      const flying = booked.passengers.filter(
        (_, place) => !isGivenUp(booking, [{ FlightId, PassengerId: String(place + 1) }]),
      )
      // With three passengers of whom one has cancelled before, two are flying: if one leaves, the
      // client has to agree to the split and ask again with OkToSplit; if both leave, there is no
      // question.
      if (leaving < flying.length && !OkToSplit)
        return refused('', '3', {
          Error_InnerException: 'The other travellers get a booking of their own. Do you agree?',
        })
      // Comes before the airline's refusal, so the staff can still take what cannot be cancelled
      // online. The mark makes a second request for the same parts fail.
      if (!InstaCancellation) {
        markParts(booked, details, 'Tocancel')
        noteRefund(booking, details, world.now(), false)
        return success({ InstaCancellation: false })
      }
      if (airlineOf(booked, details) === 'SG')
        return refused('', '0', { Error_Desc: 'The airline takes no cancellations online.' })
      // Only a quote so far. The fee and the parts go to the client, and the tickets remain valid
      // until the confirmation.
      const { CancellationPenalty, ProcessingFee } = refundFor(booking, details)
      return success({
        InstaCancellation: true,
        CancellationFee: String(CancellationPenalty),
        ProcessingFee,
        IsApproxCancellationFee: true,
        AirTicketCancellationRequest_Key: JSON.stringify(details),
        AirTicketCancellationResponse_Key: `C${RefNo}`,
      })
    },

    async 'FlightBooking/ConfirmCancellation'({ body }: Call) {
      await world.pause(1500)
      const { RefNo, AirTicketCancellationRequest_Key } = body.airTicketCancellationConfirmationRequest
      // The parts as Cancellation wrote them into its key; the confirmation names none of its own.
      const details: BookedPart[] = JSON.parse(AirTicketCancellationRequest_Key)
      const booking = world.bookings.find(RefNo, 'flight')!
      // Asked again, because the same key may arrive twice. Without this the second confirmation
      // would refund the money once more.
      if (isGivenUp(booking, details)) return alreadyGivenUp()
      const { booked } = booking
      const airline = airlineOf(booked, details)
      if (airline === 'QP')
        return refused('', '0', {
          Response_Header: { Error_Code: '0035', Error_Desc: 'This ticket cannot be cancelled online.' },
        })
      // The marks have to be set before the next check, which reads them.
      markParts(booked, details, 'Cancelled')
      // The booking as a whole is cancelled only when no flight is left: if just the outward
      // flight of a return journey is given up, its state stays as it was.
      if (booked.flights.every((_, index) => stateOf(booked, index) === 'Cancelled'))
        booking.state = 'cancelled'
      // The money goes back before the answer is chosen, so a lost answer does not stop the
      // refund.
      world.refund(booking, noteRefund(booking, details, world.now(), true))
      // The ticket is cancelled, but nobody hears of it.
      return airline === 'AI' ? noAnswer() : success(null)
    },

    /** What would come back. The outcome stands in the data: "11" with a refund, "22" refused. */
    async 'FlightBooking/CancellationPenalty'({ body }: Call) {
      await world.pause(900)
      const { RefNo, AirTicketCancelDetails } = body.lobjTicketCancelPenaltyRequest
      // The reference is tested before the counter, so only this booking moves it; the second
      // request gets its answer.
      if (RefNo === 'GUEST005' && world.count('refund of GUEST005') === 1) return noAnswer()
      // The call itself succeeds here, and the refusal is found in the Status_Id inside the data.
      if (RefNo === 'GUEST003')
        return success({
          Response_Header: {
            Status_Id: '22',
            Error_Desc: 'The airline does not tell its fee for this fare.',
          },
        })
      const refund = refundFor(world.bookings.find(RefNo, 'flight')!, AirTicketCancelDetails)
      // The fee goes up before the traveller agrees to it.
      const cheaper = RefNo === 'GUEST008' ? 500 : 0
      // What the fee loses the refund gains: with 500 off, a fee of 3000 and a refund of 2000 are
      // shown as 2500 each, while Cancellation later quotes the full 3000.
      return success({
        Response_Header: { Status_Id: '11' },
        AirRefundDetail: {
          ...refund,
          CancellationPenalty: refund.CancellationPenalty - cheaper,
          TotalRefund: refund.TotalRefund + cheaper,
        },
      })
    },

    async 'FlightBooking/RefundStatus'({ body, header }: Call) {
      await world.pause(900)
      const { RefNo } = body.lobjTicketRefundRequest
      if (RefNo === 'GUEST001') return noAnswer()
      const booking = knownBookings(world).find(RefNo, 'flight')
      if (booking?.owner.mobile !== header.CustomerMobileNumber)
        return refused('', '0', { Filler1: 'No booking has this reference and mobile number.' })
      // Without any refunds the answer is a failure, yet it has a RefundStatusDetail row too, with
      // the reason in its Remarks.
      const { refunds } = booking!.booked
      return refunds
        ? success({ RefundStatusDetail: refunds })
        : supplierFailure({
            RefundStatusDetail: [{ Remarks: 'Nothing of this booking has been cancelled.' }],
          })
    },
  }
}
