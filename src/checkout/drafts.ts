import { readRecord, writeRecord } from '@/platform/storage'
import type { Shell } from '@/shell/shell'

/** Something that is filled in over a longer time, kept on the phone until it is bought. */
export interface Draft {
  id: string
  savedAt: number
  /** Mobile number of who was signed in: nobody else sees it. */
  owner?: string
}

/** A week, in milliseconds. */
const KEPT_FOR = 7 * 86_400_000

/** The drafts of one product under its storage key; `isWhole` tells those that can be taken up again. */
export class Drafts<D extends Draft> {
  constructor(
    private readonly key: string,
    private readonly isWhole: (draft: D) => unknown,
  ) {}

  /** The last one first. What is too old or somebody else's is forgotten. */
  read({ platform, root }: Shell): D[] {
    const { local } = platform
    // There was only one, once.
    const kept = [readRecord<D | D[]>(local, this.key) ?? []].flat() as D[]
    const now = platform.now().getTime()
    const drafts = kept.filter(
      (draft) =>
        (!draft.owner || draft.owner === root.UserInfo?.CustomerMobile) &&
        now - draft.savedAt < KEPT_FOR &&
        this.isWhole(draft),
    )
    if (drafts.length < kept.length) writeRecord(local, this.key, drafts)
    return drafts
  }

  keep(shell: Shell, draft: Omit<D, 'savedAt' | 'owner'>): boolean {
    const { platform, root } = shell
    const others = this.read(shell).filter(({ id }) => id !== draft.id)
    const kept = { ...draft, savedAt: platform.now().getTime(), owner: root.UserInfo?.CustomerMobile }
    return writeRecord(platform.local, this.key, [kept, ...others])
  }

  remove(shell: Shell, isOver: (draft: D) => boolean): boolean {
    const drafts = this.read(shell).filter((draft) => !isOver(draft))
    return writeRecord(shell.platform.local, this.key, drafts)
  }
}
