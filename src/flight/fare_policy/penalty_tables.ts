import { CL } from '@/localisation/localisation'
import { hundredths } from '@/shell/money'
import type { FareDetail, Penalty } from '../search/flight_records'
import type { TripType } from '../search_form/search_criteria'

/** What a fare, an answer of the server or a ticket tells of its penalties. */
export type PenaltyLists = Pick<FareDetail, 'CancellationCharges' | 'RescheduleCharges'>

interface PenaltyTable {
  title: string
  rows: { timeline: string; penalty: string }[]
  /** The agency's fee for each passenger, where the amounts leave it out; 0 for none. */
  fee: number
}

/** The two tables of one direction; none when the airline's penalties are not known. */
export function penaltyTables(
  { CancellationCharges, RescheduleCharges }: PenaltyLists,
  wayBack: boolean,
  currencySymbol: string,
): PenaltyTable[] {
  if (!CancellationCharges || !RescheduleCharges) return []
  const table = (title: string, list: Penalty[], reschedule: boolean): PenaltyTable => {
    const rows = list.filter((row) => Boolean(row.Return_Flight) === wayBack)
    return {
      title,
      rows: rows.map((row) => ({
        timeline: Duration_Type(row),
        penalty: penaltyText(row, reschedule, currencySymbol),
      })),
      fee: feeBeside(list[0], rows),
    }
  }
  return [
    table('Cancellation Charges Per Pax', CancellationCharges, false),
    table('Reschedule Charges Per Pax', RescheduleCharges, true),
  ]
}

/** What giving up or changing a fare costs at best, long before the departure; empty when the airline says nothing. */
export const CalculateCancalResAmount = (
  list: readonly Penalty[] | undefined,
  reschedule: boolean,
  currencySymbol: string,
) => (list?.length ? penaltyText(list.at(-1)!, reschedule, currencySymbol) : '')

/** The directions that have tables of their own: false the way out, true the way back. */
export function policyWays(lists: PenaltyLists, tripType: TripType, wayBack: boolean): boolean[] {
  if (tripType === 'ROUNDTRIP') return [wayBack]
  const names = (list?: Penalty[]) => list?.some(({ Return_Flight }) => Return_Flight)
  const both = names(lists.CancellationCharges) && names(lists.RescheduleCharges)
  return tripType === 'SPECIALROUNDTRIP' && both ? [false, true] : [false]
}

/** "4 HOUR - 3 DAYS" */
export function Duration_Type(row: Penalty): string {
  const [from, to] = [row.DurationTypeFrom === 1, row.DurationTypeTo === 1]
  const unit = (days: boolean) => CL(days ? 'DAYS' : 'HOUR')
  return `${row.DurationFrom} ${unit(from)} - ${row.DurationTo} ${from && to ? CL('Days') : unit(to)}`
}

const AMOUNT = 0
const PERCENTAGE = 1

function penaltyText(row: Penalty, reschedule: boolean, currencySymbol: string): string {
  const { ValueType, Value } = row
  if (ValueType !== AMOUNT && ValueType !== PERCENTAGE) return ''
  if (!isStated(row)) return CL('As Per Airline Policy')
  const difference = reschedule ? `+ ${CL('Difference in Fare')}` : ''
  if (ValueType === AMOUNT) {
    const amount = Number.parseFloat(Value) + (includesFee(row) ? serviceFee(row) : 0)
    return `${currencySymbol} ${hundredths(amount)}${difference}`
  }
  if (Value === 'null') return `${currencySymbol} 0.00 ${difference}`.trim()
  if (Value === '100') return CL(reschedule ? 'Non Changable' : 'Non Refundable')
  if (Value === '0') return CL('Please check with our team')
  return `${Value} %`
}

/** Some suppliers send a word where they have no amount. */
const isStated = ({ ValueType, Value }: Penalty) =>
  Boolean(Value) && Value !== 'N/A' && (ValueType !== AMOUNT || !Number.isNaN(Number.parseFloat(Value)))

const includesFee = (row: Penalty) => row.ValueType === AMOUNT && isStated(row) && row.AddToPenalty

const serviceFee = ({ OnlineServiceFee, OfflineServiceFee }: Penalty) =>
  Math.max(OnlineServiceFee, OfflineServiceFee)

/** The whole list's first row names the fee, whichever direction it belongs to. */
function feeBeside(first: Penalty | undefined, rows: Penalty[]): number {
  if (!first || (first.AddToPenalty !== false && rows.some(includesFee))) return 0
  return serviceFee(first)
}
