import { readRecord, writeRecord } from '@/platform/storage'
import type { HotelSearchRequest, Stores } from '../hotel_records'
import type { HotelAnswer } from './hotel_answer'
import type { HotelQuery } from './hotel_query'

/** For the way back from the booking, and for a reload: the search, and the last answer to it. */
const REQUEST_KEY = 'SearchRequest'
const RESULT_KEY = 'HotelSearchResult'

interface KeptAnswer {
  Status: '1'
  StatusDesc: ''
  /** Nothing while providers had still to answer. */
  Data: HotelAnswer | null
  /** Of its search. */
  ProcessId: string
  /** Where it is not the search's own first page. */
  query?: HotelQuery
}

/** Keeps what is searched; nothing stays of the answer before. */
export function keepRequest({ run, local }: Stores, request: HotelSearchRequest) {
  run.remove(RESULT_KEY)
  for (const store of [run, local]) writeRecord(store, REQUEST_KEY, request)
}

export function keepAnswer({ run }: Stores, answer: Pick<KeptAnswer, 'Data' | 'ProcessId' | 'query'>) {
  writeRecord(run, RESULT_KEY, { Status: '1', StatusDesc: '', ...answer } satisfies KeptAnswer)
}

/** The last search, or the one of a process id, with what this tab has kept of its answer. */
export function readKeptSearch({ run, local }: Stores, processId?: string | null) {
  // Another tab may have written its own into the phone's.
  const request = [run, local]
    .map((store) => readRecord<HotelSearchRequest>(store, REQUEST_KEY))
    .find((kept) => kept?.From?.originalObject && (!processId || kept.Header?.ProcessId === processId))
  if (!request?.Header?.ProcessId) return null
  const answer = readRecord<KeptAnswer>(run, RESULT_KEY)
  return { request, answer: answer?.ProcessId === request.Header.ProcessId ? answer : null }
}
