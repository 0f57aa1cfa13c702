import { hundredths } from '@/shell/money'
import { partySum } from '../fare_sums'
import type { FlightBooking } from '../flight_booking'
import { partyOf } from '../party'
import { isDeal } from '../search/fare_pricing'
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

/**
 * What a list has promised to come off the fares that were taken from it, as it said that and as the amount that their
 * airlines give. Once the fares are priced, it has been kept or not.
 */
export function promisedDiscount(booking: FlightBooking) {
  const trips = chosenTrips(booking)
  const party = partyOf(booking)
  const amounts = trips.map(({ SelectedFare, TripIndex: leg }) => {
    const { PromoFareDiscount = 0, FareDetails } = SelectedFare
    if (isDeal(SelectedFare, { tripType: booking.BookingType, leg })) return 0
    // Infants have no discount.
    return partySum(FareDetails, party, ({ PAX_Type }) => (PAX_Type === 2 ? 0 : PromoFareDiscount))
  })
  return {
    instantOff: trips.flatMap(({ SelectedFare }) => SelectedFare.PromoFareMessage || []).join(', '),
    byAirlines: amounts.reduce((sum, amount) => sum + amount, 0),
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
  // Whoever comes from a flight-search engine has seen no price here that could have dropped.
  const isDrop = difference < 0 && (!now.booking.IsGoogleMeta || wasPriced(before.booking))
  const change: FareChange = {
    kind: difference > 0 ? 'increase' : isDrop ? 'decrease' : 'same',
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

const wasPriced = (booking: FlightBooking) => Boolean(chosenTrips(booking)[0]?.Required_PAX_Details)

const toldCabin = (booking: FlightBooking) => wasPriced(booking) && mixedCabin(booking)?.flown

/**
 * The flights that leave or arrive at other times than before. Each leg of a multi-city trip counts its segments anew, so
 * that they cannot be told apart: those are not compared.
 */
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
