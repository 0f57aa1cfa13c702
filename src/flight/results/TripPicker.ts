import { markRaw } from 'vue'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { CreateTrips, tripCount, type Trip } from '../flight_booking'
import { partySize } from '../party'
import type { CardFare, FlightCard, SearchRun } from '../search/flight_records'
import type { SearchCriteria } from '../search_form/search_criteria'
import type { ChosenCard } from './choice_checks'
import { tripLabels } from './flight_facts'
import { confirmSurface, tellTerminalChange } from './FlightChoice'
import { asFoundNow, withFares } from './result_filter'
import type { ResultListCtrl } from './ResultListCtrl'

/** Where the picked flights lead: to a booking (`FlightChoice`), or to the end of a reschedule. */
export interface PickActions {
  /** What the buttons that take the flights say in place of "Book". */
  BookingButtonValue?: string
  /** Keeps what is picked of a trip with several flights. */
  keep(trips: Trip[], criteria: SearchCriteria): void
  /**
   * Books them: one for each direction or leg, each with its fare. `compared`: they come from the sheet in which
   * their fares were compared.
   */
  book(trips: ChosenCard[], criteria: SearchCriteria, compared: boolean): void
  /** Books the flight for whoever is signed in, without leaving the results. */
  QuickBooking?(trips: ChosenCard[], criteria: SearchCriteria): void
  /** Shows the flights of another leg of a multi-city trip. */
  OpenTrip(leg: number): void
}

/** A picked flight, with the key of its search: each leg of a multi-city trip has its own. */
type PickedFlight = FlightCard & Pick<ChosenCard, 'Search_Key'>

/** The flights picked so far, one for each direction or leg, and the fares that are compared for them. */
export class TripPicker extends Controller {
  Trips: readonly (PickedFlight | undefined)[] = []
  /** The flights whose fares are open, and the one of them on show; empty while none are. */
  HeaderTripFlights: readonly FlightCard[] = []
  SelectedFareTab = 0
  /** Whether a leg of a multi-city trip has all its answers. */
  readonly answered: boolean[] = []

  constructor(
    private readonly shell: Shell,
    private readonly list: ResultListCtrl,
    private readonly actions: PickActions,
  ) {
    super()
  }

  get BookingButtonValue() {
    return this.actions.BookingButtonValue
  }

  /** How many flights make up the booking. */
  get tripCount(): number {
    return tripCount(this.list.run!.criteria)
  }

  /**
   * The fares of the flights that are picked while others are still chosen, by card key: what the list shows for them
   * is what will be charged.
   */
  get pickedFares(): Record<string, string> {
    const picked = this.tripCount > 1 ? this.Trips : []
    return Object.fromEntries(
      picked.flatMap((trip) => (trip ? [[trip.Card_Key, trip.SelectedFare.Fare_Id]] : [])),
    )
  }

  /** Whether the flight is picked, and with the fare that it shows. */
  isPicked({ Card_Key, SelectedFare }: FlightCard): boolean {
    return this.pickedFares[Card_Key] === SelectedFare.Fare_Id
  }

  get complete(): boolean {
    return this.Trips.filter(Boolean).length === this.tripCount
  }

  /** Flights can be booked at once for a customer who travels alone and one way. */
  get hasQuickBooking(): boolean {
    const { criteria, tripType } = this.list.run!
    const { root, isAgent } = this.shell
    const isAlone = tripType === 'ONE_WAY' && partySize(criteria) === 1
    return isAlone && Boolean(this.actions.QuickBooking && root.UserInfo) && !isAgent
  }

  /** Picks a flight for the direction or leg on show and leads on: to the next one, or to the booking. */
  async SelectFlight(card: FlightCard, quick = false) {
    const { list } = this
    const { criteria, tripType, leg } = list.run!
    // The flights of a round trip are asked about together, when they are booked.
    if (tripType !== 'ROUNDTRIP' && !(await confirmSurface(this.shell, [card]))) return
    const trip = tripType === 'MULTICITY' ? leg : Number(list.selectedTrip === 'return')
    const trips = [...this.Trips]
    // A filter may have hidden some of its fares.
    trips[trip] = { ...asFoundNow(list.run!)(card), Search_Key: list.latest!.Search_Key }
    this.Trips = markRaw(trips)
    if (this.tripCount === 1) return this.book(false, quick)
    list.OpenViewFlights(null)
    if (tripType === 'ROUNDTRIP') tellTerminalChange(this.shell, card)
    this.actions.keep(this.bookedTrips(), criteria)
    if (trip + 1 < this.tripCount) this.openTrip(trip + 1)
  }

  openTrip(trip: number) {
    if (this.list.run!.tripType === 'MULTICITY') this.actions.OpenTrip(trip)
    else this.list.ShowXsTrip(trip ? 'return' : 'onward')
  }

  book(compared = false, quick = false) {
    const trips = this.bookedTrips()
    const chosen = trips.flatMap((trip) => (trip.Pushed ? trip : []))
    if (chosen.length < trips.length)
      return this.shell.dialogs.ShowError('Please select flight for all trips to continue')
    const { criteria } = this.list.run!
    if (quick) this.actions.QuickBooking!(chosen, criteria)
    else this.actions.book(chosen, criteria, compared)
  }

  /** A place for each flight of the trip, the picked ones as a booking takes them. */
  private bookedTrips() {
    const { tripType, criteria } = this.list.run!
    return CreateTrips<ChosenCard>(criteria, (trip) => {
      const card = this.Trips[trip]
      const list = tripType === 'ROUNDTRIP' && trip === 1 ? 'return' : 'onward'
      return card && { ...card, ...tripLabels(card, tripType, list) }
    })
  }

  /** Opens the fares of one flight, or of all that are picked. */
  ClassFare(flights: readonly FlightCard[]) {
    this.HeaderTripFlights = markRaw([...flights])
    this.SelectedFareTab = 0
  }

  /** Takes another fare of the flight on show there; the list and the picked flights follow at once. */
  ChangeClassFare({ Fare_Id }: CardFare) {
    const flight = this.HeaderTripFlights[this.SelectedFareTab]!
    const change = <Card extends FlightCard>(card: Card): Card =>
      card.Card_Key === flight.Card_Key ? withFares(card, null, Fare_Id)! : card
    this.HeaderTripFlights = markRaw(this.HeaderTripFlights.map(change))
    this.Trips = markRaw(this.Trips.map((card) => card && change(card)))
    this.list.takeFare(flight, Fare_Id)
  }

  /** Brings the picked and the compared flights up to date. */
  renew(run: SearchRun) {
    this.answered[run.leg] = run.complete
    const now = asFoundNow(run)
    const { tripType, leg, Search_Key } = run
    const isFound = (trip: number) => tripType !== 'MULTICITY' || trip === leg
    this.Trips = markRaw(
      this.Trips.map((card, trip) => (card && isFound(trip) ? { ...now(card), Search_Key } : card)),
    )
    this.HeaderTripFlights = markRaw(this.HeaderTripFlights.map(now))
  }

  CloseFareClass() {
    this.HeaderTripFlights = []
  }

  /** Books what the fares were compared for. */
  async BookSelectedFare() {
    const [flight] = this.HeaderTripFlights
    this.CloseFareClass()
    if (this.tripCount === 1) await this.SelectFlight(flight!)
    else this.book(true)
  }
}
