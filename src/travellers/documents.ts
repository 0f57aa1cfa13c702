import dayjs from 'dayjs'
import { SCREEN_DATE, screenDate } from '@/shell/dates'
import type { DateRange } from './ages'

/** When a passport or service card may expire: half a year after the journey at the earliest, a day later with a way back. */
export function expiryDates(referenceDate: string, isRoundTrip = false): DateRange {
  const day = dayjs(referenceDate, SCREEN_DATE)
  return {
    first: screenDate(day.add(6, 'month').add(isRoundTrip ? 2 : 1, 'day')),
    last: screenDate(day.add(10, 'year').subtract(1, 'day')),
  }
}

/** The last hundred years up to today, for births and for documents that were issued. */
export function pastDates(today: string): DateRange {
  const first = dayjs(today, SCREEN_DATE).subtract(100, 'year').add(1, 'day')
  return { first: screenDate(first), last: today }
}
