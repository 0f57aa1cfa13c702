/*
 * Gives each demo account and one guest a set of earlier bookings, made as real ones are.
 * `knownBookings` enters them once per world, on the first call, and then hands out the shared
 * `world.bookings`. For each entry `add` runs a flight search as of the day the booking was made,
 * keeps the first flight found, stores the booking, then pays for it and, if cancelled, refunds
 * it. All dates count from `world.started`, so they stay put however long the agency runs.
 */
import type { PaxDetails } from '@/travellers/pax_details'
import { demoAccounts, type Account } from '../account/accounts'
import { deployment } from '@deployment'
import { FROM_WALLET, type World } from '../world'
import { paidFare, sumOf, type BookedFlight } from './booked_flight'
import { premiumFor } from './insurance'
import { everythingOf } from './part_states'
import { noteRefund } from './refunds'
import { searchAnswer } from './search_answer'

const DAY = 86_400_000

/** A booking that an account had before the agency was started: when it was made and flies, in days from then. */
interface OlderBooking {
  trip: 'ONE_WAY' | 'ROUNDTRIP' | 'SPECIALROUNDTRIP' | 'MULTICITY'
  /**
   * One more than `flies` has: leg n goes from airport n to airport n + 1. DEL, BOM, MAA with 40
   * and 44 gives DEL to BOM on day 40 and BOM to MAA on day 44.
   */
  airports: string[]
  /** Of each direction or leg. */
  flies: number[]
  /**
   * Zero or less. A cancelled booking is refunded two days later, so -30 puts the refund at -28; a
   * cancelled one needs -2 or less to keep that out of the future.
   */
  made: number
  airline?: string
  /**
   * "partly" is not stored as a state: such a booking counts as ticketed, but its flights after
   * the first have an empty PNR.
   */
  state?: 'cancelled' | 'held' | 'partly'
  /** Whoever travels beside the owner of the account. */
  others?: [title: string, firstName: string, type: 'ADT' | 'CHD'][]
}

/**
 * The position of an entry goes into its reference, so a new one belongs at the end; put in
 * between, it would renumber those after it.
 */
const olderBookings: OlderBooking[] = [
  { trip: 'ONE_WAY', airports: ['DEL', 'BOM'], flies: [-20], made: -45 },
  { trip: 'ONE_WAY', airports: ['MAA', 'BLR'], flies: [25], made: -30, state: 'cancelled' },
  { trip: 'MULTICITY', airports: ['DEL', 'BOM', 'MAA'], flies: [40, 44], made: -14 },
  { trip: 'SPECIALROUNDTRIP', airports: ['DEL', 'GOI', 'DEL'], flies: [30, 36], made: -9 },
  {
    trip: 'ROUNDTRIP',
    airports: ['BOM', 'HYD', 'BOM'],
    flies: [16, 18],
    made: -6,
    airline: 'AI',
    state: 'partly',
  },
  {
    trip: 'ROUNDTRIP',
    airports: ['MAA', 'DEL', 'MAA'],
    flies: [21, 28],
    made: -4,
    airline: '6E',
    others: [
      ['Mr', 'Vikram', 'ADT'],
      ['Miss', 'Nila', 'CHD'],
    ],
  },
  { trip: 'ONE_WAY', airports: ['MAA', 'BOM'], flies: [12], made: -1, state: 'held' },
  { trip: 'ONE_WAY', airports: ['BOM', 'DEL'], flies: [1], made: -1 },
  {
    trip: 'ROUNDTRIP',
    airports: ['MAA', 'BOM', 'MAA'],
    flies: [2, 6],
    made: -5,
    airline: '6E',
    others: [
      ['Mr', 'Ravi', 'ADT'],
      ['Mrs', 'Meera', 'ADT'],
    ],
  },
]

/** Has booked without a login. */
const guest: Pick<Account, 'user'> = {
  user: {
    CustomerMobile: '9840000010',
    Title: 'Ms',
    FirstName: 'Maya',
    LastName: 'Iyer',
    EmailID: 'maya@example.com',
  },
}

/**
 * All bookings. The older ones are entered when somebody first asks, with references that stay the same: "DEMO11" is
 * the first account's first booking, "GUEST001" the guest's.
 */
export function knownBookings(world: World) {
  if (world.count('older bookings') === 1)
    for (const [index, booking] of olderBookings.entries()) {
      demoAccounts.forEach((account, person) => add(world, account, booking, `DEMO${person + 1}${index + 1}`))
      add(world, guest, booking, `GUEST00${index + 1}`)
    }
  return world.bookings
}

