/*
 * Checks the path from the server's fare text to the days of a calendar month: one sample month is
 * parsed by itself, then fed into the day list.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { readDayFares } from './day_fares'
import { monthDays } from './month_days'

const march =
  '1|0|31|MONDAY1|3/1/2027$812.75$@3/2/2027$0.00$@3/3/2027$$@3/4/2027$0.50$@3/5/2027$900$@x$<b>$@|!3!2027!0~'

test('reads the fares of the months that are marked and whole', () => {
  const hidden = '0|3|30|THURSDAY1|4/1/2027$700$@|!04!2027!0~'
  const january = '1|5|31|SATURDAY1|1/1/2028$1200$@|!01!2028!0~'
  // Without a closing `~` this block is the last piece of the split, which the reader drops.
  const cutOff = '1|1|29|TUESDAY1|2/1/2028$11|!02!2028!0'
  expect([...readDayFares(march + hidden + january + cutOff)]).toEqual([
    ['01/03/2027', 812.75],
    ['02/03/2027', 0],
    ['04/03/2027', 0.5],
    ['05/03/2027', 900],
    ['01/01/2028', 1200],
  ])
  expect(readDayFares('nonsense~|~').size).toBe(0)
})

test('offers the days between first and last, with whole fares and the cheapest marked', () => {
  const days = monthDays(dayjs('2027-03-01'), '02/03/2027', '30/03/2027', readDayFares(march))
  const told = ({ day, open, fare, cheapest }: (typeof days)[number]) =>
    `${day}${open ? '' : ' shut'}${fare === undefined ? '' : ` ${fare}`}${cheapest ? ' cheapest' : ''}`
  // Day 1 lies before the first day, so its 812.75 is left out; day 4's 0.5 is cut to 0.
  expect(days.slice(0, 5).map(told)).toEqual(['1 shut', '2', '3', '4 0 cheapest', '5 900'])
  expect(days.slice(29).map(told)).toEqual(['30', '31 shut'])
})
