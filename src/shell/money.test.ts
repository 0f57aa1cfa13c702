/*
 * Checks that amounts settle to hundredths before rounding, so drift in 1100.1 - 0.6 cannot give
 * 1099.
 */
import { expect, test } from 'vitest'
import { formatAmount, wholeUnits } from './money'

// Math.round alone would take -2.5 to -2.
test.each([
  [4425.5, 4426],
  [1100.1 - 0.6, 1100],
  [-2.5, -3],
  [2.49, 2],
])('%d in whole units is %d', (amount, whole) => expect(wholeUnits(amount)).toBe(whole))

test('amounts are grouped by thousands and keep two decimals unless told otherwise', () => {
  expect(formatAmount(1234567.5)).toBe('1,234,567.50')
  expect(formatAmount(1099.5, 0)).toBe('1,100')
})
