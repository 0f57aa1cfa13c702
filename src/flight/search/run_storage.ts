import { pack, unpack } from '@/platform/pack'
import { parseJson, readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import type { AirSearchResponse, Rating } from './flight_records'
import type { ThreadResult } from './search_run'

/** An answer as it is kept for the way back to the results. */
interface StoredAnswer {
  /** Leg of a multi-city trip; 0 for every other search. */
  ThreadIndex: number
  /** Place among the requests of the leg. */
  request: number
  /** Packed, exactly as the server sent it. */
  pstrSearchResponse: string
  ratings: readonly Rating[]
  /** Of the amounts: the country may change on the way. */
  currency: string
}

/** The answers of a search on show, packed as they come in so that leaving the screen needs no wait. */
export class SearchCache {
  private readonly answers: Promise<StoredAnswer>[] = []

  constructor(private readonly currency: string) {}

  add(ThreadIndex: number, { request, ratings = [] }: ThreadResult, text: string) {
    const packed = pack(text)
    // A failure is told when the answers are written.
    packed.catch(() => {})
    this.answers.push(
      packed.then((pstrSearchResponse) => {
        const { currency } = this
        return { ThreadIndex, request, pstrSearchResponse, ratings, currency }
      }),
    )
  }

  /** False when the phone cannot keep the answers: then there is no way back to them. */
  async write(store: KeyStore, processId: string): Promise<boolean> {
    const packed = await Promise.allSettled(this.answers)
    const stored = packed.flatMap((answer) => (answer.status === 'fulfilled' ? answer.value : []))
    return stored.length === packed.length && writeRecord(store, cacheKey(processId), stored)
  }

  /**
   * Takes up the answers that were kept and gives them by leg. One that cannot be read, or whose amounts are in
   * another currency, is left out.
   */
  async read(store: KeyStore, processId: string): Promise<ThreadResult[][]> {
    const stored = readRecord<StoredAnswer[]>(store, cacheKey(processId))
    const legs: ThreadResult[][] = []
    for (const answer of Array.isArray(stored) ? stored : []) {
      if (answer?.currency !== this.currency) continue
      const text = await unpack(answer.pstrSearchResponse).catch(() => '')
      const response = parseJson<AirSearchResponse>(text)
      if (!response) continue
      this.answers.push(Promise.resolve(answer))
      legs[answer.ThreadIndex] ??= []
      legs[answer.ThreadIndex]!.push({ request: answer.request, response, ratings: answer.ratings })
    }
    return legs
  }
}

const cacheKey = (processId: string) => `AirlineSearchResult_${processId}`

export const forgetAnswers = (store: KeyStore, processId: string) => store.remove(cacheKey(processId))
