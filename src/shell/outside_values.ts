/** Values from outside, read as the kind that they should be: suppliers send amounts as text, and leave lists out. */

/** Also of an amount that is written for people: "12,500.00". Nothing where it is missing, or no number. */
export function readAmount(value: unknown): number | undefined {
  const amount = Number(toText(value).replaceAll(',', '').trim() || NaN)
  return Number.isFinite(amount) ? amount : undefined
}
/** The same where a missing one counts for nothing. */
export const toNumber = (value: unknown) => readAmount(value) ?? 0
export const toText = (value: unknown) => (value === null || value === undefined ? '' : String(value))
/** A value that goes back to the server goes as it came: a number stays a number. */
export type Given = string | number
export const toGiven = (value: unknown): Given => (typeof value === 'number' ? value : toText(value))
/** What is sent for a field that was filled from such a value: the value itself, unless something else was typed. */
export const sentBack = (typed: string, given: Given | undefined): Given =>
  given !== undefined && String(given) === typed ? given : typed
/** What is no list, or no entry of one, counts for nothing. */
export const toList = <T>(value: readonly (T | null | undefined)[] | null | undefined): T[] =>
  Array.isArray(value) ? value.filter((entry) => entry !== null && entry !== undefined) : []
/** The named fields of a record as texts, whatever else it has or lacks. */
export const readTexts = <Name extends string>(
  record: Partial<Record<Name, unknown>>,
  names: readonly Name[],
) => Object.fromEntries(names.map((name) => [name, toText(record[name])])) as Record<Name, string>

/** The first column of the first row, in which some actions give their text or their result. */
export const firstColumn = (data: unknown) =>
  toText(toList(data as { Column1?: unknown }[] | null)[0]?.Column1) || undefined
