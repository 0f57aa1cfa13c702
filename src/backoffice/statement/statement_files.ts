import { WALLET_CURRENCY } from '@/account/wallet'
import { CL } from '@/localisation/localisation'
import { cellOf, type StatementColumn } from './statement_columns'
import { amounts, type StatementRow } from './statement_rows'

/** The selected columns of all entries as a table. Amounts stay numbers, which can be added up. */
export function statementTable(rows: readonly StatementRow[], columns: readonly StatementColumn[]) {
  const selected = columns.filter((column) => column.selected)
  const heading = ({ text, DisplayText }: StatementColumn) =>
    (amounts as readonly string[]).includes(text)
      ? `${CL(DisplayText)} (${WALLET_CURRENCY})`
      : CL(DisplayText)
  return [
    [CL('S.No'), ...selected.map(heading)],
    ...rows.map((row, index) => [index + 1, ...selected.map(({ text }) => cellOf(row, text))]),
  ]
}

/** One line of names, those of the first record, and one of values for each record. */
export const ConvertToCSV = (records: readonly Record<string, unknown>[]) =>
  [Object.keys(records[0] ?? {}), ...records.map((record) => Object.values(record))]
    .map((values) => `${values.map(csvValue).join(',')}\r\n`)
    .join('')

/** A spreadsheet takes a comma for the next column and a text that begins like a formula for one. */
function csvValue(value: unknown): string {
  const text = String(value)
  const safe = /^[=+@-]/.test(text) && !isAmount(text) ? `'${text}` : text
  return /[",\r\n]/.test(safe) ? `"${safe.replaceAll('"', '""')}"` : safe
}

const isAmount = (text: string) => /^[+-]?[\d,]*\.?\d+$/.test(text)
