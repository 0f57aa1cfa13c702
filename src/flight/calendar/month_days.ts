import type { Dayjs } from 'dayjs'
import { isEarlier } from '@/shell/dates'
import { twoDigits, type DayFares } from './day_fares'

export interface CalendarDay {
  /** "DD/MM/YYYY" */
  date: string
  day: number
  /** It can be chosen. */
  open: boolean
  /** The whole part of the lowest known fare. */
  fare?: number
  /** No open day of the month is known to be cheaper. */
  cheapest: boolean
}

/** The days of a month; open are those from `first` to `last`, or without an end when `last` is empty. */
export function monthDays(month: Dayjs, first: string, last: string, fares: DayFares): CalendarDay[] {
  const monthAndYear = month.format('/MM/YYYY')
  let lowest = Infinity
  const days = Array.from({ length: month.daysInMonth() }, (_, index) => {
    const date = twoDigits(index + 1) + monthAndYear
    const open = !isEarlier(date, first) && !(last && isEarlier(last, date))
    // A fare of zero is none, one below 1 is shown as 0.
    const known = open && fares.get(date)
    const fare = known ? Math.trunc(known) : undefined
    if (fare !== undefined && fare < lowest) lowest = fare
    return { date, day: index + 1, open, fare }
  })
  return days.map((day) => ({ ...day, cheapest: day.fare === lowest }))
}
