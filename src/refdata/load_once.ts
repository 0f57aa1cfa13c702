import { markRaw } from 'vue'

/** A table that is fetched and parsed when first asked for, then shared. A failed try is not remembered. */
export function loadOnce<T extends object>(load: () => Promise<T>): () => Promise<T> {
  let table: Promise<T> | undefined
  return () =>
    (table ??= load().then(markRaw, (reason: unknown) => {
      table = undefined
      throw reason
    }))
}
