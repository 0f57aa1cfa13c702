import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'

const KEY = 'TypedForms'

/** What is typed on the open screen. It outlives a change of language, which starts the client afresh. */
export class TypedForms {
  private readonly forms: Record<string, () => unknown> = {}
  private readonly kept: Record<string, unknown>

  constructor(private readonly run: KeyStore) {
    this.kept = readRecord(run, KEY) ?? {}
    run.remove(KEY)
  }

  /**
   * What the form held before the change of language, if there was one: a dialog that opens once more begins anew. `read`
   * tells what it holds at the next one.
   */
  take<T>(form: string, read: () => T): T | undefined {
    const held = this.kept[form]
    delete this.kept[form]
    this.forms[form] = read
    return held as T | undefined
  }

  /** For the next start, which deletes it. */
  keep() {
    const typed = Object.entries(this.forms).map(([form, read]) => [form, read()])
    writeRecord(this.run, KEY, Object.fromEntries(typed))
  }
}
