import { readRecord, writeRecord } from '@/platform/storage'
import { addressParameter } from '@/shell/address'
import type { Given } from '@/shell/outside_values'
import type { Shell } from '@/shell/shell'
import { screenAddress } from '@/shell/site_base'
import type { BusSearch } from '../bus_records'
import type { KeptChoice } from '../seatmap/SeatChoice'
import { readFound, type FoundBuses } from './bus_list'

/** What this tab shows of its last search. */
interface KeptSearch {
  search: BusSearch
  /** The bus that is open. */
  choice?: KeptChoice
  /** The one that was looked at last. */
  seen?: Given
}

/** The same with its buses; without them when there was no room for them. */
export interface FoundSearch extends KeptSearch {
  found: FoundBuses | null
}

const SEARCH_KEY = 'BusSearch'
const RESULT_KEY = 'BusSearchResult'

/** Shows the last results again. */
const RESULTS = 'BusSearch?results'

/** Says in the address whether there are results on show, without opening it. */
export const markResults = (shell: Shell, shown: boolean) =>
  shell.platform.address.replace(screenAddress(shell, shown ? RESULTS : 'BusSearch'))

export const keepSearch = ({ platform: { run } }: Shell, kept: KeptSearch) =>
  writeRecord(run, SEARCH_KEY, kept)

/** For whoever wants another bus than the chosen one. */
export function openResults(shell: Shell) {
  const kept = readRecord<KeptSearch>(shell.platform.run, SEARCH_KEY)
  if (kept) keepSearch(shell, { search: kept.search, seen: kept.choice?.bus ?? kept.seen })
  shell.LoadPage(RESULTS)
}

/** Keeps an answer as it came. Nothing stays of the last one when there is no room. */
export function keepResult({ platform: { run } }: Shell, answer: unknown) {
  run.remove(RESULT_KEY)
  writeRecord(run, RESULT_KEY, answer)
}

/** What the address asks for, if this tab has it. */
export function readKeptSearch({ href, platform: { run } }: Shell): FoundSearch | null {
  if (addressParameter(href, 'results') === null) return null
  const kept = readRecord<KeptSearch>(run, SEARCH_KEY)
  return kept && { ...kept, found: readFound(readRecord(run, RESULT_KEY)) }
}
