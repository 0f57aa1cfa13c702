import { CL } from '@/localisation/localisation'
import { FormatDate, SCREEN_DATE } from '@/shell/dates'
import type { Party } from '../party'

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
export function dayText(date: string): string {
  const [day, month] = FormatDate(date, SCREEN_DATE, 'DD MMM').split(' ')
  return `${day} ${CL(month ?? '')}`
}
