import { parseJson } from '@/platform/storage'
import { toList } from '@/shell/outside_values'
import { isLoginMissing, type Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import type { SearchCriteria } from '../search_form/search_criteria'
import { airSearchRequests, type AirSearchRequest } from './air_search_request'
import type { AirSearchResponse, Rating, ResponseHeader } from './flight_records'
import type { SearchCache } from './run_storage'
import { addResult, startRun, type OpenRun, type ThreadResult } from './search_run'

interface SearchData {
  /** JSON texts: the answer or a supplier's error header, and the on-time ratings. */
  Filler2?: string
  Filler4?: string
}

interface SearchPlace {
  processId: string
  /** Takes the answers for the way back to them. */
  cache: SearchCache
  /** Ends the search: what still comes is not heard any more. */
  signal: AbortSignal
  /** Every request hears that the session has ended; the traveller hears it once. */
  sessionTold?: boolean
}

/**
 * Asks every fare thread at once for one leg or itinerary, and gives the run at its start and after each answer.
 */
export function searchLeg(
  shell: Shell,
  criteria: SearchCriteria,
  leg: number,
  place: SearchPlace,
  onRun: (run: OpenRun) => void,
) {
  const { processId, cache, signal } = place
  const requests = airSearchRequests(criteria, leg, shell.Config)
  let run = startRun(criteria, leg, requests.length, pricingOf(shell))
  onRun(run)

  const ask = async (question: AirSearchRequest, request: number) => {
    const options = {
      processId,
      signal,
      quiet: true,
      bearer: shell.root.UserInfo !== null,
    }
    const outcome = await shell.server.post<SearchData>('FlightSearch/Search', question, options)
    if (signal.aborted) return
    if (isLoginMissing(outcome) && !place.sessionTold) {
      place.sessionTold = true
      shell.tellAnswer(outcome)
    }
    const result = resultOf(outcome, request)
    try {
      run = addResult(run, result)
      if (result.response && outcome.kind === 'success') cache.add(leg, result, outcome.data.Filler2!)
    } catch {
      // An answer that makes no sense is settled all the same.
      run = addResult(run, { request, failed: true })
    }
    onRun(run)
  }
  for (const [request, question] of requests.entries()) void ask(question, request)
}

export const pricingOf = ({ root, Config }: Shell) => ({
  currencySymbol: root.CurrencySymbol,
  maxDiscountCap: Config.MaxDiscountCap,
  signedIn: root.UserInfo !== null,
})

/** Status of an answer with flights. */
const FOUND = '11'

function resultOf(outcome: Outcome<SearchData>, request: number): ThreadResult {
  const data = outcome.data as SearchData | null
  if (outcome.kind !== 'success') {
    const header = outcome.kind === 'supplier' ? parseJson<ResponseHeader>(data?.Filler2) : null
    // Without a word from the server it was the connection.
    return header || outcome.text
      ? { request, error: header ?? { Error_Desc: outcome.text } }
      : { request, failed: true }
  }
  const response = parseJson<AirSearchResponse>(data?.Filler2)
  if (!response) return { request, failed: true }
  const { Response_Header: header } = response
  return {
    request,
    response,
    ratings: toList(parseJson<{ Table: Rating[] }>(data?.Filler4)?.Table),
    error: header?.Error_Desc && header.Status_Id !== FOUND ? header : undefined,
  }
}
