import { formatAmount } from '@/shell/money'

/** The rows in which any field holds what was typed, whatever the case. Amounts are also found as they are shown. */
export function searchRows<Row extends object>(rows: readonly Row[], typed: string): readonly Row[] {
  const wanted = typed.trim().toLowerCase()
  if (!wanted) return rows
  return rows.filter((row) => Object.values(row).some((value) => textOf(value).includes(wanted)))
}

const textOf = (value: unknown) =>
  typeof value === 'number' ? `${value} ${formatAmount(value)}` : String(value ?? '').toLowerCase()
