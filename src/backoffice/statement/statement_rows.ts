import { parseJson } from '@/platform/storage'
import { readTexts, toList, toNumber, toText } from '@/shell/outside_values'

const texts = ['TransactionId', 'Productname', 'Description', 'Datetime', 'AirlineCode', 'Type'] as const
export const amounts = [
  'GrossAmount',
  'Markup',
  'Commission',
  'TDS',
  'SGST',
  'CGST',
  'IGST',
  'Penality',
  'PromoAmount',
  'Amount',
  'RemainingAmount',
] as const

/** An entry of the agent's account. An amount that the agency leaves out is no 0. */
export type StatementRow = Record<(typeof texts)[number] | 'CustomerName', string> &
  Record<(typeof amounts)[number], number | undefined> & {
    /** 1 for a flight. */
    ProductId: number
    [other: string]: unknown
  }

export interface Statement {
  Content: StatementRow[]
  /** For the file of a month or a range, with names of its own. */
  StatementDownloadModel: Record<string, unknown>[]
}

/** More are not shown. */
const MOST = 1000

/** Nothing for an answer that cannot be read. */
export function readStatement(data: unknown): Statement | null {
  const { Filler1, Filler2 } = (data ?? {}) as { Filler1?: string; Filler2?: string }
  const [rows, download] = [Filler1, Filler2].map((text) => parseJson<Record<string, unknown>[]>(text))
  if (!rows || !download) return null
  return { Content: toList(rows).slice(0, MOST).map(readRow), StatementDownloadModel: toList(download) }
}

const readRow = (row: Record<string, unknown>): StatementRow => ({
  ...row,
  ...readTexts(row, texts),
  ...readAmounts(row),
  // The agency fills either of them.
  CustomerName: toText(row.PassengerName) || toText(row.CustomerName),
  ProductId: toNumber(row.ProductId),
})

const readAmounts = (row: Record<string, unknown>) =>
  Object.fromEntries(amounts.map((name) => [name, readAmount(toText(row[name]))])) as Record<
    (typeof amounts)[number],
    number | undefined
  >

/** Some come as they are written: "1,250.00". */
function readAmount(text: string) {
  const amount = parseFloat(text.replaceAll(',', ''))
  return Number.isNaN(amount) ? undefined : amount
}
