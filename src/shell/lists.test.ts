/*
 * Checks that uniqueBy compares values as JSON, so 1 and '1' differ and rows[2] stays.
 */
import { expect, test } from 'vitest'
import { uniqueBy } from './lists'

test('the first element for each value stays, and a number is not its text', () => {
  const rows = [
    { id: 1, leg: 0 },
    { id: 1, leg: 1 },
    { id: '1', leg: 0 },
    { id: 1, leg: 0 },
  ]
  expect(uniqueBy(rows, 'id')).toEqual([rows[0], rows[2]])
  expect(uniqueBy(rows, 'id', 'leg')).toEqual(rows.slice(0, 3))
})
