/** The first element for each value of the key (for each combination of values, with several), in their order. */
export function uniqueBy<T>(list: readonly T[], ...keys: (keyof T)[]): T[] {
  const seen = new Set<string>()
  return list.filter((element) => {
    const values = JSON.stringify(keys.map((key) => element[key]))
    return !seen.has(values) && seen.add(values)
  })
}
