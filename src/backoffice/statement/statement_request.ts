import dayjs from 'dayjs'
import { isEarlier, screenDate, serverDate } from '@/shell/dates'

/** What an agent asks the account for: 1 the latest entries, 2 those of a month, 3 those between two days. */
export type StatementKind = 1 | 2 | 3

export interface StatementPeriod {
  /** "01" to "12" */
  Month: string
  Year: string
  /** "DD/MM/YYYY"; empty until picked. */
  StartDate: string
  EndDate: string
}

/** How the agency knows the three kinds. */
const dateFlags = { 1: 1, 2: 3, 3: 2 } as const

export const createPeriod = (today: Date): StatementPeriod => ({
  Month: dayjs(today).format('MM'),
  Year: dayjs(today).format('YYYY'),
  StartDate: '',
  EndDate: '',
})

/** From the year before this one to six years after it. */
export const Year = (today: Date) =>
  Array.from({ length: 8 }, (_, index) => String(today.getFullYear() - 1 + index))

/** The days that can be picked: from half a year back to a month ahead. */
export const statementLimits = (today: Date) => ({
  first: screenDate(dayjs(today).subtract(6, 'month').subtract(2, 'day')),
  last: screenDate(dayjs(today).add(1, 'month')),
})

/** What keeps a statement from being asked for. */
export function periodFault(kind: StatementKind, { StartDate, EndDate }: StatementPeriod) {
  if (kind !== 3) return undefined
  if (!StartDate) return 'Please Enter From date'
  return EndDate ? undefined : 'Please Enter To date'
}

/** No end before the start. */
export const endDateFor = ({ StartDate, EndDate }: StatementPeriod) =>
  EndDate && isEarlier(EndDate, StartDate) ? StartDate : EndDate

interface AccountStatementRequest {
  /** "MM/DD/YYYY", or empty. */
  FromDate: string
  ToDate: string
  /** 0 where it doesn't count. */
  Month: number
  Year: number
  DateFlag: number
}

export const statementRequest = (kind: StatementKind, period: StatementPeriod): AccountStatementRequest => ({
  FromDate: kind === 3 ? serverDate(period.StartDate) : '',
  ToDate: kind === 3 ? serverDate(period.EndDate) : '',
  Month: kind === 2 ? Number(period.Month) : 0,
  Year: kind === 2 ? Number(period.Year) : 0,
  DateFlag: dateFlags[kind],
})
