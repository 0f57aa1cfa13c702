/*
 * Turns a party and its dates into short display texts, with the nouns passed through `CL`.
 * Travellers of a kind that counts 0 are left out, while the total is shown whatever it is.
 * Several dates are joined first and then localised in one call.
 */
import { CL, dateCL } from '@/localisation/localisation'
import { FormatDate, SCREEN_DATE, shownDate } from '@/shell/dates'
import { partySize, type Party } from '../party'

/** "3 Passengers" */
export function passengersText(party: Party) {
  // Exactly 1 takes the singular; 0 is worded like 2.
  const size = partySize(party)
  return `${size} ${CL(size === 1 ? 'Passenger' : 'Passengers')}`
}

/** "2 Adults, 1 Child" */
export const travellersText = ({ adults, children, infants }: Party) =>
  [
    [adults, 'Adult', 'Adults'] as const,
    [children, 'Child', 'Children'] as const,
    [infants, 'Infant', 'Infants'] as const,
  ]
    .filter(([count]) => count)
    .map(([count, one, many]) => `${count} ${CL(count === 1 ? one : many)}`)
    .join(', ')

/** "05 Jan" of "05/01/2027". */
export const dayText = (date: string) => shownDate(date, SCREEN_DATE, 'DD MMM')

/** As one text: Arabic reads days apart from each other from the right. */
export const daysText = (dates: string[]) =>
  dateCL(dates.map((date) => FormatDate(date, SCREEN_DATE, 'DD MMM')).join(' – '))
