import { markRaw, toRaw } from 'vue'
import { loadAirlines, type AirlineTable } from '@/refdata/airlines'
import { longDate } from '@/shell/dates'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import type { PolicyQuestion } from '../fare_policy/change_rules'
import { CalculatemoreFareAmount, type FareViewer } from '../fare_sums'
import { cityOf } from '../flight_texts'
import { partyText } from '../party'
import type { CardFare, FlightCard, SearchRun } from '../search/flight_records'
import { FilterDetails, listEntries } from './filter_entries'
import { factsOf, tickKey, type FacetName, type ListName } from './flight_facts'
import {
  asFoundNow,
  filterFlights,
  isNarrowed,
  noChoices,
  withFares,
  type FilterChoices,
  type FilteredList,
} from './result_filter'
import { cheapestFirst, RadioAction, sortCards } from './result_sort'
import { ResultBanners } from './ResultBanners'
import { TripPicker, type PickActions } from './TripPicker'

export type FilterSection = 'all' | 'airlines' | 'times' | 'sort'
type DetailsTab = 'flight' | 'policy' | 'baggage' | 'fare'

/**
 * What is shown of a search run: its flights filtered, sorted and set aside for comparison. The run is never
 * changed, and what the traveller did stays when another answer comes in.
 */
export class ResultListCtrl extends Controller {
  run: SearchRun | null = null
  /** With all that has come in since. The agency knows the flights by its key, also while the new ones wait to be shown. */
  latest: SearchRun | null = null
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
  /** What agents see beside the price that their customers pay. */
  ShowNetFare = true
  ShowCommission = false

  /** The part of the filter sheet that is open. */
  filterSection: FilterSection | null = null
  /** The flight whose details are open, and the tab on show there; the next flight opens on the same one. */
  ViewTripFlights: FlightCard | null = null
  detailsTab: DetailsTab = 'flight'

  readonly banners: ResultBanners
  readonly picker: TripPicker
  private airlines: AirlineTable | null = null
  private details = markRaw(new FilterDetails())
  /** Each list as the choices leave it, with what every filter would leave: worked out when asked for. */
  private filtered: Record<ListName, () => FilteredList> | null = null
  private pinned: string[] = []
  /** The fares that the traveller took, by card key. */
  private takenFares: Record<string, string> = {}

  constructor(
    protected readonly shell: Shell,
    private readonly processId: string,
    actions: PickActions,
  ) {
    super()
    this.banners = new ResultBanners(shell)
    this.picker = new TripPicker(shell, this, actions)
  }

  get viewer(): FareViewer {
    const { run, shell, ShowNetFare, ShowCommission } = this
    const tripType = run?.tripType ?? 'ONE_WAY'
    // Raw: every fare of a search asks it.
    return markRaw({ tripType, agent: shell.isAgent, ShowNetFare, ShowCommission })
  }

  /** Takes a run as it stands: at its start, after every answer, and when another leg is opened. */
  show(run: SearchRun) {
    const earlier = this.run
    this.run = this.latest = markRaw(run)
    if (run.token !== earlier?.token)
      this.begin(run, run.criteria === earlier?.criteria && run.leg !== earlier.leg)
    this.details.add(run)
    this.Filter()
    this.renewHeld(run)
  }

  /** The same for a list that is in use: the flights on show stay in their places, and no other joins them. */
  renew(run: SearchRun) {
    const listed = this.run!
    const found = asFoundNow(run)
    const [onward, back] = [listed.onward.map(found), listed.return.map(found)]
    this.run = markRaw({ ...listed, onward, return: back, complete: run.complete })
    this.details.add(this.run)

    const shown = asFoundNow(run, this.choices.FilterAirlineRefundable)
    this.ShowOnwardTrips = markRaw(this.ShowOnwardTrips.map(shown))
    this.ReturnTrips = markRaw(this.ReturnTrips.map(shown))
    this.FilterPinnedFlights = markRaw(this.FilterPinnedFlights.map(found))
    this.renewHeld(run)
  }

  /** Brings the flights up to date that the traveller has picked or opened, of whichever leg. */
  renewHeld(run: SearchRun) {
    this.picker.renew(run)
    this.ViewTripFlights &&= markRaw(asFoundNow(run)(this.ViewTripFlights))
  }

  private begin(run: SearchRun, anotherLeg: boolean) {
    this.details = markRaw(new FilterDetails())
    this.pinned = []
    this.choices = { ...noChoices(), Samedayfilter: anotherLeg && this.choices.Samedayfilter }
    if (!anotherLeg) {
      this.takenFares = {}
      this.picker.Trips = []
      this.promote(run)
      void this.nameAirlines()
    }
    this.ShowXsTrip('onward')
  }

  protected promote({ travelType }: SearchRun) {
    void this.banners.GetSearchBanner(travelType, this.processId)
  }

  private async nameAirlines() {
    this.airlines ??= await loadAirlines()
  }

  /** Bounds of the price slider, in whole units. All fares are read for them: only an open slider asks. */
  get minimumPrice(): number {
    const prices = this.prices()
    return prices.reduce((least, price) => Math.min(least, price), prices[0] ?? 0)
  }
  get maximumPrice(): number {
    return this.prices().reduce((most, price) => Math.max(most, price), 0)
  }

  private prices(): number[] {
    const { run, viewer } = this
    return [...(run?.onward ?? []), ...(run?.return ?? [])].flatMap(({ FilterShowFare }) =>
      FilterShowFare.map(({ FareDetails }) => CalculatemoreFareAmount(FareDetails[0]!, viewer)),
    )
  }

