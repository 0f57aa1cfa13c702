/*
 * Answers three calls about bookings that exist: the list of flights, the list of insurances, and
 * the ticket of a single booking. Both lists need an account, take the bookings of its owner and
 * cut them to the requested days. The ticket call goes by reference instead and can also serve
 * guests. Records and prices are worked out by helpers at the time of the call, so the answers
 * follow the booking's present state.
 */
import type { Account } from '../account/accounts'
import { accountOf, ownerOf } from '../account/callers'
import type { Actions, Call } from '../agency'
import { noAnswer, refused, success, unauthorised } from '../answers'
import { priceOf, type Booking, type Product, type World } from '../world'
import { policiesOf } from './insurance'
import { knownBookings } from './older_bookings'
import { stayingOf } from './part_states'
import { priceOfParts } from './ticket_price'
import { statusOf, ticketCopies, ticketRecord, ticketTexts, tripTypeOf } from './ticket_record'

const DAY = 86_400_000

/** Bookings that have been made, each for its own customer or agent. The third demo login has trouble (see the README). */
export default function historyActions(world: World): Actions {
  // Blocked bookings are left out, and the newest come first. The sort works on the array that the
  // filter made, so the stored order is not disturbed.
  const bookingsOf = (account: Account) =>
    knownBookings(world)
      .ofOwner('flight', ownerOf(account))
      .filter(({ state }) => state !== 'blocked')
      .sort((one, other) => other.made.getTime() - one.made.getTime())

  const madeWithin = <P extends Product>(bookings: Booking<P>[], { body }: Call) => {
    const from = new Date(body.FromDate).getTime()
    // A day is added so that ToDate itself is included: with midnight as its time, a booking made
    // at 23:59 that day still counts. An unreadable date gives NaN, and the list comes out empty.
    const to = new Date(body.ToDate).getTime() + DAY
    return bookings.filter(({ made }) => made.getTime() >= from && made.getTime() < to)
  }

  return {
    async 'FlightHistory/History'(call) {
      await world.pause(900)
      const account = accountOf(world, call)
      if (!account) return unauthorised()
      // The name is tested before the counter is touched, so only this customer's requests count:
      // the first gets no answer, the later ones do.
      if (account.user.FirstName === 'Joseph' && world.count('history of Joseph') === 1) return noAnswer()
      return success({ TicketHistory: madeWithin(bookingsOf(account), call).map(entry) })
    },

    async 'FlightHistory/InsuranceHistory'(call) {
      await world.pause(900)
      const account = accountOf(world, call)
      if (!account) return unauthorised()
      const insured = madeWithin(bookingsOf(account), call).filter(
        ({ booked, state }) => booked.insurance && state === 'ticketed',
      )
      const policies = madeWithin(world.bookings.ofOwner('insurance', ownerOf(account)), call)
      // Policies bought alone come first, then those sold with flights. Both have the same shape,
      // and the latter carry the insurance number as Refno, not the flight booking's reference.
      return success({
        TicketHistory: [
          ...policies.filter(({ state }) => state === 'ticketed').map(policyEntry),
          ...insured.map(({ booked }) => ({
            Refno: booked.insurance,
            Policy_PlanHistoryDetails: policiesOf(booked),
          })),
        ],
      })
    },

    async 'FlightHistory/Ticket'(call) {
      await world.pause(800)
      const { body, header } = call
      const booking = knownBookings(world).find(body.Booking_RefNo, 'flight')
      // Guests prove by their mobile number that a booking is theirs.
      const { CustomerMobileNumber: mobile } = header
      // An unknown reference and a guest's wrong number get the same answer, so it does not tell
      // which of the two it was.
      if (!booking || (!accountOf(world, call) && mobile && mobile !== booking.owner.mobile))
        return refused('', '0', { Filler1: 'No booking has this reference.' })
      if (booking.reference === 'DEMO38') return noAnswer()
      // The text breaks off after the colon, so JSON.parse throws on it.
      if (booking.reference === 'DEMO36') return success({ Filler1: 0, Filler2: '{"Booking_RefNo":' })
      // Compared as text, so that 1 and '1' both ask for the copies. These go in Filler3 and leave
      // Filler2 null.
      const hasCopies = String(body.TicketOption) === '1'
      return success({
        Filler1: body.TicketOption,
        Filler2: hasCopies ? null : JSON.stringify(ticketRecord(booking, world.now())),
        Filler3: JSON.stringify(hasCopies ? ticketCopies(booking, body.AirlinePNR) : ticketTexts(booking)),
        Filler4: tripTypeOf(booking),
      })
    },
  }
}

const policyEntry = ({ reference, booked: { plan, premium, number } }: Booking<'insurance'>) => ({
  Refno: reference,
  Policy_PlanHistoryDetails: [
    {
      PlanName: plan,
      PLPremiumAmount: premium,
      PolicyNo: number,
      PolicyURL: 'https://insurer.example/policy.pdf',
    },
  ],
})

/**
 * The total covers only the parts that stayingOf returns. The index ties each flight to its status
 * and PNR, so pnrs must keep the order of flights.
 */
const entry = (booking: Booking<'flight'>) => ({
  Refno: booking.reference,
  Total_Amount: priceOfParts(booking, stayingOf(booking.booked)),
  GatewayCharges: String(priceOf(booking).charge),
  TicketHistoryTrips: booking.booked.flights.map(({ Segments, Origin, Destination, TravelDate }, index) => ({
    Status: statusOf(booking, index)[0],
    AirlinesName: Segments[0]!.Airline_Name,
    Origin,
    Destination,
    TravelDate,
    Airline_PNR: booking.booked.pnrs[index],
  })),
})
