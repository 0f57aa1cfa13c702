import { isMail } from '@/components/field_rules'
import { serverDate } from '@/shell/dates'
import type { Shell } from '@/shell/shell'
import type { ChosenTrip, FlightBooking } from '../flight_booking'
import type { TripInfo } from '../search/air_search_request'
import type { Offer } from '../search/flight_records'

/** What the requests that price a booking anew say of its trips. */

/** The legs of a multi-city trip have fares of their own: each is asked for by itself. */
export const isPricedByLeg = ({ BookingType, Discounted_Fare }: FlightBooking) =>
  BookingType === 'MULTICITY' && !Discounted_Fare

export const chosenTrips = ({ Trips }: Pick<FlightBooking, 'Trips'>): ChosenTrip[] =>
  Trips.flatMap((trip) => (trip.Pushed ? trip : []))

/** The trips that belong into one request: that of a leg, or all. */
const tripsOf = (booking: FlightBooking, leg: number) =>
  chosenTrips(booking).filter(({ TripIndex }) => !isPricedByLeg(booking) || TripIndex === leg)

/** A fare of a flight may come from an offer of its own. */
const keyOf = ({ SelectedFare, Flight_Key }: ChosenTrip) => SelectedFare.Flight_Key || Flight_Key

/** The trips of a re-price request. */
export function PushTripInfo(booking: FlightBooking, leg: number) {
  return tripsOf(booking, leg).map((trip) => {
    const { Fare_Id, ProductClass, FareDetails } = trip.SelectedFare
    if (isPricedByLeg(booking)) return { Fare_Id, Flight_Key: trip.Flight_Key }
    return {
      Fare_Id,
      Flight_Key: keyOf(trip),
      Flight_Numbers: trip.Flight_Numbers,
      ProductClass,
      Total_Amount: FareDetails[0]?.Total_Amount,
    }
  })
}

/** The trips for a question about notices, and for the price of a quick booking. */
export function PushTripInfos(booking: FlightBooking, leg: number) {
  return tripsOf(booking, leg).map((trip) => {
    const { Fare_Id, Swap_Allowed } = trip.SelectedFare
    if (isPricedByLeg(booking)) return { Fare_Id, Flight_Key: trip.Flight_Key }
    return {
      Fare_Id,
      Flight_Key: keyOf(trip),
      AirLowFareRequestDetails: Swap_Allowed ? GetAllFlightKey(trip) : [],
    }
  })
}

/** The offers among which the server may swap the chosen fare: all that brought a fare of the flight. */
export function GetAllFlightKey({
  Fares,
  Offers = [],
}: ChosenTrip): Pick<Offer, 'Flight_Key' | 'InventoryType'>[] {
  const ids = new Set((Fares as Partial<Offer>[]).map(({ Flight_Id }) => Flight_Id))
  return [...ids].flatMap((id) =>
    Offers.filter(({ Flight_Id }) => Flight_Id === id).map(({ Flight_Key, InventoryType }) => ({
      Flight_Key,
      InventoryType,
    })),
  )
}

/** The one leg that the server wants to know: the way back when there is one. */
export function PushFlightInfo(booking: FlightBooking): TripInfo[] {
  const { OriginCode, DestinationCode, OngoingDate, ReturnDate, BookingType } = booking
  return BookingType === 'ROUNDTRIP' || BookingType === 'SPECIALROUNDTRIP'
    ? [{ Origin: DestinationCode, Destination: OriginCode, TravelDate: serverDate(ReturnDate), Trip_Id: 2 }]
    : [{ Origin: OriginCode, Destination: DestinationCode, TravelDate: serverDate(OngoingDate), Trip_Id: 1 }]
}

/** The search behind the booking, as a re-price wants it. */
function searchBehind(booking: FlightBooking) {
  const [first] = chosenTrips(booking)
  return {
    ThreadIndex: first!.InventoryType,
    Adult_Count: booking.Adult_Count,
    Child_Count: booking.Child_Count,
    Infant_Count: booking.Infant_Count,
    Class_Of_Travel: booking.Travel_Class,
    Excluded_Airline: [{ Airline_Code: '' }],
    Filtered_Airline: [{ Airline_Code: first!.Airline_Code }],
    Host_Search: booking.HostSearch,
    Booking_Type: booking.BookingType,
    Travel_Type: booking.Travel_Type,
    Resident_of_India: 1,
    InventoryType: first!.InventoryType,
    TripInfo: PushFlightInfo(booking),
  }
}

export interface Asker {
  PaxMobileNumber: string
  EmailID: string
  GSTMandatory: boolean
  /** It is not the first price of this booking. */
  priced?: boolean
}

/** The booking screen's request for the price of a leg, or of all trips together. */
export function repriceRequest(
  { root, Config, isAgent }: Shell,
  booking: FlightBooking,
  leg: number,
  { PaxMobileNumber, EmailID, GSTMandatory, priced = false }: Asker,
) {
  const user = root.UserInfo
  const isCustomer = user && !isAgent
  // At the first price a guest may not have typed anything yet.
  const isTyped = Boolean(user) || priced
  const mobile = isTyped || PaxMobileNumber.length === 10 ? PaxMobileNumber : Config.SuperUser
  return {
    ProcessID: booking.ProcessID,
    Trips: PushTripInfo(booking, leg),
    Search_Key: tripsOf(booking, leg)[0]!.Search_Key,
    Customer_Mobile: isCustomer ? user.CustomerMobile : mobile,
    GST_Input: GSTMandatory,
    Customer_Email: isTyped || isMail(EmailID) ? EmailID : Config.SuperUserEmail,
    B2BFlag: user ? user.B2BFlag : 1,
    MetaAPIBooking: priced,
    AirSearchRequest: searchBehind(booking),
  }
}
