/** Text storage of the web view. A refused write (full or forbidden storage) is told by the result. */
export interface KeyStore {
  read(key: string): string | null
  write(key: string, value: string): boolean
  remove(key: string): void
  keys(): string[]
}

export function webStore(storage: () => Storage): KeyStore {
  const attempt = <T>(action: (store: Storage) => T, otherwise: T): T => {
    try {
      return action(storage())
    } catch {
      return otherwise
    }
  }
  return {
    read: (key) => attempt((store) => store.getItem(key), null),
    write: (key, value) => attempt((store) => (store.setItem(key, value), true), false),
    remove: (key) => attempt((store) => store.removeItem(key), undefined),
    keys: () => attempt((store) => Object.keys(store), []),
  }
}

/** The same in memory, for tests and for web views without storage. */
export function memoryStore(content: Record<string, string> = {}): KeyStore {
  const entries = new Map(Object.entries(content))
  return {
    read: (key) => entries.get(key) ?? null,
    write: (key, value) => Boolean(entries.set(key, value)),
    remove: (key) => void entries.delete(key),
    keys: () => [...entries.keys()],
  }
}

/** A record stored as JSON; nothing when it is absent or unreadable. */
export function readRecord<T>(store: KeyStore, key: string): T | null {
  return parseJson<T>(store.read(key))
}

export function writeRecord(store: KeyStore, key: string, record: unknown): boolean {
  return store.write(key, JSON.stringify(record))
}

/** JSON text from outside; nothing when it is absent, empty or broken. */
export function parseJson<T>(text: string | null | undefined): T | null {
  if (!text) return null
  try {
    return JSON.parse(text) as T
  } catch {
    return null
  }
}