function add(world: World, { user }: Pick<Account, 'user'>, booking: OlderBooking, reference: string) {
  const { trip, airports, flies, made, airline, state, others = [] } = booking
  const day = (ahead: number) => new Date(world.started.getTime() + ahead * DAY)
  // Month, day, year with slashes, as the search takes it. The day is that of UTC, whatever the
  // time zone of the machine.
  const date = (ahead: number) => {
    const [year, month, dayOfMonth] = day(ahead).toISOString().slice(0, 10).split('-')
    return `${month}/${dayOfMonth}/${year}`
  }
  // The owner is an adult and is not among `others`. With one more adult and one child that makes
  // 1 + 2 - 1 = 2 adults and 1 child.
  const children = others.filter(([, , type]) => type === 'CHD').length
  const { TripDetails } = searchAnswer(
    {
      ThreadIndex: 0,
      InventoryType: 0,
      Adult_Count: 1 + others.length - children,
      Child_Count: children,
      Infant_Count: 0,
      Class_Of_Travel: 'ECONOMY',
      Booking_Type: trip,
      Filtered_Airline: airline ? [{ Airline_Code: airline }] : [],
      TripInfo: flies.map((ahead, leg) => ({
        Origin: airports[leg]!,
        Destination: airports[leg + 1]!,
        TravelDate: date(ahead),
      })),
      mostFlights: 3,
    },
    '',
    day(made),
  )
  // One flight for each trip with its first fare, which is the one booked. The copies leave the
  // search's own flights with all their fares. A trip without flights adds nothing here.
  const flights = TripDetails.flatMap(({ Flights }) => Flights.slice(0, 1)).map((flight) => ({
    ...flight,
    Fares: flight.Fares.slice(0, 1),
  }))
  // The owner comes first and has Pax_Id 1. The others take the owner's last name.
  const passengers = [[user.Title, user.FirstName, 'ADT'], ...others].map(
    ([Title, First_Name, Pax_type], index) =>
      ({
        Title,
        First_Name,
        Last_Name: user.LastName,
        Gender: Title === 'Mr' || Title === 'Mstr' ? 'Male' : 'Female',
        Pax_type,
        Pax_Id: index + 1,
      }) as PaxDetails,
  )
  // An account with a retailer of its own is an agent's. This decides the fare that counts as paid
  // as well as the way of paying.
  const byAgent = Boolean(user.RetailerId)
  const plans = others.length ? [`PLAN6-${trip}`] : []
  const booked: BookedFlight = {
    flights,
    passengers,
    byAgent,
    services: [],
    vas: [],
    deals: [],
    invoice: null,
    remark: '',
    hold: state === 'held',
    ticketsBlocked: true,
    insurance: plans.length ? `IN${reference}` : undefined,
    plans,
    // Both directions of a round trip with one airline carry the same PNR.
    pnrs: flights.map((_, index) => (state === 'partly' && index ? '' : `${reference.slice(-3)}XYZ`)),
  }
  const { RetailerID, SubRetailerID } = deployment.Retailers.IN!
  // Insurance is part of the amount, but the card charge is not: that goes with the payment.
  const amount =
    sumOf(flights, passengers, (fare) => paidFare(fare, byAgent)) + premiumFor(plans, passengers.length)
  // Comes before the payment, which names its booking by the reference alone.
  const added = world.bookings.add({
    reference,
    product: 'flight',
    owner: {
      retailer: user.RetailerId ?? RetailerID,
      subRetailer: user.SubRetailerId ?? SubRetailerID,
      name: [user.Title, user.FirstName, user.LastName].join(' '),
      email: user.EmailID ?? '',
      mobile: user.CustomerMobile,
    },
    made: day(made),
    state: state === 'cancelled' || state === 'held' ? state : 'ticketed',
    amount,
    booked,
  })
  // Agents pay for what is held once it is ticketed.
  if (state === 'held' && byAgent) return
  const by = byAgent ? { charge: 0, mode: FROM_WALLET } : { charge: 120, mode: 'Credit Card' }
  world.pay(reference, { id: reference, amount, ...by }, day(made))
  const cancelled = day(made + 2)
  // Everything is cancelled at once and the money counts as returned, so the refund is noted with
  // its amounts and a processing date. `noteRefund` gives the sum that the world then pays back.
  if (state === 'cancelled')
    world.refund(added, noteRefund(added, everythingOf(booked), cancelled, true), cancelled)
}
