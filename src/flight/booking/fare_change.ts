import { hundredths } from '@/shell/money'
import { partyAmount, partySum } from '../fare_sums'
import type { ChosenTrip, FlightBooking } from '../flight_booking'
import { partyOf } from '../party'
import type { Segment } from '../search/flight_records'
import { chosenTrips } from './reprice_request'

/** What stood on the screen when a price was asked for. */
export interface PriceOnShow {
  booking: FlightBooking
  TotalTicketCost: number
  /** What the traveller was told to pay. */
  payable: number
  /** What was to come off that: "₹ 350 Instant off". */
  instantOff?: string
}

interface TimeChange {
  selected: Segment
  current: Segment
}

/** A service, a seat or a code that was chosen and is not to be had any more. */
export interface Dropped {
  /** "Adult 1: Veg Sandwich" */
  text: string
  amount: number
}

export interface FamilySwitch {
  /** Name of the new family. */
  to: string
  /** Otherwise it took the place of one that the airline refused. */
  wanted: boolean
  /** What belonged to the family before. */
  dropped?: readonly Dropped[]
}

/** What the traveller has to know before the booking goes on. */
export interface FareChange {
  kind: 'increase' | 'decrease' | 'same'
  /** Without what has been dropped. */
  was: number
  instantOff?: string
  /** What will be paid. */
  now: number
  times: TimeChange[]
  /** A part of the journey is flown in another cabin than the one searched for. */
  cabin?: { searched: string; flown: string }
  /** The fare is one of another family than before. */
  family?: FamilySwitch
  dropped: readonly Dropped[]
}

/** Whether the traveller may decline: a change of the fare family that was wanted is only told. */
export const isQuestion = ({ kind, times, cabin, family }: FareChange) =>
  kind !== 'same' || times.length > 0 || Boolean(cabin) || family?.wanted === false

type ChosenFare = ChosenTrip['SelectedFare']

/**
 * What the results have told of flights: each price as it stood there, and what was promised to come off it. For a booking
 * that has been priced since, what stands on the screen.
 */
export function promisedPrice(onShow: PriceOnShow, agent: boolean): PriceOnShow {
  const { booking } = onShow
  if (isPriced(booking)) return onShow
  const party = partyOf(booking)
  const fares = chosenTrips(booking).map(({ SelectedFare }) => SelectedFare)
  const sum = (amount: (fare: ChosenFare) => number) => fares.reduce((all, fare) => all + amount(fare), 0)
  // A deal is taken off by the booking, the discount of a dearer fare by its airline; infants have none.
  const discount = ({ FareDiff = 0, PromoFareDiscount = 0, FareDetails }: ChosenFare) =>
    FareDiff > 0 ? partySum(FareDetails, party, (row) => (row.PAX_Type === 2 ? 0 : PromoFareDiscount)) : 0
  return {
    booking,
    TotalTicketCost: onShow.TotalTicketCost - sum(discount),
    payable: sum((fare) => partyAmount(fare, party, { tripType: booking.BookingType, agent })),
    instantOff: fares.flatMap(({ PromoFareMessage }) => PromoFareMessage || []).join(', '),
  }
}

/** Nothing when price, times and cabin are as they were. */
export function fareChange(
  before: PriceOnShow,
  now: PriceOnShow,
  family?: FamilySwitch,
  gone: readonly Dropped[] = [],
): FareChange | null {
  const dropped = [...(family?.dropped ?? []), ...gone]
  const difference = hundredths(now.TotalTicketCost - before.TotalTicketCost)
  const change: FareChange = {
    kind: difference > 0 ? 'increase' : difference < 0 ? 'decrease' : 'same',
    was: dropped.reduce((was, { amount }) => hundredths(was - amount), before.payable),
    instantOff: before.instantOff,
    now: now.payable,
    times: movedFlights(before.booking, now.booking),
    cabin: mixedCabin(now.booking),
    family,
    dropped,
  }
  // Told with the first price, and not again with the next.
  if (change.cabin?.flown === toldCabin(before.booking)) change.cabin = undefined
  return family || isQuestion(change) ? change : null
}

const isPriced = (booking: FlightBooking) => Boolean(chosenTrips(booking)[0]?.Required_PAX_Details)

const toldCabin = (booking: FlightBooking) => (isPriced(booking) ? mixedCabin(booking)?.flown : undefined)

/** The flights that leave or arrive at other times than before. The legs of a multi-city trip can't be told apart. */
function movedFlights(before: FlightBooking, now: FlightBooking): TimeChange[] {
  if (now.BookingType === 'MULTICITY') return []
  return chosenTrips(now).flatMap(({ TripIndex, Segments }) => {
    const earlier = chosenTrips(before).find((trip) => trip.TripIndex === TripIndex)
    return Segments.flatMap((current) => {
      const selected = earlier?.Segments.find(
        (one) =>
          Number(one.Segment_Id) === Number(current.Segment_Id) &&
          Boolean(one.Return_Flight) === Boolean(current.Return_Flight),
      )
      const moved =
        selected &&
        (selected.Departure_DateTime !== current.Departure_DateTime ||
          selected.Arrival_DateTime !== current.Arrival_DateTime)
      return moved ? { selected, current } : []
    })
  })
}

/** The one supplier whose fares mix cabins without saying so. */
const MIXES_CABINS = 3

/** Suppliers write "PREMIUMECONOMY" and "FIRSTCLASS". */
const cabinName = (cabin: string) =>
  cabin
    .toUpperCase()
    .replace(/[^A-Z]/g, '')
    .replace(/CLASS$/, '')

function mixedCabin(booking: FlightBooking): FareChange['cabin'] {
  const trips = chosenTrips(booking)
  if (trips[0]?.API_Id !== MIXES_CABINS) return undefined
  const flown = trips
    .flatMap(({ SelectedFare }) => SelectedFare.FareDetails)
    .flatMap(({ FareClasses }) => FareClasses.flatMap(({ CabinClass }) => CabinClass || []))
    .findLast((cabin) => cabinName(cabin) !== cabinName(booking.Travel_Class))
  return flown === undefined ? undefined : { searched: booking.Travel_Class, flown }
}