  /** Derives the lists on show from the run and the choices. Flights set aside stand apart, whatever the filters say. */
  Filter() {
    const run = this.run!
    const choices = toRaw(this.choices)
    const { details, viewer, takenFor } = this
    const filter = (list: ListName) => {
      let filtered: FilteredList | undefined
      return () => (filtered ??= filterFlights(details.flights[list], choices, list, viewer, takenFor))
    }
    const filtered = markRaw({ onward: filter('onward'), return: filter('return') })
    this.filtered = filtered
    const cardsOf = (list: ListName) =>
      isNarrowed(choices)
        ? filtered[list]().cards
        : run[list].flatMap((card) => withFares(card, null, takenFor(card)) ?? [])

    const pinned = toRaw(this.pinned)
    const listed = cardsOf('onward').filter(({ Card_Key }) => !pinned.includes(Card_Key))
    const aside = pinned.flatMap((key) => run.onward.find(({ Card_Key }) => Card_Key === key) ?? [])
    this.ShowOnwardTrips = markRaw(sortCards(listed, this.sort.onward.order))
    this.ReturnTrips = markRaw(sortCards(cardsOf('return'), this.sort.return.order))
    this.FilterPinnedFlights = markRaw(aside.map((card) => withFares(card, null, takenFor(card))!))
  }

  /** Names the fare that a flight is shown with: the one that was taken for it, or with which it was picked. */
  private get takenFor() {
    const taken = { ...toRaw(this.takenFares), ...this.picker.pickedFares }
    return ({ Card_Key }: FlightCard) => taken[Card_Key]
  }

  /** The flights of a run that the choices leave, of both lists. */
  matching(run: SearchRun): readonly FlightCard[] {
    const { choices, viewer, takenFor } = this
    if (!isNarrowed(choices)) return [...run.onward, ...run.return]
    return (['onward', 'return'] as const).flatMap((list) => {
      const flights = run[list].map((card) => ({ card, facts: factsOf(card, run.tripType, list) }))
      return filterFlights(flights, choices, list, viewer, takenFor).cards
    })
  }

  /** Ticks or unticks an entry of the filter sheet. */
  toggle(facet: FacetName, value: string) {
    const ticked = this.choices.ticked[facet]
    this.choices.ticked[facet] = ticked.includes(value)
      ? ticked.filter((other) => other !== value)
      : [...ticked, value]
    this.Filter()
  }

  /** Changes the choices that have no entries to tick. */
  narrow(choices: Partial<FilterChoices>) {
    Object.assign(this.choices, choices)
    this.Filter()
  }

  clearFilters() {
    this.narrow(noChoices())
  }

  entriesOf(facet: FacetName) {
    const airlineName = (code: string) => this.airlines?.byCode(code, this.run?.travelType)?.Name
    return listEntries(facet, this.details.entries, this.choices.ticked[facet], airlineName)
  }

  /**
   * How many flights an entry would show beside the choices of the other sections: of the list on show, or of
   * the other one where only that has such flights.
   */
  countOf(facet: FacetName, value: string): number {
    const count = (list: ListName) => {
      const counts = this.filtered?.[list]().counts[facet]
      const own = counts?.get(tickKey(facet, value, list))
      return own && own + (counts!.get('') ?? 0)
    }
    return count(this.selectedTrip) || count(this.selectedTrip === 'return' ? 'onward' : 'return') || 0
  }

  get refundableCount(): number {
    return this.filtered?.[this.selectedTrip]().refundable ?? 0
  }

  sortBy(list: ListName, option: number) {
    this.sort[list] = RadioAction(this.sort[list], option)
    this.Filter()
  }

  /** Sets a flight aside for comparison, or puts it back. */
  SelectPinnedFlight({ Card_Key }: FlightCard) {
    this.pinned = this.pinned.includes(Card_Key)
      ? this.pinned.filter((key) => key !== Card_Key)
      : [...this.pinned, Card_Key]
    this.Filter()
  }

  /** Shows a flight with another of its fares from now on. It keeps its place until the list is ordered anew. */
  takeFare({ Card_Key }: FlightCard, fareId: string) {
    this.takenFares[Card_Key] = fareId
    const take = (cards: readonly FlightCard[]) =>
      markRaw(cards.map((card) => (card.Card_Key === Card_Key ? withFares(card, null, fareId)! : card)))
    this.ShowOnwardTrips = take(this.ShowOnwardTrips)
    this.ReturnTrips = take(this.ReturnTrips)
    this.FilterPinnedFlights = take(this.FilterPinnedFlights)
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

  /** What names a fare of a flight when its policy is asked for. */
  policyQuestion(flight: FlightCard, fare: CardFare): PolicyQuestion {
    const { travelType } = this.run!
    // The legs of a multi-city trip were found by searches of their own.
    const picked = this.picker.Trips.find((trip) => trip?.Card_Key === flight.Card_Key)
    const { Search_Key: searchKey } = picked ?? this.latest!
    return { fare, flight, searchKey, travelType, processId: this.processId }
  }

  OpenViewFlights(card: FlightCard | null) {
    this.ViewTripFlights = card && markRaw(card)
  }

  /** Closes what stands over the list; false when nothing does. The back key's first choice. */
  closeSheet(): boolean {
    const open = Boolean(this.filterSection || this.ViewTripFlights || this.picker.HeaderTripFlights.length)
    this.filterSection = null
    this.ViewTripFlights = null
    this.picker.CloseFareClass()
    return open
  }
}
