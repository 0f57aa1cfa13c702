import { expect, test } from 'vitest'
import { toNumber } from './outside_values'

test.each([
  [4820.5, 4820.5],
  ['4820.50', 4820.5],
  ['1,04,820.50', 104820.5],
  ['', 0],
  ['free', 0],
  [null, 0],
  [undefined, 0],
])('%j from outside counts as %d', (value, number) => {
  expect(toNumber(value)).toBe(number)
})
