import { faultsOf } from '@/components/CheckedForm'
import type { Airline } from '@/refdata/airlines'
import type { Airport } from '@/refdata/airports'
import type { CabinClass } from '@/refdata/cabins'
import { hourText, serverDate } from '@/shell/dates'

/** A flight that employees may book, and the rules for it. */
export interface FlightTrip {
  From: Airport | null
  To: Airport | null
  /** "DD/MM/YYYY" */
  OngoingDate: string
  Travel_Class: CabinClass
  isrefund: boolean
  suppid: string
  /** None means any airline. */
  SelectedAirName: readonly Airline[]
  SelectedSSR: string[]
  /** Departures are limited to a window: "09:05", or empty where it has no end. */
  isrttime: boolean
  ttimefrom: string
  ttimeto: string
}

/** The special services that a trip may allow. */
export const SSRInfo: Record<string, string> = {
  BAGGAGE: 'Baggage',
  MEALS: 'Meals',
  COMPLIMENTORY_MEALS: 'Complimentary meals',
  SEAT: 'Seat',
  SPORTS: 'Sports equipment',
  BAGOUTFIRST: 'Bag out first',
  LOUNGE: 'Lounge',
  CELEBRATION: 'Celebration',
  CARRYMORE: 'Carry more',
  FASTFORWARD: 'Fast forward',
  WHEELCHAIR: 'Wheelchair',
  FREQUENTFLYER: 'Frequent flyer',
  OTHERS: 'Others',
}

/** The way back of the first trip under the same rules, or an empty one. */
export function nextFlightTrip([first]: readonly FlightTrip[], today: string): FlightTrip {
  if (first) return { ...first, From: first.To, To: first.From, OngoingDate: today }
  return {
    From: null,
    To: null,
    OngoingDate: today,
    Travel_Class: 'ECONOMY',
    isrefund: false,
    suppid: '',
    SelectedAirName: [],
    SelectedSSR: [],
    isrttime: false,
    ttimefrom: '',
    ttimeto: '',
  }
}

export const flightTripFaults = ({ From, To }: FlightTrip) =>
  faultsOf({ From: !From && 'Please Enter Origin', To: !To && 'Please Enter Destination' })

/** The agency's record of a trip. */
export function flightTripRecord(trip: FlightTrip) {
  const from = trip.isrttime ? trip.ttimefrom : ''
  const to = trip.isrttime ? trip.ttimeto : ''
  return {
    AirlineFilter: trip.SelectedAirName.map(({ Value }) => Value).join(','),
    Class_of_Travel: trip.Travel_Class,
    Destination: trip.To?.Name ?? '',
    Origin: trip.From?.Name ?? '',
    Refundable: trip.isrefund,
    SupplierId: trip.suppid,
    TravelDate: serverDate(trip.OngoingDate),
    AirFilterArray: trip.SelectedAirName,
    Allowed_SSR: trip.SelectedSSR,
    RestrictTravelTime: trip.isrttime,
    TravelFromHour: hourText(from),
    TravelToHour: hourText(to),
    TravelFromHourArray: from,
    TravelToHourArray: to,
  }
}
export type TravelRequestFlightTrip = ReturnType<typeof flightTripRecord>
