import { markRaw } from 'vue'
import { screenDate } from '@/shell/dates'
import { newId } from '@/shell/request_header'
import { Controller, Latest } from '@/shell/screen'
import type { Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import type { HotelSearchRequest } from '../hotel_records'
import { noFacts, readFacts, readPage, type HotelAnswer, type HotelPage } from './hotel_answer'
import {
  firstQuery,
  fromStart,
  moreHotelsRequest,
  movedTo,
  noFilters,
  placeOf,
  sortedBy,
  withFilter,
  withoutFilters,
  type HotelFilters,
  type HotelQuery,
  type PageMove,
  type SortingKey,
} from './hotel_query'
import { hotelSearchRequest, providersFor, stayFromToday, stayOf, type HotelStay } from './hotel_stay'
import { keepAnswer, keepRequest, readKeptSearch } from './kept_search'
import { pushRecentStay } from './recent_hotel_searches'

/** Milliseconds in which more may be ticked or typed before the server is asked. */
const PAUSE = 1000

const NOTHING_FOUND = 'No hotel availbale for the given city name. Check inner exception. '
const TRY_LATER = 'Oh No !! Hotel Not Found . Please try after sometime'

type ListFilter = Exclude<keyof HotelFilters, 'price' | 'address'>

/** A page with the question that it answers. */
interface AskedPage extends HotelPage {
  query: HotelQuery
}

const noPage: AskedPage = { Search_Key: '', hotels: [], total: 0, query: firstQuery }

const readAnswer = (answer: HotelAnswer | null, query: HotelQuery): AskedPage =>
  markRaw({ ...readPage(answer), query })

/**
 * The hotels of a search. Every provider's answer has all that was found so far, and the agency's server filters, sorts and
 * pages them; here stands the page on show.
 */
export class HotelResults extends Controller {
  /** What is searched; nothing before the first search. */
  stay: HotelStay | null = null
  /** The same as it was asked, with the process id under which the server knows it. */
  request: HotelSearchRequest | null = null
  /** Providers that have not answered yet. */
  ThreadCount = 0
  page = noPage
  /** What a further provider has added while the list was being read: nothing moves under the thumb. */
  arrived: AskedPage | null = null
  reading = false
  facts = noFacts
  /** What is wanted; it differs from what is on show until the answer is in. */
  query = markRaw(firstQuery)
  /** Another page is on its way, and waited for. */
  loading = false

  private readonly pages = new Latest()
  /** Ends when nobody waits for the search any more. */
  private listening = new AbortController()
  private timer?: ReturnType<typeof setTimeout>
  private lastAnswer: HotelAnswer | null = null

  constructor(
    private readonly shell: Shell,
    /** A search has ended without a hotel. */
    private readonly onNothing: () => void,
  ) {
    super()
  }

  /** Leaves the search: whatever still comes of it counts no more. */
  stop() {
    clearTimeout(this.timer)
    this.pages.drop()
    this.listening.abort()
  }

  /** How many of the wanted ones there are by now, on show or not; 0 while nobody has counted them. */
  private get total() {
    const { query, total } = this.arrived ?? this.page
    return query.filters === this.query.filters ? total : 0
  }

  /** Number of the page, from 0. */
  get CurrentIndex() {
    return placeOf(this.query, this.page.total).CurrentIndex
  }

  /** There are hotels, whatever the filters leave of them. */
  get hasHotels() {
    return this.lastAnswer !== null
  }

  /** Asks all providers at once. */
  async HotelThreadSearch(stay: HotelStay) {
    const { Config, platform } = this.shell
    const ProcessId = newId()
    const providers = providersFor(stay.city, Config.ThreadList)
    const last = hotelSearchRequest(stay, providers.at(-1) ?? 0, providers.length)
    this.begin({ Header: { ProcessId }, ...last })
    const { signal } = this.listening
    this.ThreadCount = providers.length
    pushRecentStay(platform.cookies, stay)
    const answers = await Promise.all(
      providers.map((provider, index) =>
        this.HotelSearch(hotelSearchRequest(stay, provider, index + 1), ProcessId, signal),
      ),
    )
    if (signal.aborted) return
    if (this.hasHotels) this.keep()
    else this.tellNothing(answers)
  }

  private async HotelSearch(request: object, processId: string, signal: AbortSignal): Promise<Outcome> {
    const options = { processId, signal }
    const answer = await this.shell.server.post<HotelAnswer>('HotelSearch/Search', request, options)
    if (signal.aborted) return answer
    this.ThreadCount--
    if (answer.kind === 'success') this.SearchResult(answer.data)
    return answer
  }

  private begin(request: HotelSearchRequest) {
    const { platform } = this.shell
    this.stop()
    this.listening = new AbortController()
    // A reload finds the search by its address.
    platform.address.replace(`#HotelSearch?refno=${request.Header.ProcessId}`)
    keepRequest(platform, request)
    this.request = markRaw(request)
    this.stay = markRaw(stayOf(request))
    this.page = noPage
    this.arrived = null
    this.reading = false
    this.facts = noFacts
    this.query = firstQuery
    this.loading = false
    this.lastAnswer = null
  }

  /** Takes what the search has found so far. Whoever has chosen a page or a filter gets that from all of it. */
  private SearchResult(answer: HotelAnswer) {
    const page = readAnswer(answer, firstQuery)
    if (!page.hotels.length) return
    this.lastAnswer = markRaw(answer)
    this.facts = markRaw(readFacts(answer))
    if (this.query === firstQuery) this.receive(page)
    else void this.LoadMoreResult()
  }

  private receive(page: AskedPage) {
    if (!this.reading || !this.page.hotels.length) this.show(page)
    else if (page.total > this.page.total) this.arrived = page
  }

  show(page: AskedPage) {
    this.page = page
    this.arrived = null
  }

  /** A failure is the reason where there is one: a provider without hotels says nothing about the others. */
  private tellNothing(answers: readonly Outcome[]) {
    const failure = answers.find(({ kind }) => kind !== 'success')
    if (failure?.kind === 'supplier') this.shell.tellProviderError(failure)
    else if (failure) this.shell.tellAnswer(failure)
    else void this.shell.dialogs.tell(NOTHING_FOUND, TRY_LATER)
    this.onNothing()
  }

  /**
   * Keeps the hotels for the way back and for a reload, and which of them are on show. Where they are missing, since
   * providers had still to answer or the phone was full, they are searched once more then.
   */
  private keep() {
    const { ProcessId } = this.request!.Header
    const query = this.page.query === firstQuery ? undefined : this.page.query
    const Data = this.ThreadCount ? null : this.lastAnswer
    keepAnswer(this.shell.platform, { Data, ProcessId, query })
  }

  /**
   * Shows the last search again, or the one of a process id, and gives its stay; nothing when it is not known any more. One
   * for a day that has passed is searched for tonight.
   */
  BindResultsFromSessionStorage(processId?: string | null): HotelStay | null {
    const { platform } = this.shell
    const kept = readKeptSearch(platform, processId)
    if (!kept) return null
    const { request, answer } = kept
    const asked = stayOf(request)
    const stay = stayFromToday(asked, screenDate(platform.now()))
    if (stay === asked && readPage(answer?.Data).hotels.length) {
      this.begin(request)
      this.query = markRaw(answer!.query ?? firstQuery)
      this.SearchResult(answer!.Data!)
      this.keep()
    } else {
      void this.HotelThreadSearch(stay)
      if (answer?.query) this.query = markRaw(fromStart(answer.query))
    }
    return stay
  }

  setFilter<Name extends keyof HotelFilters>(name: Name, value: HotelFilters[Name]) {
    const isAtOnce = name === 'price' || name === 'stars' || name === 'ratings'
    this.ask(withFilter(this.query, name, value), isAtOnce ? 0 : PAUSE)
  }

  /** Ticks or unticks one entry of a list. */
  toggle(name: ListFilter, value: string | number) {
    const chosen: readonly (string | number)[] = this.query.filters[name]
    const others = chosen.filter((one) => one !== value)
    this.setFilter(name, (others.length < chosen.length ? others : [...chosen, value]) as never)
  }

  ResetAll() {
    const isReset = this.query.filters === noFilters && this.query.LowerBound === null
    if (!isReset) this.ask(withoutFilters(this.query))
  }

  fnSorting(key: SortingKey) {
    this.ask(sortedBy(this.query, key))
  }

  move(to: PageMove) {
    const moved = movedTo(this.query, to, this.total)
    if (moved) this.ask(moved)
  }

  private ask(query: HotelQuery, pause = 0) {
    clearTimeout(this.timer)
    this.pages.drop()
    this.query = markRaw(query)
    this.loading = true
    if (pause) this.timer = setTimeout(() => void this.LoadMoreResult(), pause)
    else void this.LoadMoreResult()
  }

  private async LoadMoreResult(total = this.total): Promise<void> {
    clearTimeout(this.timer)
    const { query, shell } = this
    this.loading ||= !this.page.hotels.length
    const request = moreHotelsRequest(query, total, this.facts.range)
    const answer = await this.pages.of(
      shell.server.post<HotelAnswer>('HotelSearch/GetMoreHotels', request, {
        processId: this.request!.Header.ProcessId,
      }),
    )
    if (!answer) return
    if (answer.kind === 'success') {
      const page = readAnswer(answer.data, query)
      // There are more than was known: an order that is turned round begins further on.
      if (placeOf(query, page.total).LowerBound > request.LowerBound) return this.LoadMoreResult(page.total)
      if (this.loading) this.show(page)
      else this.receive(page)
      this.keep()
    } else {
      // What is on show stays, with the choices that led to it.
      this.query = this.page.query
      if (this.query === firstQuery) this.show(readAnswer(this.lastAnswer, firstQuery))
      shell.tellAnswer(answer)
    }
    this.loading = false
  }
}
