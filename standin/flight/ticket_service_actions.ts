/*
 * Lists the services and seats that can still be added to issued tickets, then books the chosen
 * ones. Listing and adding both look the booking up by its reference and narrow its flights to
 * those of one airline PNR. What is added goes into booked.services, one list for each flight of
 * the booking, and the listing reads those lists back to mark what is sold. Payment has to be in
 * place before an order is stored.
 */
import type { Actions, Call } from '../agency'
import { noAnswer, refused, success, supplierFailure } from '../answers'
import { amountDue, FROM_WALLET, type World } from '../world'
import { seatMapOf } from './cabins'
import { servicesOf } from './services'

interface Ordered {
  Pax_Id: number
  SSR_Key: string
  Total_Amount: number
  SeatIden: 'OTHER' | 'SEAT'
}

/** Services and seats for tickets that exist; the README says which choices bring about a failure. */
export default function ticketServiceActions(world: World): Actions {
  /** The flights of a PNR as the ticket names them: both directions may carry the same one. */
  const ticketed = ({ Booking_RefNo, Airline_PNR }: { Booking_RefNo: string; Airline_PNR: string }) => {
    // Without a booking the flight list is empty, so the filter below does not run and its
    // booking! cannot fail.
    const booking = world.bookings.find(Booking_RefNo, 'flight')
    // The index is taken before filtering because pnrs and services are kept by a flight's place
    // in the whole booking. Flight_Id counts from 1, Segment_Id from 0.
    const flights = (booking?.booked.flights ?? []).map((flight, index) => ({
      ...flight,
      index,
      Flight_Id: String(index + 1),
      Segments: flight.Segments.map((segment, Segment_Id) => ({ ...segment, Segment_Id })),
    }))
    return { booking, flights: flights.filter(({ index }) => booking!.booked.pnrs[index] === Airline_PNR) }
  }

  return {
    async 'FlightHistory/GetPostSSR'({ body }: Call) {
      await world.pause(1100)
      const { booking, flights } = ticketed(body as never)
      if (!flights.length) return supplierFailure({ Error_Desc: 'The airline does not know this PNR.' })
      const sold = (booking!.booked.services.flat() as Ordered[]).map(({ SSR_Key }) => SSR_Key)
      return success({
        SSRFlightDetails: flights.map((flight) => ({
          SSRDetails: servicesOf(flight).filter(({ SSR_TypeName }) => SSR_TypeName !== 'FREQUENT FLYER'),
        })),
        AirSeatMaps: flights.map((flight) => seatMapOf(flight, sold)),
      })
    },

    async 'FlightHistory/PostSSRTrack'({ body }: Call) {
      await world.pause(700)
      const { Booking_RefNo } = body.AirPostSSRInitiateRequest
      return success({ Filler2: `track ${Booking_RefNo} ${world.count('services tracked')}` })
    },

    async 'FlightHistory/AddPostSSR'({ body }: Call) {
      await world.pause(1300)
      const { AddPostSSRRequest: request, Payment_Mode, Amount, PaymentGatewayFee } = body
      const ordered = request.BookingSSRDetails as Ordered[]
      const { booking, flights } = ticketed(request)
      if (!booking) return refused('This booking is not known.')
      const isChosen = (what: string) => ordered.some(({ SSR_Key }) => SSR_Key.endsWith(`~${what}`))
      if (isChosen('01')) return refused('This meal has been sold out. Your money is on its way back.')
      // Number() guards against amounts sent as text: 0 + '350' would give '0350' and join instead
      // of add.
      const price = ordered.reduce((sum, { Total_Amount }) => sum + Number(Total_Amount), 0)
      const id = `services ${ordered.map(({ Pax_Id, SSR_Key }) => `${Pax_Id} ${SSR_Key}`).join()}`
      if (Payment_Mode === FROM_WALLET)
        world.pay(booking.reference, { id, amount: price, charge: 0, mode: FROM_WALLET })
      // The price is not part of booking.amount yet, so money paid for it shows as a negative
      // amount due: services for 300 need -300 or less.
      const isPaid = amountDue(booking) <= -price
      // The money has been used when the same order comes once more.
      const had = booking.booked.services.flat() as Ordered[]
      const isAdded = ordered.every(({ Pax_Id, SSR_Key }) =>
        had.some((one) => one.Pax_Id === Pax_Id && one.SSR_Key === SSR_Key),
      )
      if (!isPaid && !isAdded) return refused(`${PaymentGatewayFee} have not been paid.`)
      if (isPaid) {
        // Raising the amount uses up the payment: -300 due becomes 0, so the same order sent again
        // is not taken as newly paid.
        booking.amount += price
        for (const { index, Flight_Key } of flights) {
          // The closing ~ keeps a key such as F1 from also matching services of F10.
          const own = ordered.filter(({ SSR_Key }) => SSR_Key.startsWith(`${Flight_Key}~`))
          booking.booked.services[index] = [
            ...(booking.booked.services[index] ?? []),
            // Seats are noted without the kind of passenger.
            ...own.map(({ SeatIden, ...service }) =>
              SeatIden === 'SEAT' ? service : { ...service, Pax_Type: 0 },
            ),
          ]
        }
      }
      // The services are stored by now, even when no answer goes out. Sending the order again
      // finds them through isAdded and gets the success.
      return isChosen('03') && isPaid ? noAnswer() : success(null, `${Amount} paid`)
    },
  }
}
