import dayjs from 'dayjs'
import { markRaw } from 'vue'
import { switchCountry } from '@/account/locale'
import { leaveResult, markChoosing } from '@/shell/page_flow'
import { clearFlows } from '@/payment/flow_storage'
import { isBegun, readOpenOrder } from '@/payment/orders'
import { FilterAirport } from '@/refdata/city_lookup'
import { screenDate } from '@/shell/dates'
import { PushEventMessage, WigzoPushNotify } from '../flight_events'
import { countSession } from '@/shell/session_expiry'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { forgetBookingRef } from '../booking/booking_reference'
import { DateStripCtrl } from '../calendar/DateStripCtrl'
import { forgetFlightBooking } from '../flight_booking'
import { FlightChoice } from '../results/FlightChoice'
import { ResultListCtrl } from '../results/ResultListCtrl'
import { DefenceTracking, forgetDefenceTrack, readDefenceTrack } from '../search_form/defence_details'
import { MultiCityRequestData } from '../search_form/multi_city_request'
import { openResults } from '../search_form/open_results'
import { PushRecentSearch } from '../search_form/recent_searches'
import { readResultsQuery, unescaped, writeResultsQuery } from '../search_form/results_query'
import type { SearchCriteria } from '../search_form/search_criteria'
import {
  criteriaOf,
  draftFaults,
  newDraft,
  searchFromToday,
  type SearchSoFar,
} from '../search_form/search_draft'
import { ArrivingFlights } from './ArrivingFlights'
import { readChangeFlight, writeChangeFlight } from './change_flight'
import { readCityPair } from './city_pair'
import type { SearchRun } from './flight_records'
import { pricingOf, searchLeg } from './search_leg'
import { InsertLowFare } from './low_fares'
import { forgetAnswers, SearchCache } from './run_storage'
import { addResult, startRun } from './search_run'

/** Days ahead that a link without a date asks for. */
const LINK_DAYS = 4

/** The results screen: starts the search that its address asks for and hands what is found to the list. */
export class FlightSearchCtrl extends Controller {
  readonly ProcessID: string
  /** A ticket moves to other flights: a screen of its own shows them. */
  readonly RescheduleFlag: boolean
  /** What is searched, as it was stated: changes are made to a draft. */
  criteria: SearchCriteria | null = null
  /** One for each leg of a multi-city trip, else one. */
  runs: readonly SearchRun[] = []
  /** The leg on show. */
  Selected_Trip = 0
  /** The route whose page is shown in place of results. */
  route: SearchCriteria | null = null
  /** What the search form over the results starts from; nothing while it is closed. */
  draft: SearchSoFar | null = null
  /** A defence search that still has to say who travels. Until then the search on show stays as it is. */
  defenceSearch: SearchCriteria | null = null
  /** A flight is being booked over the results. */
  quickBooking = false

  readonly results: ResultListCtrl
  readonly arrivals: ArrivingFlights
  readonly strip: DateStripCtrl
  private cache: SearchCache
  /** Flights are being booked: nothing leads elsewhere any more. */
  private leaving = false
  /** Ends when the answers to the last search count no more. */
  private listening = new AbortController()
  private stopSession = () => {}

  constructor(private readonly shell: Shell) {
    super()
    this.ProcessID = shell.screenProcessId()
    this.cache = new SearchCache(shell.root.CountryCurrency)
    this.RescheduleFlag = /^reschedule=/i.test(shell.screenParameter)
    const choice = new FlightChoice(shell, this.ProcessID)
    this.results = new ResultListCtrl(shell, this.ProcessID, {
      keep: (...picked) => void choice.keep(...picked),
      book: async (...picked) => {
        if (this.leaving) return
        this.leaving = true
        // For the way back to these results; without room for them it leads home.
        await this.cache.write(shell.platform.run, this.ProcessID)
        this.leaving = await choice.book(...picked)
      },
      QuickBooking: async (...picked) => {
        // The page of the one before may still be closing.
        if (this.quickBooking) return
        this.quickBooking = await choice.take(...picked)
      },
      OpenTrip: (leg) => this.OpenTrip(leg),
    })
    this.arrivals = new ArrivingFlights(this.results)
    this.strip = new DateStripCtrl(shell, this.ProcessID)
  }

