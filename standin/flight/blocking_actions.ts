/*
 * Turns priced flights into a stored booking and later marks its tickets as blocked. Blocking
 * looks each flight up in `world.prices` under "Search_Key Flight_Key", works out the amount and
 * adds the booking; BlockTicket needs the reference it returns. Uncompress files a known price
 * under a second key, so that a later block can name the flight by that one. The last name of the
 * first traveller picks the failure on the way.
 */
import type { Flight } from '@/flight/search/flight_records'
import type { PaxDetails } from '@/travellers/pax_details'
import { bookingMobile } from '../account/callers'
import type { Actions, Call } from '../agency'
import { noAnswer, refused, success } from '../answers'
import { FROM_WALLET, type World } from '../world'
import { paidFare, sumOf, type BookedFlight } from './booked_flight'

/** A supplier's failure under another status than "2": the client has to read the header all the same. */
const failed = (Error_Code: string, Error_Desc: string, Error_InnerException = '') =>
  refused('', '0', { Error_Code, Error_Desc, Error_InnerException, Request_Id: 'BK2041' })

/** Flights are blocked, and their tickets. What goes wrong is named by the first traveller's last name (see the README). */
export default function blockingActions(world: World): Actions {
  /** True for the first call of a booking session only. */
  const isFirst = (what: string, { header }: Call) => world.count(`${what} ${header.ProcessId}`) === 1

  return {
    async 'FlightBooking/Blocking'(call) {
      await world.pause(1500)
      const { body, header } = call
      const { BlockingRequest: request, NetAmount, Payment_Mode, Ticketing_Type, B2BFlag } = body
      // A quick booking names the kind of its traveller in its own way.
      const passengers: PaxDetails[] = request.PAX_Details.map(
        (passenger: PaxDetails & { Pax_Type?: string }) => ({
          ...passenger,
          Pax_type: passenger.Pax_type ?? passenger.Pax_Type,
        }),
      )
      // Compared in lower case, so "Refused" and "REFUSED" act alike. The request has to bring at
      // least one passenger.
      const name = passengers[0]!.Last_Name.toLowerCase()
      // The name is tested before the counter, so only this traveller moves it. Nothing is stored
      // yet: the first call of a ProcessId stays unanswered, and a repeat goes on to book once.
      if (name === 'mislaid' && isFirst('block', call)) return noAnswer()
      if (name === 'refused' && isFirst('block', call))
        return refused('', '3', 'The airline is busy. Please book again.')
      // No counter here: the refusal comes back until the header carries Customer_GST or the
      // request comes without GST.
      if (name === 'taxed' && request.GST && !header.Customer_GST) return refused('', '5')
      if (name === 'gone') return failed('0041', 'Failed', 'These seats were sold a moment ago.')
      if (name === 'broken') return failed('0007', 'The airline does not take bookings at the moment.')

      const details: { Search_Key: string; Flight_Key: string; Deal_Key?: string }[] =
        request.BookingFlightDetails
      // A price that is not known drops out of the list, which the length then tells: two details
      // with one known price leave one flight, and the block fails before anything is stored.
      const flights = details.flatMap(
        ({ Search_Key, Flight_Key }): Flight | [] => world.prices.get(`${Search_Key} ${Flight_Key}`) ?? [],
      )
      if (flights.length < details.length)
        return failed('0012', 'This price has run out. Please search again.')

      // The flag may come as a number or as text. Without a mobile number in the header the
      // booking counts as a traveller's.
      const byAgent = String(B2BFlag) === '1' && Boolean(header.MobileNumber)
      // Payment from the wallet bears no charge; otherwise it is the one noted for this session,
      // or 0 if there is none.
      const charge = Payment_Mode === FROM_WALLET ? 0 : (world.charges.get(header.SessionId!) ?? 0)
      // Markup or commission, summed over flights and passengers. With a NetAmount of 10000, a
      // charge of 200 and two travellers with 50 commission each on one flight, the booking's
      // amount is 10000 - 200 - 100 = 9700.
      const discount = sumOf(flights, passengers, (fare) => fare.Total_Amount - paidFare(fare, byAgent))
      const { Title, First_Name, Last_Name } = passengers[0]!
      // `flights` and `services` share their index, because the check above lets no shortened list
      // through.
      const booked: BookedFlight = {
        flights,
        passengers,
        byAgent,
        services: request.BookingFlightDetails.map(
          ({ BookingSSRDetails = [] }: { BookingSSRDetails?: object[] }) => BookingSSRDetails,
        ),
        vas: request.BookingFlightDetails[0].BookingVASDetails ?? [],
        deals: details.flatMap(({ Deal_Key }) => Deal_Key || []),
        invoice: request.GST ? request : null,
        remark: request.BookingRemark,
        hold: Ticketing_Type === 1,
        ticketsBlocked: false,
        pnrs: [],
      }
      const { reference } = world.bookings.add({
        product: 'flight',
        owner: {
          retailer: header.RetailerId ?? '',
          subRetailer: header.SubRetailerId ?? '',
          name: [Title, First_Name, Last_Name].join(' '),
          email: request.Passenger_Email,
          mobile: bookingMobile(world, header, request.Passenger_Mobile),
        },
        amount: Math.round((NetAmount - charge - discount) * 100) / 100,
        booked,
      })
      // The flights are booked, but nobody hears of it.
      if (name === 'unheard' && isFirst('block', call)) return noAnswer()
      return success(reference)
    },

    /** The same flight at the price of another payment mode. */
    async 'FlightBooking/Uncompress'({ body }) {
      await world.pause(500)
      const flight = world.prices.get(`${body.SearchKey} ${body.InputData}`)
      if (!flight) return refused('This price has run out')
      const Filler = `${body.InputData}/${body.DiscountRequest.ToPaymentMode}`
      // The old key stays valid beside the new one: "K1" with payment mode 2 is also found as
      // "K1/2", and both lead to the same flight.
      world.prices.set(`${body.SearchKey} ${Filler}`, flight)
      return success({ Filler })
    },

    async 'FlightBooking/BlockTicket'(call) {
      await world.pause(1200)
      const booking = world.bookings.find(call.body.Booking_RefNo, 'flight')
      if (!booking) return failed('0001', 'This booking is not known.')
      const name = booking.booked.passengers[0]!.Last_Name.toLowerCase()
      if (name === 'seatless') return failed('0040', '')
      // Answers before the flag is set, so `ticketsBlocked` is still false after the lost call and
      // the repeat sets it.
      if (name === 'silent' && isFirst('tickets', call)) return noAnswer()
      booking.booked.ticketsBlocked = true
      return success(null)
    },
  }
}
