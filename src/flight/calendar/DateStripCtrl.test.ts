/*
 * Checks which months the date strip covers and how it fills them with fares. One controller runs
 * two overlapping searches against a fixed clock and held answers; a second one on the same shell
 * then restores the days from storage.
 */
import { expect, test } from 'vitest'
import { success, type Answer } from '../../../standin/answers'
import { testClient } from '../../../standin/test_client'
import { DateStripCtrl, stripMonths } from './DateStripCtrl'

const leg = (date: string) => {
  const city = (Value: string) => ({ Name: Value, Value, Type: 'H' as const })
  return { from: city('DEL'), to: city('BOM'), date }
}

// In March (month 2) a May date (4) gets the month before as well: April to June. A March date
// does not, as 2 < 2 fails; December is excluded by its own condition, and for February 10 < 1
// fails.
test.each([
  ['in March, for May', new Date(2027, 2, 9), '05/05/2027', '4~2027,5~2027,6~2027'],
  ['in March, for March', new Date(2027, 2, 9), '20/03/2027', '3~2027,4~2027'],
  ['in March, for December', new Date(2027, 2, 9), '20/12/2027', '12~2027,1~2028'],
  ['in November, for February', new Date(2026, 10, 9), '01/02/2027', '2~2027,3~2027'],
])('the strip spans the months around the onward date: %s', (_, now, date, months) => {
  expect(
    stripMonths(date, now)
      .map((month) => month.format('M~YYYY'))
      .join(),
  ).toBe(months)
})

test('shows the fares of the latest search, from today on, and keeps them for the way back', async () => {
  const now = () => new Date(2027, 2, 9, 12)
  const text = (month: number, fares: string[]) =>
    `1|0|31|MONDAY1|${fares.map((fare) => `x$${fare}$@`).join('')}|!${month}!2027!0~`
  let answerFirst: (answer: Answer) => void
  const { shell } = testClient({
    now,
    actions: {
      'FlightSearch/LowFareDatePicker': ({ body }) =>
        body.TravelDate === '12/03/2027'
          ? new Promise<Answer>((resolve) => (answerFirst = resolve))
          : success({ Filler1: text(3, [...Array(8).fill('700'), '812.75', '', '0']) }),
    },
  })
  const strip = new DateStripCtrl(shell)
  const first = strip.SearchLowFareForDateLink(leg('12/03/2027'))
  expect(strip.waiting).toBe(true)
  await strip.SearchLowFareForDateLink(leg('13/03/2027'))
  expect(strip.waiting).toBe(false)
  // The second search aborted the first, so this late answer, a fare of 1 for each day, must leave
  // the strip alone.
  answerFirst!(success({ Filler1: text(3, Array(31).fill('1')) }))
  await first

  // The eight fares of 700 belong to 1 to 8 March, before today, and are cut. The 9th has 812.75,
  // truncated to 812; the empty fare of the 10th becomes "-", while the "0" of the 11th counts as
  // known.
  expect(strip.SwipeArrayDate.slice(0, 3)).toEqual([
    { OngoingDate: '09/03/2027', RowIndex: '09D03', Fare: '812' },
    { OngoingDate: '10/03/2027', RowIndex: '10D03', Fare: '-' },
    { OngoingDate: '11/03/2027', RowIndex: '11D03', Fare: '0' },
  ])
  expect(strip.SwipeArrayDate.at(-1)?.OngoingDate).toBe('30/04/2027')

  const back = new DateStripCtrl(shell)
  back.restore()
  expect(back.SwipeArrayDate).toEqual(strip.SwipeArrayDate)
})
