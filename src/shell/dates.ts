import dayjs from 'dayjs'
import customParseFormat from 'dayjs/plugin/customParseFormat'
import { CL, dateCL } from '@/localisation/localisation'

dayjs.extend(customParseFormat)

/** The date form of screens and stored records. */
export const SCREEN_DATE = 'DD/MM/YYYY'
/** The date form of the agency's server. */
export const SERVER_DATE = 'MM/DD/YYYY'

const MONTHS = ['JAN', 'FEB', 'MAR', 'APR', 'MAY', 'JUNE', 'JUL', 'AUG', 'SEPT', 'OCT', 'NOV', 'DEC']

/** Rewrites a date text from one dayjs pattern into another; the empty text for none. */
export const FormatDate = (date: string | null | undefined, from: string, to: string) =>
  date ? dayjs(date, from).format(to) : ''

/** "05/11/1990" → "11/05/1990", the form of most requests. */
export const serverDate = (date: string) => FormatDate(date, SCREEN_DATE, SERVER_DATE)

/** Upper-case month name, four letters for June and September. */
const fnGetMonth = (month: number | string) => MONTHS[Number(month) - 1]

/** "05/06/2023" → "MON 05 JUNE,2023". */
export function getDayNameMonth(date: string): string {
  const [day, month = '', year] = date.split('/')
  const weekday = dayjs(date, ['DD/MM/YYYY', 'D/M/YYYY']).format('ddd').toUpperCase()
  return `${weekday} ${day} ${fnGetMonth(month)},${year}`
}

/** The same for people: weekdays and months in their language. What is sent or stored never goes through it. */
export const shownDate = (date: string | null | undefined, from: string, to: string) =>
  dateCL(FormatDate(date, from, to))

/** "05/01/2027" → "Tue, 05 Jan 2027", the form of the header and the cards. */
export const longDate = (date: string) => shownDate(date, SCREEN_DATE, 'ddd, DD MMM YYYY')

/** A day of the device's calendar as "DD/MM/YYYY". */
export const screenDate = (day: Date | dayjs.Dayjs) => dayjs(day).format(SCREEN_DATE)

/** "09:05" → "9:05 AM"; the empty text for none. */
export const hourText = (time: string) => FormatDate(time, 'HH:mm', 'h:mm A')

/** "07hrs, 45mins" of a time that something takes, whichever way it is written; the empty text for none. */
export function shownDuration(duration: string): string {
  const [hours = '', minutes = ''] = duration.match(/\d+/g) ?? []
  return duration && CL('{hours}hrs, {minutes}mins', { hours, minutes })
}

/** Whether the text names a day that the calendar has, as "DD/MM/YYYY". */
export const isScreenDate = (text: string) => dayjs(text, SCREEN_DATE, true).isValid()

/** The day that comes so many days after a "DD/MM/YYYY". */
export const daysAfter = (date: string, days: number) => screenDate(dayjs(date, SCREEN_DATE).add(days, 'day'))

/** Calendar days from one "DD/MM/YYYY" to another, wherever clocks change at midnight. */
export const daysBetween = (date: string, later: string) => (dayCount(later) - dayCount(date)) / 86_400_000
const dayCount = (date: string) => Date.parse(`${date.split('/').reverse().join('-')}T00:00Z`)

/**
 * The last day of bookings to ask for. They carry the agency's dates: where the day is today, and India has tomorrow
 * already, it is India's.
 */
export function bookedUntil(day: string, now: Date) {
  const inIndia = now.toLocaleDateString('en-GB', { timeZone: 'Asia/Kolkata' })
  return day === screenDate(now) && isEarlier(day, inIndia) ? inIndia : day
}

/** A day that has passed gives way to today. */
export const fromToday = (date: string, today: string) => (date && isEarlier(date, today) ? today : date)

/** Compares two "DD/MM/YYYY" texts as days. */
export const isEarlier = (date: string, than: string) => daysOrder(date) < daysOrder(than)
const daysOrder = (date: string) => date.split('/').reverse().join('')
