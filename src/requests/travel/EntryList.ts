import { CheckedForm, type Fault } from '@/components/CheckedForm'

/** Records of plain values, as entries and requests are. */
const copyOf = <T>(record: T): T => JSON.parse(JSON.stringify(record))

/**
 * A list whose entries are filled in in a sheet. The sheet has copies: nothing changes in the list before an entry is
 * taken into it.
 */
export class EntryList<T extends object> extends CheckedForm {
  entries: T[] = []
  /** What the sheet shows; the same record for good. */
  readonly draft: T
  open = false
  /** The entry that the sheet changes; none while it adds one. */
  private edited?: number

  constructor(
    /** What a new entry starts from: the entries so far, and what the sheet showed last. */
    private readonly next: (entries: readonly T[], last?: T) => T,
    private readonly faultsIn: (draft: T) => Fault[] = () => [],
  ) {
    super()
    this.draft = next([])
  }

  get isNew() {
    return this.edited === undefined
  }

  add() {
    this.show(this.next(this.entries, this.draft))
  }

  edit(position: number) {
    this.show(this.entries[position]!, position)
  }

  remove(position: number) {
    this.entries.splice(position, 1)
  }

  /** Takes what the open sheet shows into the list, unless something is wrong with it. */
  take() {
    if (!this.open || this.check()) return
    this.entries.splice(this.edited ?? this.entries.length, 1, copyOf(this.draft))
    this.open = false
  }

  clear() {
    this.entries = []
    Object.assign(this.draft, this.next([]))
  }

  protected show(entry: T, edited?: number) {
    Object.assign(this.draft, copyOf(entry))
    Object.assign(this, { edited, failedChecks: 0, open: true })
  }

  protected findFaults() {
    return this.faultsIn(this.draft)
  }
}
