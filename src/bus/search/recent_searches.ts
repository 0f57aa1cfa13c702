import type { CookieJar } from '@/platform/cookies'
import { readCookieText, writeCookieText } from '@/shell/cookies'
import { daysAfter, fromToday, isScreenDate } from '@/shell/dates'
import type { BusSearch } from '../bus_records'

/** Entries "102$3$21/12/2026$Chennai$Bangalore^", the newest one last. */
const COOKIE = 'BusPastSearch'
const DAYS = 2
const LISTED = 5
/** A cookie has no room for more. */
const KEPT = 20

/** The last searches, newest first. One whose day has passed is for today; that of yesterday's journey is over. */
export function readRecentSearches(cookies: CookieJar, today: string): BusSearch[] {
  const yesterday = daysAfter(today, -1)
  return readEntries(cookies)
    .map((entry) => entry.split('$'))
    .reverse()
    .flatMap(([fromId, toId, date = '', from, to]) =>
      fromId && toId && from && to && isScreenDate(date) && date !== yesterday
        ? {
            from: { Value: fromId, Name: from },
            to: { Value: toId, Name: to },
            date: fromToday(date, today),
          }
        : [],
    )
    .slice(0, LISTED)
}

export function pushRecentSearch(cookies: CookieJar, { from, to, date }: BusSearch) {
  const entry = [from.Value, to.Value, date, from.Name, to.Name].join('$')
  const entries = readEntries(cookies)
  if (!entries.includes(entry)) entries.push(entry)
  const text = entries.slice(-KEPT).map((one) => `${one}^`)
  writeCookieText(cookies, COOKIE, text.join(''), DAYS)
}

/** Each once, oldest first. */
const readEntries = (cookies: CookieJar) => [
  ...new Set(readCookieText(cookies, COOKIE).split('^').filter(Boolean)),
]
