import type { BookingAlert, ChosenTrip, FlightBooking, Trip } from '../flight_booking'
import type { Fare } from '../search/flight_records'
import { readFare } from '../search/read_flight'

/** `Data` of "FlightSearch/AirlineMessage". */
interface NoticesData {
  BookingConfirmationAlerts?: (BookingAlert | null)[] | null
  /** One for each trip, if at all. */
  AirLowFareResponses?: ({ Flight_Key?: string; Fare_Id?: string; Fares?: Fare[] } | null)[] | null
}

/** The notices, and the trips with the keys and fares that came with them. */
export function readNotices(data: unknown, trips: Trip[]): Partial<FlightBooking> {
  const { BookingConfirmationAlerts, AirLowFareResponses } = (data ?? {}) as NoticesData
  const notices = {
    BookingConfirmationAlerts: (BookingConfirmationAlerts ?? []).filter((one) => one !== null),
  }
  const renewed = (AirLowFareResponses ?? []).flatMap((one, index): ChosenTrip[] => {
    const trip = trips[index]
    const fare = one?.Fares?.find(({ Fare_Id }) => Fare_Id === one.Fare_Id)
    if (!trip?.Pushed || !one?.Flight_Key || !fare) return []
    const flight = { ...trip, Flight_Key: one.Flight_Key }
    return [{ ...flight, SelectedFare: readFare(fare, flight) }]
  })
  return renewed.length === trips.length ? { ...notices, Trips: renewed } : notices
}
