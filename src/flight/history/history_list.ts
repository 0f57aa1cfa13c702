import dayjs from 'dayjs'
import {
  bookedUntil,
  FormatDate,
  isEarlier,
  isScreenDate,
  screenDate,
  SERVER_DATE,
  serverDate,
} from '@/shell/dates'
import { toList, toNumber, toText } from '@/shell/outside_values'

/** What the booking history asks the agency for, and what it makes of the answer. */

/** Which bookings are looked for: those of a month, or between two days. */
export interface HistorySearch {
  tab: 'month' | 'range'
  /** "01" to "12" */
  Month: string
  Year: string
  /** "DD/MM/YYYY"; empty until picked. */
  StartDate: string
  EndDate: string
}

const DAYS_BACK = 90

/** The present month, and the last ninety days. */
export const createSearch = (tab: HistorySearch['tab'], today: Date): HistorySearch => ({
  tab,
  Month: dayjs(today).format('MM'),
  Year: dayjs(today).format('YYYY'),
  StartDate: screenDate(dayjs(today).subtract(DAYS_BACK, 'day')),
  EndDate: bookedUntil(screenDate(today), today),
})

/** The days that can be picked: the last three months, and no end before the start. */
export function searchLimits({ StartDate }: HistorySearch, today: Date) {
  const first = screenDate(dayjs(today).subtract(3, 'month').add(1, 'day'))
  const isLate = StartDate && isEarlier(first, StartDate)
  return { first, firstEnd: isLate ? StartDate : first, last: bookedUntil(screenDate(today), today) }
}

/** This year and the five before it. */
export const searchYears = (today: Date) =>
  Array.from({ length: 6 }, (_, ago) => String(today.getFullYear() - ago))

export const isSearchable = ({ tab, StartDate, EndDate }: HistorySearch) =>
  tab === 'month' || (isScreenDate(StartDate) && isScreenDate(EndDate) && !isEarlier(EndDate, StartDate))

/** A customer is known by the mobile number, an agent by the request's header. */
export function historyRequest(search: HistorySearch, CustomerMobile: string, today: Date) {
  const isMonth = search.tab === 'month'
  const { Month, Year } = isMonth ? search : createSearch('month', today)
  const firstDay = dayjs(`${Year}-${Month}-01`)
  const lastDay = isMonth ? bookedUntil(screenDate(firstDay.endOf('month')), today) : search.EndDate
  return {
    Month,
    Year,
    Type: '',
    FromDate: isMonth ? firstDay.format(SERVER_DATE) : serverDate(search.StartDate),
    ToDate: serverDate(lastDay),
    CustomerMobile,
  }
}

/** A booking in the list. What the agency leaves out has no line on its card. */
export interface HistoryEntry {
  Refno: string
  TicketHistoryTrips: HistoryTrip[]
  /** Of a travel insurance. */
  Policy_PlanHistoryDetails: Policy[]
  /** With the gateway's charge. */
  amount?: number
}

interface HistoryTrip {
  /** 6: cancelled; 7: the flights are held, and the tickets are to follow. */
  Status: number
  AirlinesName: string
  /** Airport codes. */
  Origin: string
  Destination: string
  /** "Tue, 05 Jan 2027" */
  date: string
  Airline_PNR: string
}

export interface Policy {
  PlanName: string
  PLPremiumAmount: number | string
  PolicyNo: string
  PolicyURL: string
}

const CANCELLED = 6
export const isCancelled = ({ Status }: HistoryTrip) => Status === CANCELLED

const HELD = 7
export const isHeld = ({ TicketHistoryTrips }: HistoryEntry) => TicketHistoryTrips[0]?.Status === HELD

type RawTrip = Partial<
  Record<'Status' | 'AirlinesName' | 'Origin' | 'Destination' | 'TravelDate' | 'Airline_PNR', unknown>
>
interface RawEntry {
  Refno?: string
  TicketHistoryTrips?: RawTrip[]
  Policy_PlanHistoryDetails?: Policy[]
  Total_Amount?: number | string | null
  GatewayCharges?: number | string | null
}

/** In the agency's order. An entry without a reference leads nowhere. */
export const readHistory = (answer: unknown): HistoryEntry[] =>
  toList((answer as { TicketHistory?: RawEntry[] | null } | null)?.TicketHistory)
    .filter(({ Refno }) => Refno)
    .map((entry) => ({
      Refno: toText(entry.Refno),
      TicketHistoryTrips: toList(entry.TicketHistoryTrips).map(readTrip),
      Policy_PlanHistoryDetails: toList(entry.Policy_PlanHistoryDetails),
      amount: toText(entry.Total_Amount)
        ? toNumber(entry.Total_Amount) + toNumber(entry.GatewayCharges)
        : undefined,
    }))

const readTrip = (trip: RawTrip): HistoryTrip => ({
  Status: toNumber(trip.Status),
  AirlinesName: toText(trip.AirlinesName),
  Origin: toText(trip.Origin),
  Destination: toText(trip.Destination),
  date: tripDate(toText(trip.TravelDate)),
  Airline_PNR: toText(trip.Airline_PNR),
})

export const tripDate = (date: string) => FormatDate(date, SERVER_DATE, 'ddd, DD MMM YYYY')

/** The list as a table, a line for each trip. */
export const historyTable = (entries: readonly HistoryEntry[]) => [
  ['Reference Number', 'PNR No.', 'Airline', 'Origin', 'Destination', 'Date', 'Amount'],
  ...entries.flatMap(({ Refno, TicketHistoryTrips, amount = '' }) =>
    TicketHistoryTrips.map((trip, index) => [
      Refno,
      trip.Airline_PNR,
      trip.AirlinesName,
      trip.Origin,
      trip.Destination,
      trip.date,
      index ? '' : amount,
    ]),
  ),
]
