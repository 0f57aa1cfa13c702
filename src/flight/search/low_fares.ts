import { FormatDate, SCREEN_DATE, screenDate, serverDate } from '@/shell/dates'
import type { Shell } from '@/shell/shell'
import type { City, SearchLeg } from '../search_form/search_criteria'
import type { FlightCard, SearchRun } from './flight_records'

/** A day of a route with its cheapest known fare. */
export interface LowFareRow {
  /** "MMDDYYYY" */
  TravelDate: string
  AirlineCode: string
  Amount: number
}

const ROWS = 10

/**
 * Tells the server the cheapest fare that a finished search has found; everybody's calendar shows it. Only an
 * economy search says what a day costs, and only a fare that did not come from the server itself is news.
 */
export function InsertLowFare(shell: Shell, processId: string, run: SearchRun) {
  const report = lowFareReport(run)
  if (report) void shell.server.post('FlightSearch/PushLowFare', report, { processId })
}

/** A round trip reports its way back. */
export function lowFareReport({ tripType, criteria, onward, return: back }: SearchRun) {
  if (criteria.cabin !== 'ECONOMY' || (tripType !== 'ONE_WAY' && tripType !== 'ROUNDTRIP')) return null
  const returning = tripType === 'ROUNDTRIP'
  let Amount = Infinity
  let cheapest: FlightCard | undefined
  for (const card of returning ? back : onward)
    for (const { FareDetails } of card.FilterShowFare) {
      const { Total_Amount, Trade_Markup_Amount } = FareDetails[0]!
      const amount = Math.trunc(Total_Amount) - Math.trunc(Trade_Markup_Amount)
      if (amount <= 0 || amount >= Amount) continue
      Amount = amount
      cheapest = card
    }
  if (!cheapest?.Airline_Code || cheapest.Cached !== false) return null
  const [{ from, to, date }] = criteria.legs
  return {
    Origin: returning ? to.Value : from.Value,
    Destination: returning ? from.Value : to.Value,
    TravelDate: FormatDate(returning ? criteria.returnDate : date, SCREEN_DATE, 'MMDDYYYY'),
    AirlineCode: cheapest.Airline_Code,
    Amount,
  }
}

/** The cheapest days of a route after today, cheapest first. */
export async function GetLowFare(
  shell: Shell,
  processId: string,
  route: { Origin: string; Destination: string; date: string },
): Promise<LowFareRow[]> {
  const { Origin, Destination, date } = route
  const TravelDate = serverDate(date)
  const outcome = await shell.server.post<{ Table?: LowFareRow[] } | null>(
    'Trading/LowFareData',
    { Origin, Destination, TravelDate, Type: '', DoubleMonth: '' },
    { processId, quiet: true },
  )
  const rows = (outcome.kind === 'success' && outcome.data?.Table) || []
  const sortable = (day: string) => day.slice(4) + day.slice(0, 4)
  const today = sortable(FormatDate(screenDate(shell.platform.now()), SCREEN_DATE, 'MMDDYYYY'))
  return rows
    .filter((row) => sortable(row.TravelDate) > today)
    .sort((a, b) => Number(a.Amount) - Number(b.Amount))
    .slice(0, ROWS)
}

/** The results screen's address for a day of a route. Whoever comes from a route's page looks for one seat. */
export function dayAddress({ from, to }: Pick<SearchLeg, 'from' | 'to'>, { TravelDate }: LowFareRow): string {
  const cityName = ({ Name }: City) => Name.split('(')[0]!.toLowerCase()
  const fields = {
    origin: from.Value,
    destination: to.Value,
    onward: FormatDate(TravelDate, 'MMDDYYYY', 'DD-MM-YYYY'),
    return: '',
    type: 'ONE_WAY',
    class: 'ECONOMY',
    adult: 1,
    child: 0,
    infant: 0,
    direct: false,
    discount: false,
    nocache: false,
    defence: false,
    originName: cityName(from),
    destinationName: cityName(to),
    BType: 'ONE_WAY',
    student: '',
    senior: '',
    doctor: '',
  }
  const query = Object.entries(fields).map(([key, value]) => `${key}=${encodeURIComponent(value)}`)
  return `flights/${query.join('&')}`
}
