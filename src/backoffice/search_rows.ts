import { formatAmount } from '@/shell/money'

/** The rows in which any field holds what was typed, whatever the case. Amounts are also found as they are shown. */
export function searchRows<Row extends object>(rows: readonly Row[], typed: string): readonly Row[] {
  const wanted = typed.trim().toLowerCase()
  return wanted ? rows.filter((row) => textOf(row).includes(wanted)) : rows
}

/** Put together once for each row: a thousand of them are searched at every letter. */
const texts = new WeakMap<object, string>()

function textOf(row: object) {
  const text = texts.get(row) ?? Object.values(row).map(fieldText).join('\n').toLowerCase()
  texts.set(row, text)
  return text
}

const fieldText = (value: unknown) =>
  typeof value === 'number' ? `${value} ${formatAmount(value)}` : String(value ?? '')
