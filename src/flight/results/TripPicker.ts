import { markRaw } from 'vue'
import type { Shell } from '@/shell/shell'
import type { CardFare, FlightCard } from '../search/flight_records'
import { tripLabels } from './flight_facts'
import { withFares } from './result_filter'
import type { ResultListCtrl } from './ResultListCtrl'

/** Where the picked flights lead. */
export interface PickActions {
  /** Books them: one for each direction or leg, each with its fare. */
  book(trips: FlightCard[]): void
  /** Shows the flights of another leg of a multi-city trip. */
  OpenTrip(leg: number): void
}

/** The flights picked so far, one for each direction or leg, and the fares that are compared for them. */
export class TripPicker {
  Trips: readonly (FlightCard | undefined)[] = []
  /** The flights whose fares are open, and the one of them on show; empty while none are. */
  HeaderTripFlights: readonly FlightCard[] = []
  SelectedFareTab = 0

  constructor(
    private readonly shell: Shell,
    private readonly list: ResultListCtrl,
    private readonly actions: PickActions,
  ) {}

  /** How many flights make up the booking. */
  get tripCount(): number {
    const { tripType, criteria } = this.list.run!
    if (tripType === 'ROUNDTRIP') return 2
    return criteria.multiCityFare ? 1 : criteria.legs.length
  }

  get complete(): boolean {
    return this.Trips.filter(Boolean).length === this.tripCount
  }

  /** Picks a flight for the direction or leg on show and leads on: to the next one, or to the booking. */
  pick(card: FlightCard) {
    const { tripType, leg } = this.list.run!
    const trip = tripType === 'MULTICITY' ? leg : Number(this.list.selectedTrip === 'return')
    const trips = [...this.Trips]
    trips[trip] = card
    this.Trips = markRaw(trips)
    if (this.tripCount === 1) this.book()
    else if (trip + 1 < this.tripCount) this.openTrip(trip + 1)
  }

  openTrip(trip: number) {
    if (this.list.run!.tripType === 'MULTICITY') this.actions.OpenTrip(trip)
    else this.list.ShowXsTrip(trip ? 'return' : 'onward')
  }

  book() {
    const { tripType } = this.list.run!
    if (!this.complete) return this.shell.dialogs.ShowError('Please select flight for all trips to continue')
    const listOf = (trip: number) => (tripType === 'ROUNDTRIP' && trip === 1 ? 'return' : 'onward')
    this.actions.book(
      this.Trips.map((card, trip) => ({ ...card!, ...tripLabels(card!, tripType, listOf(trip)) })),
    )
  }

  /** Opens the fares of one flight, or of all that are picked. */
  ClassFare(flights: readonly FlightCard[]) {
    this.HeaderTripFlights = markRaw([...flights])
    this.SelectedFareTab = 0
  }

  /** Takes another fare of the flight on show there; the list and the picked flights follow at once. */
  ChangeClassFare({ Fare_Id }: CardFare) {
    const flight = this.HeaderTripFlights[this.SelectedFareTab]!
    const changed = withFares(flight, null, Fare_Id)!
    this.HeaderTripFlights = markRaw(this.HeaderTripFlights.map((card) => (card === flight ? changed : card)))
    this.Trips = markRaw(this.Trips.map((card) => (card === flight ? changed : card)))
    this.list.takeFare(flight, Fare_Id)
  }

  CloseFareClass() {
    this.HeaderTripFlights = []
  }

  /** Books what the fares were compared for. */
  BookSelectedFare() {
    const [flight] = this.HeaderTripFlights
    this.CloseFareClass()
    if (this.tripCount === 1) this.pick(flight!)
    else this.book()
  }
}
