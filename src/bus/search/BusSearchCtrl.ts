import { watch } from 'vue'
import { CheckedForm, type Fault } from '@/components/CheckedForm'
import { fromToday, longDate, screenDate } from '@/shell/dates'
import { newId } from '@/shell/request_header'
import type { Shell } from '@/shell/shell'
import type { Bus, BusCity, BusSearch } from '../bus_records'
import { SeatChoice, type KeptChoice } from '../seatmap/SeatChoice'
import { BookingQueue } from './BookingQueue'
import { movedSearch, newSearch, searchFaults, type SearchField } from './bus_search'
import { BusResults } from './BusResults'
import { keepSearch, markResults, readKeptSearch, type FoundSearch } from './kept_search'
import { pushRecentSearch, readRecentSearches } from './recent_searches'

/** The buses from the search form to the chosen seats. */
export class BusSearchCtrl extends CheckedForm<Fault<SearchField>> {
  readonly ProcessID = newId()
  /** The search as it is being stated. */
  draft: BusSearch
  RecentBusSearchList: BusSearch[] = []
  /** Nothing while only the form is on show. */
  results: BusResults | null = null
  /** The form lies over the results. */
  modifying = false
  /** The bus that is open. */
  choice: SeatChoice | null = null
  readonly queue: BookingQueue

  constructor(private readonly shell: Shell) {
    super()
    this.draft = shell.typed.take('bus', () => this.draft) ?? newSearch()
    this.queue = new BookingQueue(shell, this.ProcessID)
  }

  async start() {
    const { shell } = this
    this.RecentSearch()
    void this.queue.GetBookingHistory()
    const kept = readKeptSearch(shell)
    watch([() => this.results?.search, () => this.choice?.kept], ([search, choice]) => {
      if (search) keepSearch(shell, { search, choice, seen: this.results!.seen })
    })
    if (!kept) return
    // Nobody travels on a day that has passed: the form has the same for today.
    if (searchFaults(kept.search, this.today()).length) {
      this.draft = { ...kept.search }
      return this.followToday()
    }
    await this.show(kept.search, kept)
    const bus = this.results?.AvailableBuses.find(({ Bus_Key }) => Bus_Key === kept.choice?.bus)
    if (bus) await this.LoadSeatMapApp(bus, kept.choice)
  }

  back() {
    if (this.choice) {
      if (!this.choice.back()) this.choice = null
    } else if (this.results) this.showForm()
    else this.shell.LoadPage('home')
  }

  RecentSearch() {
    this.RecentBusSearchList = readRecentSearches(this.shell.platform.cookies, this.today())
  }

  /** Fills the form from a remembered search. */
  BindRecentSearch(search: BusSearch) {
    this.draft = { ...search }
  }

  citySelected(end: 'from' | 'to', city: BusCity) {
    this.draft[end] = city
  }

  RouteReplace() {
    const { from, to } = this.draft
    Object.assign(this.draft, { from: to, to: from })
  }

  /** A form may be open over midnight, or hold what was searched before. */
  followToday() {
    this.draft.date = fromToday(this.draft.date, this.today())
  }

  /** Results may be open over midnight, too: nobody travels on a day that has passed. */
  leavePastDay() {
    if (!this.results || !searchFaults(this.results.search, this.today()).length) return
    this.choice = null
    this.showForm()
  }

  async BusSearch() {
    this.followToday()
    if (this.check()) return
    await this.show({ ...this.draft })
  }

  protected findFaults() {
    return searchFaults(this.draft, this.today())
  }

  /** The search that a day earlier or later would be; nothing before today. */
  dayAway(direction: 'decrease' | 'increase') {
    return movedSearch(this.results!.search, direction, this.today())
  }

  async changeDate(direction: 'decrease' | 'increase') {
    const moved = this.dayAway(direction)
    if (moved && this.results!.found.state !== 'waiting') await this.show(moved)
  }

  /** Looks for buses, or shows those that were found. Answers to earlier searches count for nothing. */
  private async show(search: BusSearch, { found, seen }: Partial<FoundSearch> = {}) {
    const { shell, ProcessID } = this
    const { root, platform } = shell
    const results = new BusResults(shell, ProcessID, search)
    results.seen = seen
    this.results = results
    this.choice = null
    this.modifying = false
    this.draft = { ...search }
    pushRecentSearch(platform.cookies, search)
    markResults(shell, true)
    root.ModuleName = `${search.from.Name} - ${search.to.Name}`
    root.ModuleDetail = longDate(search.date)
    root.OpenModifySearch = () => void this.ShowHideSearch()
    await results.load(found)
    if (results !== this.results || results.found.state !== 'loaded' || results.AvailableBuses.length) return
    this.showForm()
    void shell.dialogs.tell('Oh No !! Bus Not Found . Please try after sometime')
  }

  /** The form alone, with the search that it stated last. */
  private showForm() {
    const { root } = this.shell
    this.results = null
    this.modifying = false
    this.RecentSearch()
    markResults(this.shell, false)
    root.ModuleName = 'BUS'
    root.ModuleDetail = ''
    root.OpenModifySearch = null
  }

  /** Opens the form over the results. */
  async ShowHideSearch() {
    if (!(await this.shell.dialogs.ask({ text: 'Are you sure want to Modify Search Input ?' }))) return
    this.draft = { ...this.results!.search }
    this.failedChecks = 0
    this.modifying = true
  }

  /** Opens a bus: its seats, or where they depend on them its boarding and dropping points. */
  LoadSeatMapApp(bus: Bus, kept?: KeptChoice) {
    return this.doOnce(async () => {
      const { search, found } = this.results!
      this.results!.seen = bus.Bus_Key
      const { Search_Key } = found.value!
      const choice = new SeatChoice(this.shell, this.ProcessID, { bus, search, Search_Key })
      const isShown = await choice.open(kept)
      if (isShown && this.results?.search === search) this.choice = choice
    })
  }

  private today() {
    return screenDate(this.shell.platform.now())
  }
}
