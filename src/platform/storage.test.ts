/*
 * Checks that `webStore` turns an exception from `setItem` into a `false` result.
 */
import { expect, test } from 'vitest'
import { webStore } from './storage'

test('a storage without room says so', () => {
  const setItem = () => {
    throw new Error('QuotaExceededError')
  }
  expect(webStore(() => ({ setItem }) as unknown as Storage).write('key', 'value')).toBe(false)
})
