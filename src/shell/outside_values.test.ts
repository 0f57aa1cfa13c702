/*
 * Checks how loosely written amounts become numbers, and how untouched form fields keep their
 * original type.
 */
import { expect, test } from 'vitest'
import { sentBack, toNumber } from './outside_values'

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

// The comparison is by text: '150' matches 150 and returns the number, while '' differs from '0'
// and stays empty.
test.each([
  ['150', 150, 150],
  ['150', '150', '150'],
  ['175', 150, '175'],
  ['', 0, ''],
  ['175', undefined, '175'],
])('a field with %j that was filled from %j is sent as %j', (typed, given, sent) => {
  expect(sentBack(typed, given)).toBe(sent)
})
