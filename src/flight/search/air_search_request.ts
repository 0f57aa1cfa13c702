import type { Config } from '@/shell/config'
import { serverDate } from '@/shell/dates'
import {
  isRoundTrip,
  GetTravelType,
  type SearchCriteria,
  type TravelType,
  type TripType,
} from '../search_form/search_criteria'

/** One question of "FlightSearch/Search"; the request header comes from the server client. */
export interface AirSearchRequest {
  ThreadIndex: number
  Adult_Count: number
  Child_Count: number
  Infant_Count: number
  Class_Of_Travel: 'ECONOMY' | 'PREMIUM_ECONOMY' | 'BUSINESS' | 'FIRST'
  Excluded_Airline: AirlineCode[]
  Filtered_Airline: AirlineCode[]
  Host_Search: boolean
  Booking_Type: TripType
  Travel_Type: TravelType
  Resident_of_India: 1
  InventoryType: number
  TripInfo: TripInfo[]
  SrCitizen_Search: boolean
  StudentFare_Search: boolean
  DoctorOrNurse_Search: boolean
}

interface AirlineCode {
  Airline_Code: string
}

export interface TripInfo {
  Origin: string
  Destination: string
  /** The places' names; multi-city trips only. */
  OriginID?: string
  DestinationID?: string
  /** "MM/DD/YYYY" */
  TravelDate: string
  Trip_Id: number
}

/** Which fare thread asks: its place in the configured list, and the inventory it searches. */
interface ThreadChoice {
  ThreadIndex: number
  InventoryType: number
  /** Airline codes that the thread is restricted to; one empty code for none. */
  airlines: string[]
}

type Threads = Pick<Config, 'AirThreadList'>

const RETAIL = 0
const DEFENCE = 3

/**
 * The requests of a search: one for each fare thread and airline group, all sent at once. A multi-city trip
 * with a fare for each leg is asked for leg by leg.
 */
export function airSearchRequests(criteria: SearchCriteria, leg: number, { AirThreadList }: Threads) {
  const { Domestic, International } = AirThreadList.B2C
  const threads = travelType(criteria, leg) === 'DOMESTIC' ? Domestic : International
  return threads.flatMap((thread, ThreadIndex) => {
    if (ThreadIndex === DEFENCE && !criteria.defence) return []
    // A multi-city trip is sold at retail fares only.
    if (ThreadIndex !== RETAIL && criteria.tripType === 'MULTICITY') return []
    // The inventory 4 is never searched.
    const InventoryType = ThreadIndex > DEFENCE ? ThreadIndex + 1 : ThreadIndex
    return Object.values(thread)
      .flat()
      .map(({ Airline_Code: airlines }) =>
        airSearchRequest(criteria, { ThreadIndex, InventoryType, airlines }, leg),
      )
  })
}

export const airSearchRequest = (
  criteria: SearchCriteria,
  thread: ThreadChoice,
  leg = 0,
): AirSearchRequest => ({
  ThreadIndex: thread.ThreadIndex,
  Adult_Count: criteria.adults,
  Child_Count: criteria.children,
  Infant_Count: criteria.infants,
  Class_Of_Travel: travelClass(criteria),
  Excluded_Airline: [{ Airline_Code: '' }],
  Filtered_Airline: thread.airlines.map((Airline_Code) => ({ Airline_Code })),
  Host_Search: criteria.noCache,
  Booking_Type: criteria.tripType,
  Travel_Type: travelType(criteria, leg),
  Resident_of_India: 1,
  InventoryType: thread.InventoryType,
  TripInfo: PushTripInfo(criteria, leg),
  SrCitizen_Search: criteria.senior,
  StudentFare_Search: criteria.student,
  DoctorOrNurse_Search: criteria.doctor,
})

/** The cabin as the server calls it. */
export const travelClass = ({ cabin }: SearchCriteria) => (cabin === 'PREMIUM' ? 'PREMIUM_ECONOMY' : cabin)

/** The legs as the server reads them; a round trip has its way back as the second one. */
function PushTripInfo(criteria: SearchCriteria, leg = 0): TripInfo[] {
  if (criteria.tripType === 'MULTICITY')
    return legsOf(criteria, leg).map((one) => ({
      Origin: one.from.Value,
      Destination: one.to.Value,
      OriginID: one.from.Name,
      DestinationID: one.to.Name,
      TravelDate: serverDate(one.date),
      Trip_Id: criteria.legs.indexOf(one) + 1,
    }))
  const [{ from, to, date }] = criteria.legs
  const onward = { Origin: from.Value, Destination: to.Value, TravelDate: serverDate(date), Trip_Id: 1 }
  if (!isRoundTrip(criteria)) return [onward]
  const TravelDate = serverDate(criteria.returnDate)
  return [onward, { Origin: to.Value, Destination: from.Value, TravelDate, Trip_Id: 2 }]
}

/** The legs that one run searches: all of them together, or one of a multi-city trip. */
export const legsOf = ({ tripType, multiCityFare, legs }: SearchCriteria, leg: number) =>
  tripType === 'MULTICITY' && !multiCityFare ? legs.slice(leg, leg + 1) : legs

/** Domestic when every leg of the run is. */
export const travelType = (criteria: SearchCriteria, leg = 0): TravelType =>
  legsOf(criteria, leg).every((one) => GetTravelType(one) === 'DOMESTIC') ? 'DOMESTIC' : 'INTERNATIONAL'
