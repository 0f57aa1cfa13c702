/*
 * Answers the requests for journeys by bus, from the search through blocking and ticketing to
 * history and cancellation. A bus is not stored but rebuilt from its key, so search, seat map and
 * blocking work out departure and free seats anew. Bookings live in the world that is passed in:
 * blocking adds them, ticketing and cancellation change their state. The destination, the way of
 * the bus and the last name of the first passenger select the irregular answers. Blocking expects
 * the keys that search and seat map hand out, and cancellation the key of the charge request.
 */
import dayjs from 'dayjs'
import { SERVER_DATE } from '@/shell/dates'
import { accountOf, bookingMobile, mayOpen, ownerOf } from '../account/callers'
import type { Actions, Call } from '../agency'
import { noAnswer, refused, success, supplierFailure, unauthorised } from '../answers'
import { FROM_WALLET, type World } from '../world'
import {
  hasLeft,
  historyEntry,
  knownRides,
  operatorReference,
  penaltyFor,
  refundFor,
  soldSeats,
  ticketNumber,
  ticketPage,
  ticketRecord,
} from './booked_bus'
import {
  busesOf,
  busOf,
  cityName,
  clock,
  fareOf,
  plainNumber,
  seatsOf,
  type Bus,
  type BusPassenger,
} from './buses'

/**
 * In milliseconds; added to the last day of a history request so that bookings made during that
 * day are still found.
 */
const DAY = 86_400_000

const reason = (Error_Desc: string) => ({ Response_Header: { Error_Desc, Request_Id: 'BS5518' } })
/** The text stands in the data, beside a supplier's. */
const failed = (text: string) => refused('Failed', '0', { StatusDesc: text, ...reason(text) })
const tooLate = () => failed('This bus has left. Please search again.')

const boardingOf = ({ boarding }: Bus) =>
  boarding.map(({ id, name, at }) => ({ Boarding_Id: id, Boarding_Name: name, Boarding_Time: clock(at) }))
const droppingOf = ({ dropping }: Bus) =>
  dropping.map(({ id, name, at }) => ({ Dropping_Id: id, Dropping_Name: name, Dropping_Time: clock(at) }))

