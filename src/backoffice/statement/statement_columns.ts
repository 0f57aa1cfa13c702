import type { StatementRow } from './statement_rows'

/** In the order of the spreadsheet; the last value marks what is shown until the agent chooses. */
const columns = [
  ['TransactionId', 'Reference No.', true],
  ['Username', 'User Name', false],
  ['SupplierTransactionID', 'PNR', false],
  ['Productname', 'Product Name', true],
  ['Description', 'Description', true],
  ['CustomerName', 'Passenger Name', false],
  ['CustomerMobileno', 'Mobile Number', false],
  ['Datetime', 'Date Time', true],
  ['GrossAmount', 'Gross Amount', false],
  ['Markup', 'Mark Up', false],
  ['Commission', 'Commission', false],
  ['TDS', 'TDS', false],
  ['SGST', 'SGST', false],
  ['CGST', 'CGST', false],
  ['IGST', 'IGST', false],
  ['Penality', 'Penalty', false],
  ['PromoAmount', 'Promo Amount', false],
  ['Debit', 'Net Amount Debited', true],
  ['Credit', 'Credit', true],
  ['UserRemarks', 'User Remarks', false],
  ['RemainingAmount', 'Balance', true],
] as const

export type ColumnKey = (typeof columns)[number][0]

export interface StatementColumn {
  text: ColumnKey
  DisplayText: string
  /** Shown, and part of the spreadsheet. */
  selected: boolean
}

/** Every column, or only the usual ones, selected. */
export const statementColumns = (all = false): StatementColumn[] =>
  columns.map(([text, DisplayText, usual]) => ({ text, DisplayText, selected: all || usual }))

/** Amounts are numbers; what an entry doesn't have is empty. */
export function cellOf(row: StatementRow, column: ColumnKey): string | number {
  const { Type, Amount, AirlineCode } = row
  if (column === 'Debit') return (Type === 'DR' && Amount) || ''
  if (column === 'Credit') return (Type === 'CR' && Amount) || ''
  const value = row[column]
  if (column === 'SupplierTransactionID' && AirlineCode) return `${value ?? ''} (${AirlineCode})`.trim()
  return typeof value === 'number' ? value : String(value ?? '')
}
