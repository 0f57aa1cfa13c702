/*
 * Binds the shared request form to flights: each further trip is proposed from the first one in
 * the list, and a single employee is enough to send the request.
 */
import { EntryList } from './EntryList'
import { flightTripFaults, flightTripRecord, nextFlightTrip, type FlightTrip } from './flight_trip'
import { TravelRequest } from './TravelRequest'

/** A company's request for flights. */
export class Travelrequestctrl extends TravelRequest<FlightTrip> {
  protected readonly action = 'Trading/AddTravelRequest'
  readonly policies = {
    Employee_To_Book: 'The employees themselves',
    Travel_Desk_To_Book: 'The travel desk',
  }
  protected readonly policiesWithoutDesk = ['Employee_To_Book']
  /**
   * EntryList calls this function at once for its first draft; today() works by then because the
   * base constructor has already set the shell.
   */
  readonly TripDetails = new EntryList<FlightTrip>(
    (trips) => nextFlightTrip(trips, this.today()),
    flightTripFaults,
  )

  /** The airlines that fly such a trip. */
  get AirlineName() {
    const { From, To } = this.TripDetails.draft
    // One airport of Type 'I' makes the trip international; with neither picked it counts as
    // domestic.
    const isAbroad = [From, To].some((airport) => airport?.Type === 'I')
    return this.airlines?.ofTravelType(isAbroad ? 'INTERNATIONAL' : 'DOMESTIC') ?? []
  }

  protected employeesFault(count: number) {
    return !count && 'Atleast one Employeer should be added'
  }

  protected tripRecords() {
    const { entries, draft } = this.TripDetails
    return { TravelDetails: entries.map(flightTripRecord), Allowed_SSR: draft.SelectedSSR }
  }
}
