import type { PolicyQuestion } from '../fare_policy/change_rules'
import type { ChosenTrip } from '../flight_booking'
import type { Fare } from '../search/flight_records'
import type { OpenBooking } from './OpenBooking'

/** Asks what it costs to give up or change a fare of a chosen flight. */
export const policyQuestion = (
  { record, ProcessID }: OpenBooking,
  flight: ChosenTrip,
  fare: Fare = flight.SelectedFare,
): PolicyQuestion => ({
  fare,
  flight,
  searchKey: flight.Search_Key,
  travelType: record.Travel_Type,
  processId: ProcessID,
})
