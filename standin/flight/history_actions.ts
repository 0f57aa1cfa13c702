import type { Account } from '../account/accounts'
import type { Actions, Call } from '../agency'
import { noAnswer, refused, success, unauthorised } from '../answers'
import type { Booking, World } from '../world'
import { sumOf } from './booked_flight'
import { addOlderBookings } from './older_bookings'
import { flightState, ticketAnswer, ticketCopies } from './ticket_answer'

const DAY = 86_400_000
const statuses = { open: 3, issued: 4, cancelled: 6, held: 7 }

/** Bookings that have been made, each for its own customer or agent. The third demo login has trouble (see the README). */
export default function historyActions(world: World): Actions {
  let older = false
  const accountOf = ({ request }: Call): Account | undefined =>
    world.accounts.get(request.headers.get('Authorization')?.replace('bearer token-', '') ?? '')

  const bookingsOf = ({ user }: Account) => {
    if (!older) addOlderBookings(world)
    older = true
    const owner = user.RetailerId ? { retailer: user.RetailerId } : { mobile: user.CustomerMobile }
    return world.bookings
      .ofOwner('flight', owner)
      .filter(({ state }) => state !== 'blocked')
      .sort((one, other) => other.made.getTime() - one.made.getTime())
  }

  return {
    async 'FlightHistory/History'(call) {
      await world.pause(900)
      const account = accountOf(call)
      if (!account) return unauthorised()
      if (account.user.FirstName === 'Joseph' && world.count('history of Joseph') === 1) return noAnswer()
      const from = new Date(call.body.FromDate).getTime()
      const to = new Date(call.body.ToDate).getTime() + DAY
      const found = bookingsOf(account).filter(({ made }) => made.getTime() >= from && made.getTime() < to)
      return success({ TicketHistory: found.map(entry) })
    },

    async 'FlightHistory/Ticket'(call) {
      await world.pause(700)
      const account = accountOf(call)
      if (!account) return unauthorised()
      const { Booking_RefNo, TicketOption, AirlinePNR } = call.body
      const booking = bookingsOf(account).find(({ reference }) => reference === Booking_RefNo)
      if (!booking) return refused('', '0', { Filler1: 'This booking is not known.' })
      if (Booking_RefNo === 'DEMO38') return noAnswer()
      if (Booking_RefNo === 'DEMO36') return success({ Filler1: 0, Filler2: '{"Booking_RefNo":' })
      return success(
        String(TicketOption) === '1' ? ticketCopies(booking, AirlinePNR) : ticketAnswer(booking, world.now()),
      )
    },
  }
}

const entry = (booking: Booking<'flight'>) => ({
  Refno: booking.reference,
  Total_Amount: sumOf(booking.booked.flights, booking.booked.passengers, ({ Total_Amount }) => Total_Amount),
  GatewayCharges: String(booking.payments[0]?.charge ?? 0),
  TicketHistoryTrips: booking.booked.flights.map(({ Segments, Origin, Destination, TravelDate }, index) => ({
    Status: statuses[flightState(booking, index)],
    AirlinesName: Segments[0]!.Airline_Name,
    Origin,
    Destination,
    TravelDate,
    Airline_PNR: booking.booked.pnrs[index],
  })),
})
