/*
 * Holds what happens to a bus booking after the seats are chosen: which seats are taken, what a
 * cancellation costs, and how the booking appears in the history, as a ticket record and as a
 * page. Seats are addressed by their place in the passenger list, and the fares stand in the same
 * order. Cancelled seats are kept by seat number. Older journeys are entered into the world once,
 * with their payments and refunds, and from then on are treated like any other booking.
 */
import dayjs from 'dayjs'
import { SERVER_DATE } from '@/shell/dates'
import { demoAccounts } from '../account/accounts'
import { escapeText } from '../answers'
import { FROM_WALLET, priceOf, type Booking, type World } from '../world'
import { busOf, cityName, clock, departureOf, seatsOf, type Bus } from './buses'

type BusBooking = Booking<'bus'>

const DAY = 86_400_000
const recordDate = ({ date }: Bus) => dayjs(date, SERVER_DATE).format('DD/MM/YYYY')
/**
 * Takes the last five characters: "RIDE11" gives "TPIDE11".
 */
export const operatorReference = (reference: string) => `TP${reference.slice(-5)}`
/**
 * Places count from 0 and tickets from 1, so the first seat of "TPIDE11" has ticket "TPIDE11-1".
 */
export const ticketNumber = ({ booked }: BusBooking, place: number) => `${booked.pnr}-${place + 1}`
/**
 * A bus that departs at this very moment counts as gone.
 */
export const hasLeft = (bus: Bus, now: Date) => !departureOf(bus).isAfter(now)

/** Seats that travellers have bought here cannot be bought again. */
export const soldSeats = (world: World, key: string) =>
  world.bookings
    .ofOwner('bus', {})
    .filter(({ state, booked }) => state !== 'blocked' && booked.bus.key === key)
    .flatMap(({ booked }) =>
      booked.passengers
        .map(({ Seat_Number }) => Seat_Number)
        .filter((seat) => !booked.cancelled.includes(seat)),
    )

/** What the operator keeps of a seat: the more, the nearer the departure. */
export function penaltyFor({ booked }: BusBooking, place: number, now: Date): number {
  // The difference is cut to whole hours: 24 hours and 59 minutes count as 24, which already costs
  // a quarter. After departure it is negative and falls under the half.
  const hours = departureOf(booked.bus).diff(now, 'hour')
  // Rounded to two decimals: a fare of 801.50 with 30 hours to go costs 80.15.
  return Math.round(booked.fares[place]! * (hours > 24 ? 0.1 : hours > 12 ? 0.25 : 0.5) * 100) / 100
}

/** What comes back for the seats at these places. */
export const refundFor = (booking: BusBooking, places: Iterable<number>, now: Date) =>
  [...places].reduce(
    (sum, place) => sum + Math.round((booking.booked.fares[place]! - penaltyFor(booking, place, now)) * 100),
    0,
  ) / 100

/**
 * Amount and charge are given separately, and the travel date has midnight in place of the real
 * departure time.
 */
export const historyEntry = (booking: BusBooking) => {
  const { bus, pnr } = booking.booked
  const { amount, charge } = priceOf(booking)
  return {
    Booking_RefNo: booking.reference,
    Transport_PNR: pnr,
    Total_Amount: amount,
    GatewayCharges: charge,
    Operator_Name: bus.operator,
    From_City: cityName(bus.from),
    To_City: cityName(bus.to),
    TravelDate: `${recordDate(bus)} 00:00:00`,
  }
}

export function ticketRecord(booking: BusBooking) {
  const { reference, owner, booked } = booking
  const { bus, passengers, fares, pnr, cancelled } = booked
  const { amount, charge } = priceOf(booking)
  // An operator's number outweighs a pending request. This status holds for the whole booking;
  // seats cancelled singly show "Cancelled" in its place.
  const Status = pnr ? 'Success' : booked.isAsked ? 'Pending' : 'Blocked'
  return {
    Booking_RefNo: reference,
    Transport_PNR: pnr,
    Bus_Detail: {
      Operator_Name: bus.operator,
      From_City: cityName(bus.from),
      To_City: cityName(bus.to),
      TravelDate: recordDate(bus),
    },
    BookingPaymentDetails: [{ Payment_Amount: amount, Gateway_Charges: charge }],
    RetailerDetail: { RetailerServiceFee: 0 },
    CustomerDetail: { Customer_Mobile: owner.mobile, Customer_Email: owner.email },
    PAX_Details: passengers.map((passenger, place) => ({
      Seat_Number: passenger.Seat_Number,
      Ticket_Number: ticketNumber(booking, place),
      PAX_Name: passenger.PAX_Name,
      Age: Number(passenger.Age),
      Gender: passenger.Gender === 'Male' ? 0 : 1,
      Fare: { Total_Amount: fares[place] },
      Status: cancelled.includes(passenger.Seat_Number) ? 'Cancelled' : Status,
      Primary: place === 0,
    })),
  }
}

