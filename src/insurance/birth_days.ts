import dayjs from 'dayjs'
import { isEarlier, screenDate } from '@/shell/dates'
import { usualBirth } from '@/travellers/ages'

/** The birth dates of people of such an age, for a picker that opens where most people find theirs. */
export function birthDays(today: Date, [youngest, oldest]: readonly [number, number]) {
  const first = screenDate(dayjs(today).subtract(oldest, 'year'))
  const last = screenDate(dayjs(today).subtract(youngest, 'year'))
  const usual = usualBirth(last)
  return { first, last, opensOn: isEarlier(usual, first) ? last : usual }
}
