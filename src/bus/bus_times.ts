import { daysAfter } from '@/shell/dates'

const DAY = 24 * 60

/** Minutes since midnight of a time such as "09:30 PM"; nothing for any other text. */
export function minutesOf(time: string): number | undefined {
  const [, hours, minutes, half] = /^\s*(\d{1,2}):(\d{2})\s*([ap]m)?\s*$/i.exec(time) ?? []
  if (!hours) return undefined
  const hour = half ? (Number(hours) % 12) + (half.toLowerCase() === 'pm' ? 12 : 0) : Number(hours)
  return hour * 60 + Number(minutes)
}

/** How long a journey takes, in minutes. Whoever does not arrive after the departure arrives on the next day. */
export function travelMinutes(departure: string, arrival: string): number | undefined {
  const [from, to] = [minutesOf(departure), minutesOf(arrival)]
  if (from === undefined || to === undefined) return undefined
  return to > from ? to - from : to - from + DAY
}

/** The day on which people get on, of a bus that leaves on `date`: at some places it calls after midnight. */
export function boardingDay(date: string, departure: string, boarding: string): string {
  const wait = travelMinutes(departure, boarding) ?? 0
  const isAfterMidnight = wait < DAY / 2 && isNextDay(departure, boarding)
  return isAfterMidnight ? daysAfter(date, 1) : date
}

/** The day on which they get off, who have got on at `boarding`. */
export const droppingDay = (date: string, boarding: string, dropping: string) =>
  isNextDay(boarding, dropping) ? daysAfter(date, 1) : date

const isNextDay = (from: string, to: string) => (minutesOf(to) ?? NaN) <= (minutesOf(from) ?? NaN)

/** "07hrs, 45mins", as it is sent. */
export function Duration(departure: string, arrival: string): string {
  const minutes = travelMinutes(departure, arrival)
  if (minutes === undefined) return ''
  const two = (value: number) => String(value).padStart(2, '0')
  return `${two(Math.floor(minutes / 60))}hrs, ${two(minutes % 60)}mins`
}
