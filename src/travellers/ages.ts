import dayjs from 'dayjs'
import { daysAfter, isEarlier, SCREEN_DATE, screenDate } from '@/shell/dates'

export type PaxType = 'ADT' | 'CHD' | 'INF'

/** Who travels together: how many of each type. */
export interface Party {
  readonly adults: number
  readonly children: number
  readonly infants: number
}

/** Days from the first to the last, both included; "DD/MM/YYYY". */
export interface DateRange {
  first: string
  last: string
}

/** Thirty years before the last possible birth: about the middle of all travellers. */
export const usualBirth = (last: string) => daysAfter(last, -10_957)

/** Airlines that let nobody under 17 travel as the adult beside a child or an infant. */
const STRICT_AIRLINES = ['PQ', 'QZ', 'XT', 'XJ', 'AK', 'D7', 'FD', 'I5', 'DJ']

/** The age from which a traveller of this party counts as an adult. */
export const adultAge = ({ children, infants }: Party, airlines: readonly string[]) =>
  children + infants > 0 && airlines.some((code) => STRICT_AIRLINES.includes(code)) ? 17 : 12

/** The day on which ages are counted, and today, beyond which nobody is born; "DD/MM/YYYY". */
export interface AgeDates {
  agesOn: string
  today: string
  /** The age from which a traveller of the party is an adult. */
  adultsFrom: number
}

/**
 * The birth dates of everybody who then is of the type: an infant is under 2 years old, a child from 2 to under 12, an
 * adult as old as the airline wants adults to be. Newborns don't fly in their first ten days.
 */
export function birthDates(type: PaxType, { agesOn, today, adultsFrom }: AgeDates): DateRange {
  const day = dayjs(agesOn, SCREEN_DATE)
  const [under, youngest] = {
    ADT: [100, day.subtract(adultsFrom, 'year')] as const,
    CHD: [12, day.subtract(2, 'year')] as const,
    INF: [2, day.subtract(11, 'day')] as const,
  }[type]
  const last = screenDate(youngest)
  return {
    first: screenDate(day.subtract(under, 'year').add(1, 'day')),
    last: isEarlier(today, last) ? today : last,
  }
}

const yearsFrom = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, index) => String(first + index))

/** The ages to choose from. */
export const ages: Record<PaxType, readonly string[]> = {
  ADT: yearsFrom(12, 100),
  CHD: yearsFrom(2, 11),
  INF: ['1'],
}
