import { serverDate } from '@/shell/dates'
import type { ChosenTrip, FlightBooking } from './flight_booking'
import type { TripInfo } from './search/air_search_request'
import type { Offer } from './search/flight_records'

/** Parts of the requests that price a chosen flight anew. */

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