/** Journeys by bus, from the search to the cancelled seat. Cities, operators and names bring out what goes wrong (see the README). */
export default function busActions(world: World): Actions {
  // The fares are sorted in an array of their own, so the first is the cheapest and the last the
  // dearest. Sold seats count towards this range too; Bookable matters just for Available_Seats.
  const entryOf = (bus: Bus) => {
    const seats = seatsOf(bus, soldSeats(world, bus.key))
    const fares = seats.map(({ FareMaster }) => FareMaster).sort((a, b) => a.Total_Amount - b.Total_Amount)
    return {
      Bus_Key: bus.key,
      Operator_Name: bus.operator,
      Operator_Id: `OP${bus.operator.length}`,
      Bus_Type: bus.type,
      Departure_Time: clock(bus.boarding[0]!.at),
      Arrival_Time: clock(bus.dropping.at(-1)!.at),
      // Each list has a bus that is full.
      Available_Seats: bus.key.endsWith('-4') ? 0 : seats.filter(({ Bookable }) => Bookable).length,
      TravelDate: dayjs(bus.date, SERVER_DATE).format('DD/MM/YYYY'),
      FareMasters: [fares[0]!, fares.at(-1)!],
      BoardingDetails: boardingOf(bus),
      DroppingDetails: droppingOf(bus),
      CancellationPolicy:
        'More than 24 hours before: 10% is kept;12 to 24 hours before: 25%;Less than 12 hours: 50%;',
      GetFareMandatory: bus.way === 'requotes',
      BpDpCallMandatory: bus.way === 'points first',
      Biller_Id: '21',
    }
  }
  // 'Asha Mislaid' gives 'mislaid', the word that blocking and ticketing compare. With no
  // passenger the result is 'undefined', which matches none of their cases.
  const nameOf = ([first]: BusPassenger[]) => String(first?.PAX_Name.split(' ').at(-1)).toLowerCase()

  // The caller must have made sure that there is an account, as it is used here without a test.
  // With plain dates, a range from 1 to 3 May ends just before 4 May begins. A cancelled booking
  // shows only under its own Type; the others are split by departure, with an empty Type for buses
  // that have left. The newest come first.
  const madeWithin = (call: Call) => {
    const { Type, FromDate, ToDate } = call.body
    const [from, to] = [new Date(FromDate).getTime(), new Date(ToDate).getTime() + DAY]
    return knownRides(world)
      .ofOwner('bus', ownerOf(accountOf(world, call)!))
      .filter(({ state, made }) => state !== 'blocked' && made.getTime() >= from && made.getTime() < to)
      .filter((booking) =>
        booking.state === 'cancelled'
          ? Type === 'BOOKING_DATE_CANCELLED'
          : Type === (hasLeft(booking.booked.bus, world.now()) ? '' : 'BOOKING_DATE_LIVE'),
      )
      .sort((one, other) => other.made.getTime() - one.made.getTime())
  }

  return {
    'BusSearch/Search': async ({ body }) => {
      const { FromCity, ToCity, TravelDate } = body
      const to = cityName(ToCity)
      // Salem still gets its buses, only after seven seconds instead of 1.4.
      await world.pause(to === 'Salem' ? 7000 : 1400)
      if (to === 'Surat') return noAnswer()
      // An empty list here and no response object at all in the next case: a client has to cope
      // with both.
      if (to === 'Nagpur') return success({ busSearchResponse: { Search_Key: 'BS0', Buses: [] } })
      if (to === 'Mysore') return success({ busSearchResponse: null })
      if (to === 'Kollam')
        return supplierFailure({ busSearchResponse: reason('The bus system is closed for maintenance') })
      if (to === 'Leh') return failed('The road is closed in winter.')
      const Buses = busesOf(FromCity, ToCity, TravelDate)
        .filter((bus) => !hasLeft(bus, world.now()))
        .map(entryOf)
      // Blocking rebuilds this key from the bus key: '102-3-02/10/2027-0' leads back to
      // 'BS-102-3-02/10/2027'. The slashes in the date matter, because the bus key is split at its
      // dashes.
      return success({ busSearchResponse: { Search_Key: `BS-${FromCity}-${ToCity}-${TravelDate}`, Buses } })
    },

    'BusSearch/SeatMap': async ({ body }) => {
      await world.pause(1000)
      const { BusKey, BoardingID, DroppingID } = body
      const bus = busOf(BusKey)
      if (hasLeft(bus, world.now())) return tooLate()
      if (bus.way === 'no seat map') return failed('This operator shows no seats at the moment.')
      if (bus.way === 'points first' && !(BoardingID && DroppingID))
        return failed('Choose your boarding and dropping point first.')
      return success({
        busSeatMapResponse: {
          SeatMap: seatsOf(bus, soldSeats(world, bus.key)),
          SeatMap_Key: `SM-${BusKey}`,
          BoardingDetails: boardingOf(bus),
          DroppingDetails: droppingOf(bus),
        },
      })
    },

    'BusBooking/Blocking': async ({ body, header }) => {
      await world.pause(1500)
      const { BlockingRequest: request, JI_SubRetailerID } = body
      const passengers: BusPassenger[] = request.PAX_Details
      const name = nameOf(passengers)
      // A repeat under the same name and process is no longer the first, so 'mislaid', 'refused'
      // and 'unheard' go wrong once and then get past their hurdle.
      const isFirst = world.count(`seats of ${name} ${header.ProcessId}`) === 1
      // Nothing has been stored at this point, whereas 'unheard' loses its answer after the
      // booking was added.
      if (name === 'mislaid' && isFirst) return noAnswer()
      if (name === 'refused' && isFirst) return failed('The operator is busy. Please try again.')
      const { Search_Key, Bus_Key, SeatMap_Key } = request
      const [from, to, date] = String(Bus_Key).split('-')
      if (Search_Key !== `BS-${from}-${to}-${date}` || SeatMap_Key !== `SM-${Bus_Key}`)
        return failed('These seats are not of this bus. Please search again.')
      const bus = busOf(Bus_Key)
      if (hasLeft(bus, world.now())) return tooLate()
      const map = seatsOf(bus, soldSeats(world, bus.key))
      // One entry for each passenger, in the same order. Blanks are ignored, so 'U10' finds 'U
      // 10'. An unknown number leaves undefined, which the next check refuses before the entries
      // are used without a test.
      const seats = passengers.map(({ Seat_Number }) =>
        map.find((seat) => plainNumber(seat.Seat_Number) === plainNumber(Seat_Number)),
      )
      if (name === 'gone' || !seats.every((seat) => seat?.Bookable))
        return failed('One of these seats was sold a moment ago.')
      const wrong = passengers.find(({ Title }, index) => Title === 'Mr' && seats[index]!.Ladies_Seat)
      if (wrong) return failed(`Seat ${wrong.Seat_Number} is kept for women.`)

      const isDearer = bus.way === 'requotes' && name !== 'unquoted'
      // Taking the bus price off the basic fare gives back the extra of the seat, and 45 goes on
      // top. With a price of 500 and an extra of 50, the basic fare rises from 550 to 595; on an
      // A/C bus, with its 5%, the total goes from 607.5 to 654.75.
      const UpdatedFares = seats.map((seat) =>
        isDearer ? fareOf(bus, seat!.FareMaster.Basic_Amount - bus.price, 45) : seat!.FareMaster,
      )
      const fares = UpdatedFares.map(({ Total_Amount }) => Total_Amount)
      // No money moves yet: the sum, rounded to two decimals, is kept for ticketing. With '99' as
      // JI_SubRetailerID the sub-retailer comes from the header, otherwise from the body.
      const { reference } = world.bookings.add({
        product: 'bus',
        owner: {
          retailer: header.RetailerId ?? '',
          subRetailer: JI_SubRetailerID === '99' ? (header.SubRetailerId ?? '') : JI_SubRetailerID,
          name: passengers[0]!.PAX_Name,
          email: request.Passenger_Email,
          mobile: bookingMobile(world, header, request.Customer_Mobile),
        },
        amount: Math.round(fares.reduce((sum, fare) => sum + fare, 0) * 100) / 100,
        booked: {
          bus,
          boarding: request.Boarding_Id,
          dropping: request.Dropping_Id,
          passengers,
          fares,
          pnr: '',
          cancelled: [],
        },
      })
      // The seats are blocked, but nobody hears of it.
      if (name === 'unheard' && isFirst) return noAnswer()
      // UpdatedFares is left out when the fares stay as they were, so its presence tells the
      // client that the price has risen.
      return success({ Booking_RefNo: reference, ...(isDearer && { UpdatedFares }), ...reason('') })
    },

    'BusConfirmation/Ticketing': async ({ body }) => {
      await world.pause(2200)
      const booking = world.bookings.find(body.BookingRequest.Booking_RefNo, 'bus')
      if (!booking) return failed('This booking is not known.')
      const { reference, amount, booked } = booking
      if (booking.state === 'ticketed') return failed('This booking has its tickets already.')
      const name = nameOf(booked.passengers)
      if (name === 'turned') return refused('', '100')
      // The first request gets lost on its way.
      if (name === 'astray' && world.count(`ticketing ${reference}`) === 1) return noAnswer()
      const payment = { id: reference, amount, charge: 0, mode: FROM_WALLET }
      // Only the wallet is debited here. With another mode the booking must have been paid before,
      // or the next check on its state turns it away.
      if (body.Payment_Mode === FROM_WALLET && !world.pay(reference, payment))
        return failed('There is too little money in your wallet.')
      if (booking.state !== 'paid') return failed('This booking is not paid.')
      // Must be set before 'manual' returns: BusQueue lists paid bookings that carry this mark,
      // and without it the booking would not show up there.
      booked.isAsked = true
      if (name === 'manual') return failed('The operator confirms your seats by telephone.')
      booking.state = 'ticketed'
      booked.pnr = operatorReference(reference)
      // The tickets are written, but nobody hears of it.
      if (name === 'dropped') return noAnswer()
      return success({ Booking_RefNo: reference, Transport_PNR: booked.pnr })
    },

    'BusHistory/History': async (call) => {
      await world.pause(900)
      if (!accountOf(world, call)) return unauthorised()
      const found = madeWithin(call)
      // With nothing found the list is missing altogether, not empty as in BusQueue.
      return success(found.length ? { BusAvailableBookings: found.map(historyEntry) } : {})
    },

    /** Paid, and the operator still works on the tickets. */
    'BusHistory/BusQueue': async (call) => {
      await world.pause(600)
      // The owner filter is empty, so it is mayOpen that leaves out bookings the caller may not
      // see.
      const waiting = world.bookings
        .ofOwner('bus', {})
        .filter((booking) => mayOpen(world, call, booking))
        .filter(({ state, booked }) => state === 'paid' && booked.isAsked)
      return success({ BusQueueDetails: waiting.map(historyEntry) })
    },

    'BusHistory/Ticket': async (call) => {
      await world.pause(800)
      const booking = knownRides(world).find(call.body.Booking_RefNo, 'bus')
      // A booking that the caller may not open gets the same answer as a reference that does not
      // exist.
      if (!booking || !mayOpen(world, call, booking)) return refused('No booking has this reference.')
      return success({ TicketCopy: ticketPage(booking), lobjRequeryResponse: ticketRecord(booking) })
    },

    'BusHistory/CancellationCharge': async (call) => {
      await world.pause(900)
      const booking = knownRides(world).find(call.body.Booking_RefNo, 'bus')
      if (!booking || !mayOpen(world, call, booking)) return failed('No booking has this reference.')
      const { passengers, bus } = booking.booked
      if (bus.way === 'no seat map') return failed('The penalty is not known at the moment.')
      const penalties = passengers.map(({ Seat_Number }, place) => ({
        Seat_Number,
        Cancellation_Penalty: penaltyFor(booking, place, world.now()),
      }))
      // The last passenger comes first, so penalties have to be matched by Seat_Number and not by
      // place. A 'final' bus still lists its penalties, with Cancellable false. Cancellation
      // compares the key given here.
      return success({
        Cancellable: bus.way !== 'final',
        CancellationPenaltyValues: penalties.reverse(),
        CancellationCharge_Key: `CC-${booking.reference}`,
      })
    },

    'BusHistory/Cancellation': async (call) => {
      await world.pause(1500)
      const { Booking_RefNo, BusTicketstoCancel, CancellationCharge_Key } = call.body
      const booking = knownRides(world).find(Booking_RefNo, 'bus')
      if (!booking || !mayOpen(world, call, booking)) return failed('No booking has this reference.')
      const { passengers, cancelled, bus } = booking.booked
      if (bus.way === 'final') return failed('This operator takes no tickets back.')
      if (CancellationCharge_Key !== `CC-${Booking_RefNo}`)
        return failed('The penalty of these seats has run out.')
      const chosen: string[] = BusTicketstoCancel.map(
        ({ Ticket_Number }: { Ticket_Number: string }) => Ticket_Number,
      )
      // Collects places in the passenger list, not seat numbers. Of three passengers, the ticket
      // of the second gives [1] and that of the first gives [0, 1, 2]; if the second seat was
      // given up earlier, the first ticket gives [0, 2].
      const places = passengers.flatMap(({ Seat_Number }, place) =>
        // Nobody travels on without the first passenger.
        !cancelled.includes(Seat_Number) &&
        (chosen.includes(ticketNumber(booking, 0)) || chosen.includes(ticketNumber(booking, place)))
          ? place
          : [],
      )
      if (booking.state !== 'ticketed' || !places.length) return failed('These seats cannot be cancelled.')
      // Adds to the booking's own list, which a later request reads to skip these seats. The
      // booking turns 'cancelled' once every passenger is in it; until then it stays 'ticketed',
      // so the remaining seats can still be given up.
      cancelled.push(...places.map((place) => passengers[place]!.Seat_Number))
      if (cancelled.length === passengers.length) booking.state = 'cancelled'
      world.refund(booking, refundFor(booking, places, world.now()))
      // The seats are given up, but nobody hears of it.
      return bus.way === 'points first' ? noAnswer() : success(reason(''))
    },
  }
}
