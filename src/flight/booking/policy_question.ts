import type { PolicyQuestion } from '../fare_policy/change_rules'
import type { ChosenTrip } from '../flight_booking'
import type { Fare } from '../search/flight_records'
import type { BookingEngine } from './BookingEngine'

/** Asks what it costs to give up or change a fare of a chosen flight. */
export const policyQuestion = (
  { booking, ProcessID }: BookingEngine,
  flight: ChosenTrip,
  fare: Fare = flight.SelectedFare,
): PolicyQuestion => ({
  fare,
  flight,
  searchKey: flight.Search_Key,
  travelType: booking!.Travel_Type,
  processId: ProcessID,
})
