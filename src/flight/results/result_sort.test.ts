/*
 * Touches on sort options are folded through RadioAction from the cheapest-first start, and
 * flights are then sorted by arrival in both directions.
 */
import { expect, test } from 'vitest'
import { cardOf } from './card_fixture'
import { cheapestFirst, RadioAction, sortCards } from './result_sort'

const [cheapest, highest, earliest, latest] = [1, 2, 3, 4]

test.each([
  ['Highest', [highest], { order: highest, ticked: [highest] }],
  ['Highest twice', [highest, highest], { order: cheapest, ticked: [cheapest] }],
  ['Earliest beside Cheapest', [earliest], { order: earliest, ticked: [cheapest, earliest] }],
  ['Latest after Earliest', [earliest, latest], { order: latest, ticked: [cheapest, latest] }],
  ['Earliest twice keeps its order', [earliest, earliest], { order: earliest, ticked: [cheapest] }],
])('%s', (_, touches, expected) => expect(touches.reduce(RadioAction, cheapestFirst())).toEqual(expected))

test('flights are ordered by time of day, and equals stay as they were', () => {
  // It leaves last but lands at 00:30 on the next day, so it stands first by arrival.
  const dawn = cardOf(['DEL 22:00 BOM 00:30+1'])
  const morning = cardOf(['DEL 05:00 BOM 06:00'])
  const alike = cardOf(['DEL 04:00 BOM 06:00'])
  expect(sortCards([morning, alike, dawn], 5)).toEqual([dawn, morning, alike])
  // Both cards land at 06:00, so they keep their input order here too; turning the ascending list
  // round would swap them.
  expect(sortCards([morning, alike, dawn], 6)).toEqual([morning, alike, dawn])
})