  async start() {
    if (this.RescheduleFlag) return
    const { shell, ProcessID } = this
    const { local, run } = shell.platform
    // A booking has just shown its result: nothing of it may lie under the next one.
    if (leaveResult(local)) return shell.LoadPage('home')
    markChoosing(local)
    // Nothing is searched or booked over a payment that has no result yet.
    const order = readOpenOrder(local, ProcessID)
    if (order && isBegun(order)) return shell.open(order.base.ReturnURL)
    clearFlows(run, (processId) => processId === ProcessID)
    forgetBookingRef(local, ProcessID)
    this.stopSession = countSession(shell, shell.Config.SearchMaxTime, () => this.searchAgain())
    // Only the airport table can fail to load.
    await this.MetaSearch().catch(() => void this.offerRetry())
  }

  /** Starts afresh. The address knows the day of the search only. */
  private searchAgain() {
    const { criteria, shell } = this
    const current = criteria && searchFromToday(criteria, this.day(0))
    if (current && current !== criteria) this.SearchModify(current)
    else shell.reload()
  }

  private async offerRetry() {
    const { shell } = this
    const text = 'The search could not be completed'
    if (await shell.dialogs.ask({ text, ok: 'Try again', cancel: 'Go to home' })) shell.reload()
    else shell.LoadPage('home')
  }

  stop() {
    this.listening.abort()
    this.stopSession()
  }

