/**
 * The rows that hold what was typed, whatever the case: in a field, or in neighbouring ones, as names are. Amounts are
 * found as they are shown, too.
 */
export function searchRows<Row extends object>(rows: readonly Row[], typed: string): readonly Row[] {
  const wanted = plain(typed.trim())
  return wanted ? rows.filter((row) => textOf(row).includes(wanted)) : rows
}

/** Put together once for each row: a thousand of them are searched at every letter. */
const texts = new WeakMap<object, string>()

function textOf(row: object) {
  const text = texts.get(row) ?? plain(Object.values(row).map(fieldText).join(' '))
  texts.set(row, text)
  return text
}

const fieldText = (value: unknown) => (typeof value === 'number' ? value.toFixed(2) : String(value ?? ''))

/** Without the commas that group an amount, and with one blank for many. */
const plain = (text: string) =>
  text
    .toLowerCase()
    .replace(/(\d),(?=\d)/g, '$1')
    .replace(/\s+/g, ' ')
