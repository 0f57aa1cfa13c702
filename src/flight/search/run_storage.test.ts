/*
 * Sends one answer through packing, storage and reading, with a second cache standing for the
 * return to the results.
 */
import { expect, test } from 'vitest'
import { memoryStore } from '@/platform/storage'
import { SearchCache } from './run_storage'

test('answers come back with their leg, and never as amounts of another currency', async () => {
  const store = memoryStore()
  const cache = new SearchCache('INR')
  cache.add(1, { request: 2 }, '{"Search_Key":"k"}')
  expect(await cache.write(store, 'p1')).toBe(true)
  const kept = { request: 2, response: { Search_Key: 'k' }, ratings: [] }
  // Index 1 is the leg given to `add`; without ratings, an empty list is kept.
  expect((await new SearchCache('INR').read(store, 'p1'))[1]).toEqual([kept])
  expect(await new SearchCache('SGD').read(store, 'p1')).toEqual([])
})
