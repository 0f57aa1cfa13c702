export interface Found<T> {
  entry: T
  name: string
  /** What tells it from others of its name. */
  detail?: string
}

/**
 * What a typed text may mean; before anything is typed, what to offer first. `undefined` without an answer. Whoever asks
 * a server waits for the `pause` first, which is false when the text has changed since.
 */
export type Find<T> = (
  text: string,
  pause: () => Promise<boolean>,
) => Promise<readonly Found<T>[] | undefined>

/** Those that begin so come first: India before the British Indian Ocean Territory. */
export function findByName<T>(entries: readonly T[], label: keyof T, text: string): Found<T>[] {
  const found = entries.map((entry) => {
    const name = String(entry[label])
    return { entry, name, place: name.toLowerCase().indexOf(text.toLowerCase()) }
  })
  return found
    .filter(({ place }) => place >= 0)
    .toSorted((one, other) => Number(one.place > 0) - Number(other.place > 0))
    .map(({ entry, name }) => ({ entry, name }))
}
