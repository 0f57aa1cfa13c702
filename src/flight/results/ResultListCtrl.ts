import { markRaw } from 'vue'
import { loadAirlines, type AirlineTable } from '@/refdata/airlines'
import { longDate } from '@/shell/dates'
import type { Shell } from '@/shell/shell'
import { isAgent } from '@/shell/user_record'
import type { FareViewer } from '../fare_sums'
import { partyText } from '../party'
import type { CardFare, FlightCard, SearchRun } from '../search/flight_records'
import { addEntries, listEntries, noEntries } from './filter_entries'
import { cityOf } from '../flight_texts'
import {
  factsOf,
  tickKey,
  tripLabels,
  type FacetName,
  type ListedFlight,
  type ListName,
} from './flight_facts'
import { filterFlights, noChoices, withFares, type FilterChoices, type FilteredList } from './result_filter'
import { cheapestFirst, RadioAction, sortCards } from './result_sort'
import { ResultBanners } from './ResultBanners'

/** What the list leads to. */
export interface ResultActions {
  /** Books the chosen flights: one for each direction or leg, with its fare. */
  book(trips: FlightCard[]): void
  /** Shows another leg of a multi-city trip. */
  OpenTrip(leg: number): void
}

/**
 * What is shown of a search run: its flights filtered, sorted and set aside for comparison. The run is never
 * changed, and what the traveller did stays when another answer comes in.
 */
export class ResultListCtrl {
  run: SearchRun | null = null
  ShowOnwardTrips: readonly FlightCard[] = []
  ReturnTrips: readonly FlightCard[] = []
  /** Set aside for comparison. */
  FilterPinnedFlights: readonly FlightCard[] = []
  /** The list on show. */
  selectedTrip: ListName = 'onward'

  choices: FilterChoices = noChoices()
  sort = { onward: cheapestFirst(), return: cheapestFirst() }
  /** Times of day with AM and PM. */
  Timechange = false
  /** Bounds of the price slider, in whole units. */
  minimumPrice = 0
  maximumPrice = 0

  /** The flight chosen for each direction or leg. */
  Trips: readonly (FlightCard | undefined)[] = []
  /** The flights whose fares are compared; empty while no fares are open. */
  HeaderTripFlights: readonly FlightCard[] = []
  SelectedFareTab = 0
  /** The flight whose details are open. */
  ViewTripFlights: FlightCard | null = null

  readonly banners: ResultBanners
  private airlines: AirlineTable | null = null
  private flights: Record<ListName, readonly ListedFlight[]> = { onward: [], return: [] }
  private filtered: Record<ListName, FilteredList> | null = null
  private entries = markRaw(noEntries())
  private pinned: string[] = []
  /** The fares that the traveller took, by the card's key. */
  private takenFares: Record<string, string> = {}

  constructor(
    private readonly shell: Shell,
    private readonly processId: string,
    private readonly actions: ResultActions,
  ) {
    this.banners = new ResultBanners(shell)
  }

  get viewer(): FareViewer {
    return { tripType: this.run?.tripType ?? 'ONE_WAY', agent: isAgent(this.shell.root.UserInfo) }
  }

  /** Takes a run as it stands: at its start, after every answer, and when another leg is opened. */
  show(run: SearchRun) {
    const earlier = this.run
    this.run = markRaw(run)
    if (run.token !== earlier?.token) this.begin(run, run.criteria === earlier?.criteria)
    this.FilterDetails(run)
    this.Filter()
  }

  private begin(run: SearchRun, sameTrip: boolean) {
    this.entries = markRaw(noEntries())
    this.pinned = []
    if (sameTrip) this.ResetAll()
    else {
      this.choices = noChoices()
      this.Trips = []
      this.takenFares = {}
      void this.banners.GetSearchBanner(run.travelType, this.processId)
      void this.nameAirlines()
    }
    this.ShowXsTrip('onward')
  }

  private async nameAirlines() {
    this.airlines ??= await loadAirlines()
  }

  /** Reads from the flights what the filters ask and offer. */
  private FilterDetails({ onward, return: back, tripType }: SearchRun) {
    const listed = (cards: readonly FlightCard[], list: ListName) =>
      cards.map((card) => ({ card, facts: factsOf(card, tripType, list) }))
    this.flights = markRaw({ onward: listed(onward, 'onward'), return: listed(back, 'return') })
    addEntries(this.entries, this.flights.onward, this.flights.return)
    const prices = [...onward, ...back].flatMap(({ FilterShowFare }) =>
      FilterShowFare.map(({ FareDetails }) => Math.floor(FareDetails[0]!.Total_Amount)),
    )
    this.minimumPrice = prices.reduce((least, price) => Math.min(least, price), prices[0] ?? 0)
    this.maximumPrice = prices.reduce((most, price) => Math.max(most, price), 0)
  }

  /** Derives the lists on show from the run and the choices. */
  Filter() {
    const filter = (list: ListName) =>
      filterFlights(this.flights[list], this.choices, list, ({ Card_Key }) => this.takenFares[Card_Key])
    this.filtered = markRaw({ onward: filter('onward'), return: filter('return') })
    this.arrange()
  }

