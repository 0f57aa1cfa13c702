import { Fetched } from '@/account/Fetched'
import type { Given } from '@/shell/outside_values'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import type { BusSearch } from '../bus_records'
import { postBus } from '../bus_server'
import { BusShortlist } from '../shortlist/BusShortlist'
import {
  choicesOf,
  filterBuses,
  noFilters,
  readFound,
  sortBuses,
  type BusFilters,
  type BusOrder,
  type FilterName,
  type FoundBuses,
  type SortColumn,
} from './bus_list'
import { searchRequest } from './bus_search'
import { keepResult } from './kept_search'

interface SearchAnswer {
  busSearchResponse?: object | null
}

/** The buses of one search, narrowed and ordered as the traveller likes. */
export class BusResults extends Controller {
  readonly found: Fetched<FoundBuses>
  filters: BusFilters = noFilters
  /** None yet: those with most seats come first. */
  order: BusOrder | null = null
  /** The bus that was looked at last: whoever comes back finds the list there. */
  seen?: Given
  readonly shortlist: BusShortlist

  constructor(
    private readonly shell: Shell,
    ProcessID: string,
    readonly search: BusSearch,
  ) {
    super()
    this.shortlist = new BusShortlist(shell, search, () => this.Trips)
    this.found = new Fetched(shell, {
      ask: () =>
        postBus(shell, 'BusSearch/Search', searchRequest(search), {
          processId: ProcessID,
        }),
      read: (data) => this.take((data as SearchAnswer | null)?.busSearchResponse),
    })
  }

  private take(answer: unknown) {
    const found = readFound(answer)
    if (found) keepResult(this.shell, answer)
    return found
  }

  /** Shows what was found before, or looks for it anew. */
  async load(found?: FoundBuses | null) {
    if (found) this.found.take(found)
    else await this.found.load()
  }

  get AvailableBuses() {
    return this.found.value?.buses ?? []
  }

  get Trips() {
    const buses = filterBuses(this.AvailableBuses, this.filters)
    return this.order ? sortBuses(buses, this.order) : buses
  }

  get choices() {
    return choicesOf(this.AvailableBuses)
  }

  /** One switch serves all columns: each tap turns the order round. */
  SortData(column: SortColumn) {
    this.order = { column, down: !this.order?.down }
  }

  toggle(filter: FilterName, choice: string) {
    const choices = this.filters[filter]
    const others = choices.filter((one) => one !== choice)
    this.filters = {
      ...this.filters,
      [filter]: others.length < choices.length ? others : [...choices, choice],
    }
  }

  ResetAll() {
    this.filters = noFilters
  }
}
