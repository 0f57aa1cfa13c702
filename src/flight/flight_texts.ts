import { CL } from '@/localisation/localisation'
import { SERVER_DATE, shownDate } from '@/shell/dates'
import type { Fare, FlightCard, Rating, Segment } from './search/flight_records'
import type { TravelType } from './search_form/search_criteria'

/** Short texts about a flight, for every screen that shows one. */

export const timeOf = (dateTime: string) => dateTime.split(' ')[1] ?? ''
export const dateOf = (dateTime: string) => dateTime.split(' ')[0]!

/** "18:10", or "06:10 PM" as a twelve-hour time. */
export function clockText(dateTime: string, twelveHour: boolean): string {
  const time = timeOf(dateTime)
  if (!twelveHour) return time
  const hour = Number(time.slice(0, 2))
  return `${String(hour % 12 || 12).padStart(2, '0')}${time.slice(2)}\u00A0${hour < 12 ? 'AM' : 'PM'}`
}

/** "21:20 – 23:25": when a journey leaves and when it arrives. */
export const timesText = (segments: readonly Segment[], twelveHour: boolean) =>
  [segments[0]!.Departure_DateTime, segments.at(-1)!.Arrival_DateTime]
    .map((time) => clockText(time, twelveHour))
    .join(' – ')

/** "Mon, 01 Mar" of a "MM/DD/YYYY HH:mm" moment. */
export function shortDate(dateTime: string): string {
  return shownDate(dateOf(dateTime), SERVER_DATE, 'ddd, DD MMM')
}

/** "SAVER" of the class "SAVER-ECONOMY". */
export const fareName = ({ FareDetails }: Fare) =>
  FareDetails[0]?.FareClasses[0]?.Class_Desc?.split('-')[0]!.trim() ?? ''

export { cityOf } from '@/refdata/airports'

/** The parts of a journey that are flown for themselves: the way out and the way back, or the legs of a trip. */
export function journeyParts(segments: readonly Segment[]): Segment[][] {
  const parts: Segment[][] = []
  for (const [index, segment] of segments.entries()) {
    const before = segments[index - 1]
    if (before?.Leg_Index === segment.Leg_Index && before.Return_Flight === segment.Return_Flight)
      parts.at(-1)!.push(segment)
    else parts.push([segment])
  }
  return parts
}

/** How often a direction stops, as cards say it. */
export function stopText(segments: readonly Segment[]): string {
  if (segments.length > 1) return CL('{count} - Change', { count: segments.length - 1 })
  return segments[0]?.Stop_Over?.length ? CL('1 - Stop') : 'Non- Stop'
}

/** Codes and numbers of a card's flights: "6E-2034, 6E-512". */
export const flightNumbers = ({ Airline_Code, Segments }: Pick<FlightCard, 'Airline_Code' | 'Segments'>) =>
  Segments.map(({ Flight_Number }) => `${Airline_Code}-${Flight_Number}`).join(', ')

/** One direction's part of a text like "4|9"; a text without parts speaks of the first direction. */
export const RSActionFilter = (text: string | undefined, trip: number) =>
  (text?.includes('|') ? text.split('|')[trip] : trip === 0 ? text : '')?.trim() ?? ''

/** Whether a flight keeps its times often enough to say so. */
export const Checkhighrating = ({ RatingValue }: Rating, travelType: TravelType) =>
  Number.parseInt(RatingValue, 10) >= (travelType === 'INTERNATIONAL' ? 50 : 80)