/** The ticket as a page. */
export function ticketPage(booking: BusBooking): string {
  const { bus, boarding, dropping, passengers, pnr, cancelled } = booking.booked
  const point = (points: Bus['boarding'], id: string) => {
    // An unknown id falls back to the first point, so each list must have at least one.
    const found = points.find((one) => one.id === id) ?? points[0]!
    // The minutes are added to the travel date, so a stop after midnight shows the next day: 1500
    // minutes is 25 hours, one day on.
    return `${dayjs(bus.date, SERVER_DATE).add(found.at, 'minute').format('DD/MM/YYYY')} ${clock(found.at)}, ${found.name}`
  }
  const rows = [
    ['Operator', `${bus.operator}, ${bus.type}`],
    ['Boarding', point(bus.boarding, boarding)],
    ['Dropping', point(bus.dropping, dropping)],
    ...passengers.map(({ Seat_Number, Title, PAX_Name, Age }) => [
      `Seat ${Seat_Number}`,
      `${Title} ${PAX_Name}, ${Age}${cancelled.includes(Seat_Number) ? ' (cancelled)' : ''}`,
    ]),
    ['Paid', `₹ ${priceOf(booking).total.toFixed(2)}`],
  ]
  // Each table cell goes through escapeText, so a name with "<" in it appears as typed.
  return `<style>.bus { font: 14px sans-serif; padding: 16px } .bus table { width: 100%; border-collapse: collapse }
    .bus td { padding: 8px 4px; border-bottom: 1px solid #ccc; vertical-align: top }</style>
    <div class="bus"><h2>Bus ticket</h2><h3>${escapeText(`${cityName(bus.from)} to ${cityName(bus.to)}`)}</h3>
    <p>Booking ${booking.reference}<br>Transport PNR <b>${pnr}</b></p>
    <table>${rows.map((row) => `<tr>${row.map((cell) => `<td>${escapeText(cell!)}</td>`).join('')}</tr>`).join('')}</table></div>`
}

/** Journeys that an account booked before: the place in the list of buses, days from the start, and when it was booked. */
const olderRides: [bus: number, leaves: number, made: number, cancelled?: true][] = [
  [2, 12, -4],
  [3, -25, -30],
  [5, 9, -6, true],
  [7, 15, -2],
  [9, 20, -1],
  [12, 22, -1],
]

/** All bookings. The older journeys are entered when somebody first asks: "RIDE11" is the first login's first. */
export function knownRides(world: World) {
  // Later calls must skip this block, or every journey would be added and paid for again.
  if (world.count('older rides') === 1)
    demoAccounts.forEach(({ user }, person) => {
      for (const [index, [number, leaves, made, cancelled]] of olderRides.entries()) {
        // Dates are counted from the start of the world and not from the present call, so it makes
        // no difference when somebody first asks.
        const date = dayjs(world.started).add(leaves, 'day').format(SERVER_DATE)
        const bus = busOf(`102-3-${date}-${number}`)
        // All logins ride the same buses, three seats each: the first takes free seats 0 to 2, the
        // second 3 to 5. Filtering comes before slicing, so that unusable seats do not shorten a
        // group.
        const chosen = seatsOf(bus, [])
          .filter(({ Bookable, Ladies_Seat }) => Bookable && !Ladies_Seat)
          .slice(person * 3, person * 3 + 3)
        const fares = chosen.map(({ FareMaster }) => FareMaster.Total_Amount)
        // Rounding removes the binary fractions that adding decimal fares can leave.
        const amount = Math.round(fares.reduce((sum, fare) => sum + fare, 0) * 100) / 100
        // The second login's third journey is "RIDE23". Both numbers need to stay below ten, or
        // "RIDE111" could mean two different journeys.
        const reference = `RIDE${person + 1}${index + 1}`
        const { LastName, FirstName, EmailID, RetailerId, SubRetailerId, CustomerMobile } = user
        const names = [FirstName, 'Ravi', 'Meera']
        // Place 1 is Ravi, hence the other title and gender. The first space in a seat number is
        // dropped, so "A 1" is stored as "A1".
        const passengers = chosen.map(({ Seat_Number }, place) => ({
          Title: place === 1 ? 'Mr' : 'Ms',
          PAX_Name: `${names[place]} ${LastName}`,
          Gender: place === 1 ? 'Male' : 'Female',
          Age: 31 + place,
          Seat_Number: Seat_Number.replace(' ', ''),
        }))
        // The days are negative, so the booking lies before the start of the world.
        const at = new Date(world.started.getTime() + made * DAY)
        // In a cancelled journey every seat is also listed as cancelled, which is what frees the
        // seats in soldSeats; the state alone would not.
        const booking = world.bookings.add({
          reference,
          product: 'bus',
          owner: {
            retailer: RetailerId ?? '',
            subRetailer: SubRetailerId ?? '',
            name: passengers[0]!.PAX_Name,
            email: EmailID ?? '',
            mobile: CustomerMobile,
          },
          made: at,
          state: cancelled ? 'cancelled' : 'ticketed',
          amount,
          booked: {
            bus,
            boarding: 'B2',
            dropping: 'D1',
            passengers,
            fares,
            pnr: operatorReference(reference),
            cancelled: cancelled ? passengers.map(({ Seat_Number }) => Seat_Number) : [],
          },
        })
        // Agents pay from the wallet without a charge. The refund below is reckoned at the time of
        // booking: the cancelled journey was made 15 days before departure, so the operator keeps
        // a tenth, and the rest comes back a day later.
        const by = RetailerId ? { charge: 0, mode: FROM_WALLET } : { charge: 15.5, mode: 'Credit Card' }
        world.pay(reference, { id: reference, amount, ...by }, at)
        if (cancelled)
          world.refund(booking, refundFor(booking, chosen.keys(), at), new Date(at.getTime() + DAY))
      }
    })
  return world.bookings
}
