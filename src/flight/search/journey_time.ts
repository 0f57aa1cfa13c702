import type { Config } from '@/shell/config'
import type { Segment } from './flight_records'

const HOUR = 60

/** The server's form of a moment, read much faster than by a date library: a busy search has thousands. */
const minuteOf = (dateTime: string) =>
  Date.UTC(
    Number(dateTime.slice(6, 10)),
    Number(dateTime.slice(0, 2)) - 1,
    Number(dateTime.slice(3, 5)),
    Number(dateTime.slice(11, 13)),
    Number(dateTime.slice(14, 16)),
  ) / 60_000

const two = (number: number) => String(number).padStart(2, '0')
const asText = (minutes: number) => `${two(Math.floor(minutes / HOUR))}h : ${two(minutes % HOUR)}m `

const TimeDifference = (start: string, end: string) => Math.abs(minutesBetween(start, end))

/** Minutes from one "MM/DD/YYYY HH:mm" moment to another; negative when the other comes first. */
export const minutesBetween = (start: string, end: string) => minuteOf(end) - minuteOf(start)

/** The time between two "MM/DD/YYYY HH:mm" moments: "02h : 05m ". */
export const CalculateLayOver = (start: string, end: string) => asText(TimeDifference(start, end))

/** What a change of planes is called when there is little time for it, or too much; the limits are hours. */
export function layoverLabel(start: string, end: string, limits: Config['Airline']): string {
  const hours = TimeDifference(start, end) / HOUR
  if (hours < Number(limits.ShortLayOver)) return 'Short Layover'
  return hours >= Number(limits.LongLayOver) ? 'Long Layover' : ''
}

/** The whole journey, flights and waiting between them: "05h : 05m "; empty when a flight's time is not known. */
export function Duration(segments: Segment[]): string {
  let minutes = 0
  for (const [index, segment] of segments.entries()) {
    const [hours, rest] = segment.Duration.split(':')
    if (!hours || !rest) return ''
    minutes += Number(hours) * HOUR + Number(rest)
    const next = segments[index + 1]
    if (next) minutes += TimeDifference(segment.Arrival_DateTime, next.Departure_DateTime)
  }
  return asText(minutes)
}

/** How many dates after the departure a flight lands; 0 also where it lands on the one before. */
export const ArrivalDifference = (start: string, end: string) =>
  Math.max(0, minutesBetween(start.slice(0, 10), end.slice(0, 10)) / (24 * HOUR))
