import dayjs from 'dayjs'
import { isEarlier, screenDate } from '@/shell/dates'
import { usualBirth } from '@/travellers/ages'

/** Whom a policy takes; `next` is the age from which older people have a plan of their own. */
export type Ages = readonly [youngest: number, oldest: number, next?: number]

/** The birth dates of people of such an age, for a picker that opens where most people find theirs. */
export function birthDays(today: Date, [youngest, oldest, next]: Ages) {
  const day = dayjs(today)
  const first = screenDate(next ? day.subtract(next, 'year').add(1, 'day') : day.subtract(oldest, 'year'))
  const last = screenDate(day.subtract(youngest, 'year'))
  const usual = usualBirth(last)
  return { first, last, opensOn: isEarlier(usual, first) ? last : usual }
}
