/*
 * Turns the chosen trips and the choices made for them into rows for the server. BookingServices
 * sends the trip rows when it asks for services, and later builds one list of choices per trip.
 * Choices are matched to a trip by its position among the chosen trips, so that order must stay
 * the same in between.
 */
import { paxTypeNumbers } from '@/travellers/passenger_fields'
import type { PassengerForm } from '@/travellers/passenger'
import type { FlightBooking } from '../../flight_booking'
import type { SeatChoice } from '../../services/SeatChoice'
import type { ServiceChoice } from '../../services/ServiceChoice'
import { chosenTrips } from '../reprice_request'

/** What requests say of services and seats. */

/** The trips whose services are asked for. */
export const PushSSRTripInfo = (booking: FlightBooking) =>
  chosenTrips(booking).map(({ Flight_Key, Flight_Numbers, SelectedFare }) => ({
    Flight_Key,
    Flight_Numbers,
    ProductClass: SelectedFare.ProductClass,
    Total_Amount: SelectedFare.FareDetails[0]?.Total_Amount,
  }))

/** What is chosen for a trip: services, then seats. */
export const PushSSRDetails = (
  { SelectedSSR, seats }: ServiceChoice,
  forms: readonly PassengerForm[],
  trip: number,
) => [
  ...SelectedSSR.filter(({ Flight_Index }) => Flight_Index === trip).map(
    ({ Pax_Id, SSR_Key, Total_Amount }) => ({
      Pax_Type: paxTypeNumbers[forms.find((form) => form.Pax_Id === Pax_Id)!.Pax_type],
      Pax_Id,
      SSR_Key,
      Total_Amount,
    }),
  ),
  ...PushSeatDetails(seats, trip),
]

/**
 * A trip without seats gives an empty list, which adds nothing after the services. A seat with
 * FlightId 1 appears only in the list for trip 1.
 */
const PushSeatDetails = ({ SelectedSeats }: SeatChoice, trip: number) =>
  SelectedSeats.filter(({ FlightId }) => FlightId === trip).map(({ PassengerID, SSR_Key }) => ({
    Pax_Id: PassengerID,
    SSR_Key,
  }))