  /** Puts what passed the filters in order; flights set aside stand apart, whatever the filters say. */
  private arrange() {
    if (!this.filtered) return
    const { onward, return: back } = this.filtered
    const rest = onward.cards.filter(({ Card_Key }) => !this.pinned.includes(Card_Key))
    this.ShowOnwardTrips = markRaw(sortCards(rest, this.sort.onward.order))
    this.ReturnTrips = markRaw(sortCards(back.cards, this.sort.return.order))
    const aside = this.pinned.map((key) => this.run!.onward.find(({ Card_Key }) => Card_Key === key)!)
    this.FilterPinnedFlights = markRaw(
      aside.map((card) => withFares(card, null, this.takenFares[card.Card_Key])!),
    )
  }

  /** Ticks or unticks an entry of the filter sheet. */
  toggle(facet: FacetName, value: string) {
    const ticked = this.choices.ticked[facet]
    this.choices.ticked[facet] = ticked.includes(value)
      ? ticked.filter((other) => other !== value)
      : [...ticked, value]
    this.Filter()
  }

  /** Changes one of the other choices. */
  choose(choices: Partial<FilterChoices>) {
    Object.assign(this.choices, choices)
    this.Filter()
  }

  /** Lifts every choice but that of flights within one day, which belongs to the whole trip. */
  ResetAll() {
    this.choose({ ...noChoices(), Samedayfilter: this.choices.Samedayfilter })
  }

  clearFilters() {
    this.choose(noChoices())
  }

  entriesOf(facet: FacetName) {
    const airlineName = (code: string) => this.airlines?.byCode(code, this.run?.travelType)?.Name
    return listEntries(facet, this.entries, this.choices.ticked[facet], airlineName)
  }

  /** How many flights an entry would show beside the choices of the other sections. */
  countOf(facet: FacetName, value: string): number {
    let count = 0
    for (const list of ['onward', 'return'] as const) {
      const counts = this.filtered?.[list].counts[facet]
      const own = counts?.get(tickKey(facet, value, list))
      if (own) count += own + (counts!.get('') ?? 0)
    }
    return count
  }

  sortBy(list: ListName, option: number) {
    this.sort[list] = RadioAction(this.sort[list], option)
    this.arrange()
  }

  /** Sets a flight aside for comparison, or puts it back. */
  SelectPinnedFlight({ Card_Key }: FlightCard) {
    this.pinned = this.pinned.includes(Card_Key)
      ? this.pinned.filter((key) => key !== Card_Key)
      : [...this.pinned, Card_Key]
    this.arrange()
  }

  /** Shows the way out or the way back, with the title of that direction. */
  ShowXsTrip(list: ListName) {
    this.selectedTrip = list
    if (!this.run) return
    const { criteria, leg } = this.run
    const { from, to, date } = criteria.legs[leg]!
    const onward = list === 'onward'
    const cities = (onward ? [from, to] : [to, from]).map(({ Name }) => cityOf(Name))
    this.shell.root.ModuleName = cities.join(' - ')
    this.shell.root.ModuleDetail = `${longDate(onward ? date : criteria.returnDate)}, ${partyText(criteria)}`
  }

  /** Takes a flight for the direction or leg on show, and leads to what is still to be chosen. */
  take(card: FlightCard) {
    const { tripType, leg, criteria } = this.run!
    const trip = tripType === 'MULTICITY' ? leg : this.selectedTrip === 'return' ? 1 : 0
    const trips = [...this.Trips]
    trips[trip] = card
    this.Trips = markRaw(trips)
    if (this.tripCount === 1) this.book()
    else if (tripType === 'ROUNDTRIP' && trip === 0) this.ShowXsTrip('return')
    else if (tripType === 'MULTICITY' && trip + 1 < criteria.legs.length) this.actions.OpenTrip(trip + 1)
  }

  /** How many flights make up the booking. */
  get tripCount(): number {
    if (this.run?.tripType === 'ROUNDTRIP') return 2
    const { multiCityFare, legs } = this.run!.criteria
    return multiCityFare ? 1 : legs.length
  }

  get allChosen(): boolean {
    return this.Trips.filter(Boolean).length === this.tripCount
  }

  book() {
    const { tripType } = this.run!
    if (!this.allChosen) return this.shell.dialogs.ShowError('Please select flight for all trips to continue')
    const listOf = (trip: number) => (tripType === 'ROUNDTRIP' && trip === 1 ? 'return' : 'onward')
    this.actions.book(
      this.Trips.map((card, trip) => ({ ...card!, ...tripLabels(card!, tripType, listOf(trip)) })),
    )
  }

  /** Opens the fares of a flight, or of all that are chosen. */
  ClassFare(flights: readonly FlightCard[]) {
    this.HeaderTripFlights = markRaw([...flights])
    this.SelectedFareTab = 0
  }

  /** Takes another fare of the flight on show there. The list and the choice follow at once. */
  ChangeClassFare({ Fare_Id }: CardFare) {
    const flight = this.HeaderTripFlights[this.SelectedFareTab]!
    const changed = withFares(flight, null, Fare_Id)!
    const change = <Card>(card: Card) => (card === flight ? changed : card)
    this.HeaderTripFlights = markRaw(this.HeaderTripFlights.map(change))
    this.Trips = markRaw(this.Trips.map(change))
    this.takenFares[flight.Card_Key] = Fare_Id
    this.Filter()
  }

  CloseFareClass() {
    this.HeaderTripFlights = []
  }

  /** Books what the fares were compared for, with the fares that are ticked now. */
  BookSelectedFare() {
    const [flight] = this.HeaderTripFlights
    this.CloseFareClass()
    if (this.tripCount === 1) this.take(flight!)
    else this.book()
  }
}
