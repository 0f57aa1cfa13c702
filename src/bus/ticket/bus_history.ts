import { hundredths } from '@/shell/money'
import { toList, toNumber, toText } from '@/shell/outside_values'
import type { CallOptions } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { postBus } from '../bus_server'

/** A booked journey of the list. */
export interface HistoryRow {
  Booking_RefNo: string
  Transport_PNR: string
  /** With the gateway's charge. */
  amount: number
  Operator_Name: string
  From_City: string
  To_City: string
  /** "DD/MM/YYYY" */
  TravelDate: string
}

type Row = Partial<Record<string, unknown>>

export const readHistoryRow = (row: Row): HistoryRow => ({
  Booking_RefNo: toText(row.Booking_RefNo),
  Transport_PNR: toText(row.Transport_PNR),
  amount: hundredths(toNumber(row.Total_Amount) + toNumber(row.GatewayCharges)),
  Operator_Name: toText(row.Operator_Name),
  From_City: toText(row.From_City),
  To_City: toText(row.To_City),
  // A time may stand behind it.
  TravelDate: toText(row.TravelDate).split(' ')[0]!,
})

/** An answer without a list has no bookings. */
export const readHistory = (data: unknown): HistoryRow[] =>
  toList((data as { BusAvailableBookings?: Row[] | null } | null)?.BusAvailableBookings).map(readHistoryRow)

/** Journeys that are paid for, and whose tickets the agency is still working on. Nothing when it does not say. */
export async function askQueue(shell: Shell, options: CallOptions): Promise<HistoryRow[] | null> {
  const answer = await postBus<{ BusQueueDetails?: Row[] | null } | null>(
    shell,
    'BusHistory/BusQueue',
    { Productid: '2', Fromdate: '', Todate: '', Status: '100' },
    { ...options, quiet: true },
  )
  const rows = answer.kind === 'success' ? answer.data?.BusQueueDetails : null
  return Array.isArray(rows) ? toList(rows).map(readHistoryRow) : null
}
