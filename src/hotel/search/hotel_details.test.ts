/*
 * Checks where shortened cuts markup of 1200 characters or more, and that shorter markup stays
 * whole.
 */
import { expect, test } from 'vitest'
import { shortened } from './hotel_details'

test.each([
  ['within a word', 'lake', '<p>by the …'],
  ['within a tag', '<a href="x y">lake</a>', '<p>by the …'],
  ['with little left', 'lake</p>', undefined],
])('a long description that would be cut %s', (_, next, end) => {
  const rest = end ? 'More to read. '.repeat(30) : ''
  // The 997 characters in front leave room for three more before the cut at 1000: "lak", or the
  // mere beginning of the tag.
  const text = `${'<p>by the '.padStart(997, 'Quiet rooms ')}${next}${rest}`
  expect(shortened(text).slice(-11)).toBe(end ?? text.slice(-11))
})
