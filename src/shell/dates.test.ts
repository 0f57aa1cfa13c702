/*
 * Checks the date helpers where a day is easily lost or gained: clock changes, month ends and
 * India's calendar.
 */
import { expect, test } from 'vitest'
import { bookedUntil, daysBetween, FormatDate, getDayNameMonth, screenDate } from './dates'

test.each([
  ['05/06/2023', 'MON 05 JUNE,2023'],
  ['1/9/2024', 'SUN 1 SEPT,2024'],
])('%s is written %s', (date, text) => expect(getDayNameMonth(date)).toBe(text))

test('a missing date stays empty in every pattern', () =>
  expect(FormatDate('', 'DD/MM/YYYY', 'dddd')).toBe(''))

// 2028 is a leap year, so 29 February lies between the dates of the second row.
test.each([
  ['31/12/2026', '01/01/2027', 1],
  ['28/02/2028', '01/03/2028', 2],
  // In Cairo that day begins at one o'clock.
  ['28/04/2028', '29/04/2028', 1],
  ['05/01/2027', '05/01/2027', 0],
])('from %s to %s: %i', (date, later, days) => expect(daysBetween(date, later)).toBe(days))

test('bookings are listed until the day that it is in India already', () => {
  // 20:00 UTC is 01:30 on 1 February in India, 10:00 UTC is 15:30 on the same day.
  const evening = new Date('2027-01-31T20:00Z')
  expect(bookedUntil(screenDate(evening), evening)).toBe('01/02/2027')
  expect(bookedUntil('30/01/2027', evening)).toBe('30/01/2027')
  const morning = new Date('2027-01-31T10:00Z')
  expect(bookedUntil(screenDate(morning), morning)).toBe('31/01/2027')
})
