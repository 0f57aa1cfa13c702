/*
 * Checks that a handle resting at its end of the slider sets no limit and leaves its price unsaid.
 */
import { expect, test } from 'vitest'
import { limitsOf, limitsText } from './price_range'

test.each([
  [800, 950, undefined],
  [800, 900, '≤ ₹ 900'],
  [850, 950, '≥ ₹ 850'],
  [850, 900, '₹ 850 – 900'],
])('handles at %d and %d of 800 to 950: %s', (min, max, text) => {
  const limits = limitsOf({ min, max }, 800, 950)
  expect(limits ? limitsText(limits, '₹ ') : undefined).toBe(text)
})