  /** Does what the address asks for. */
  private async MetaSearch() {
    // Links from outside may carry more than the route.
    const wanted = this.shell.screenParameter.split(/[?#]/)[0]!
    const marker = wanted.split('&').find((field) => /research/i.test(field))
    // What was kept of a run may be damaged: then it is lost.
    if (marker) await this.ReSearch(marker.split('=')[1]).catch(() => this.shell.LoadPage('home'))
    else if (wanted.includes('origin') && wanted.includes('destination')) await this.searchQuery(wanted)
    else await this.openCityPair(wanted)
  }

  private async searchQuery(query: string) {
    const { shell } = this
    const { problems, criteria, draft, country } = await readResultsQuery(query, {
      today: this.day(0),
      findCity: (code) => FilterAirport(shell, code),
      multiCity: MultiCityRequestData(shell.platform.local),
    })
    if (country) switchCountry(shell, country)
    if (!criteria) return this.refuse(problems[0]!, draft)
    PushEventMessage(shell, 'FDP')
    WigzoPushNotify(shell, 'categoryview', shell.href)
    this.Search(criteria)
  }

  /** Opens the form to mend a search that cannot be run. What it does not show beside a field is told here. */
  private refuse(problem: string, draft: SearchSoFar) {
    if (!draftFaults(draft, this.day(0)).length) this.shell.dialogs.ShowError(problem)
    this.draft = draft
  }

  /** Back from the booking screen: "1" shows the kept results again, "2" asks the airlines anew. */
  private async ReSearch(how: string | undefined) {
    const { shell, ProcessID } = this
    const criteria = readChangeFlight(shell.platform.local, ProcessID)
    if (criteria && how === '2') return this.FlightSearch({ ...criteria, noCache: true })
    const cache = new SearchCache(shell.root.CountryCurrency)
    const legs = how === '1' ? await cache.read(shell.platform.run, ProcessID) : []
    if (!criteria || !legs.length) return shell.LoadPage('home')
    this.begin(criteria)
    // The same answers are kept when a flight is chosen again.
    this.cache = cache
    this.strip.restore()
    this.runs = markRaw(
      Array.from({ length: runCount(criteria) }, (_, leg) => {
        const answers = legs[leg] ?? []
        return answers.reduce(addResult, startRun(criteria, leg, answers.length, pricingOf(shell)))
      }),
    )
    this.OpenTrip(0)
  }

  private async openCityPair(link: string) {
    const pair = await readCityPair(this.shell, unescaped(link))
    if (!pair) return this.shell.LoadPage('home')
    const { from, to } = pair
    const stated = newDraft(this.day(0))
    stated.legs = [{ from, to, date: this.day(pair.known ? LINK_DAYS : 0) }]
    const [fault] = draftFaults(stated, this.day(0))
    if (fault) this.refuse(fault.text, stated)
    else if (!pair.known) this.draft = stated
    else if (pair.page) this.route = criteriaOf(stated)
    else this.Search(criteriaOf(stated))
  }

  /** Searches on this screen; a defence search first asks who travels. */
  Search(criteria: SearchCriteria) {
    const asks = criteria.defence && !readDefenceTrack(this.shell)
    this.defenceSearch = asks ? markRaw(criteria) : null
    if (!asks) this.FlightSearch(criteria)
  }

  /** The defence details are there. */
  DefenceContinue() {
    this.Search(this.defenceSearch!)
  }

  /** Without the details nothing is searched. Where nothing is on show either, the search can be changed. */
  leaveDefence() {
    if (!this.runs.length) this.draft = this.defenceSearch
    this.defenceSearch = null
  }

  private FlightSearch(stated: SearchCriteria) {
    const criteria = searchFromToday(stated, this.day(0))
    const { shell, ProcessID: processId } = this
    const { local, run } = shell.platform
    this.begin(criteria)
    forgetAnswers(run, processId)
    forgetFlightBooking(local, processId)
    // A phone without room for this record is told so when a flight is chosen.
    writeChangeFlight(local, processId, criteria)
    PushRecentSearch(local, criteria)
    if (criteria.defence) DefenceTracking(shell, processId)
    else forgetDefenceTrack(shell)
    const place = { processId, cache: this.cache, signal: this.listening.signal }
    for (let leg = 0; leg < runCount(criteria); leg++)
      searchLeg(shell, criteria, leg, place, (found) => this.SearchResult(found))
    if (criteria.tripType === 'ONE_WAY') void this.strip.SearchLowFareForDateLink(criteria.legs[0])
  }

  /** Nothing of an earlier search counts any more. The address leads to a fresh start of this one. */
  private begin(criteria: SearchCriteria) {
    this.listening.abort()
    this.listening = new AbortController()
    this.cache = new SearchCache(this.shell.root.CountryCurrency)
    this.criteria = markRaw(criteria)
    this.runs = []
    this.Selected_Trip = 0
    this.shell.root.OpenModifySearch = () => this.OpenModifySearch()
    this.shell.platform.address.replace(`#flights/${writeResultsQuery(criteria)}`)
  }

  private SearchResult(run: SearchRun) {
    const runs = [...this.runs]
    runs[run.leg] = run
    this.runs = markRaw(runs)
    if (run.leg === this.Selected_Trip) this.arrivals.receive(run)
    else this.results.renewHeld(run)
    // Not before the flights are drawn.
    if (run.complete) setTimeout(() => InsertLowFare(this.shell, this.ProcessID, run))
  }

  /** Shows the flights of a leg. */
  OpenTrip(leg: number) {
    this.Selected_Trip = leg
    this.arrivals.receive(this.runs[leg]!)
  }

  get run(): SearchRun | undefined {
    return this.runs[this.Selected_Trip]
  }

  /** A tap on another day of the strip. */
  SetLowFareLink(date: string) {
    const { legs } = this.criteria!
    this.shell.platform.local.write('OngoingDate', date)
    this.Search({ ...this.criteria!, legs: [{ ...legs[0], date }] })
  }

  OpenModifySearch() {
    this.draft = this.criteria
  }

  /** Without results there is nothing under the form to go back to. */
  closeModifySearch() {
    this.draft = null
    if (!this.runs.length) this.shell.LoadPage('home')
  }

  SearchModify(criteria: SearchCriteria) {
    forgetFlightBooking(this.shell.platform.local, this.ProcessID)
    openResults(this.shell, criteria, 'results')
  }

  back() {
    this.fnBackFlight()
  }

  /** The page of the quick booking could not be loaded, for want of a connection. */
  missQuickBooking() {
    this.quickBooking = false
    void this.shell.dialogs.tell('Please Try Again')
  }

  /** Closes what stands over the results, then leaves them. */
  fnBackFlight() {
    if (this.leaving || this.quickBooking) return
    if (this.draft && this.runs.length) this.draft = null
    else if (!this.results.closeSheet()) this.shell.LoadPage('home')
  }

  private day(ahead: number) {
    return screenDate(dayjs(this.shell.platform.now()).add(ahead, 'day'))
  }
}

/** Legs of a multi-city trip are searched and chosen one by one, unless one fare covers them all. */
const runCount = ({ tripType, legs, multiCityFare }: SearchCriteria) =>
  tripType === 'MULTICITY' && !multiCityFare ? legs.length : 1
