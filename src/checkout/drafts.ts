import type { Platform } from '@/platform/platform'
import { readRecord, writeRecord } from '@/platform/storage'
import type { Shell } from '@/shell/shell'
import { privateKeys } from '@/shell/user_record'

/** Something that is filled in over a longer time, kept on the phone until it is bought. */
export interface Draft {
  id: string
  savedAt: number
  /** Mobile number of who was signed in: nobody else sees it. */
  owner?: string
}

/** A week, in milliseconds. */
const KEPT_FOR = 7 * 86_400_000

/** Every product's. */
const keys = [privateKeys.visaApplications, privateKeys.insuranceProposals]

/** All drafts under a key that are not too old, whoever they belong to. */
function readAll<D extends Draft>({ local, now }: Platform, key: string): D[] {
  // There was only one, once.
  const kept = [readRecord<D | D[]>(local, key) ?? []].flat() as D[]
  return kept.filter(({ savedAt }) => now().getTime() - savedAt < KEPT_FOR)
}

function writeAll({ local }: Platform, key: string, drafts: Draft[]): boolean {
  if (drafts.length) return writeRecord(local, key, drafts)
  local.remove(key)
  return true
}

/** Forgets what nobody has gone on with for too long. */
export function clearDrafts(platform: Platform) {
  for (const key of keys) writeAll(platform, key, readAll(platform, key))
}

/** The drafts of one product under its storage key; `isWhole` tells those that can be taken up again. */
export class Drafts<D extends Draft> {
  constructor(
    private readonly key: string,
    private readonly isWhole: (draft: D) => unknown,
  ) {}

  /** Those of whoever uses the client now, the last one first. */
  read({ platform, root }: Shell): D[] {
    return readAll<D>(platform, this.key).filter(
      (draft) => (!draft.owner || draft.owner === root.UserInfo?.CustomerMobile) && this.isWhole(draft),
    )
  }

  keep({ platform, root }: Shell, draft: Omit<D, 'savedAt' | 'owner'>): boolean {
    const drafts = readAll<D>(platform, this.key)
    const before = drafts.find(({ id }) => id === draft.id)
    // It stays its owner's when the session ends, whoever signs in then.
    const owner = before?.owner ?? root.UserInfo?.CustomerMobile
    const kept = { ...draft, savedAt: platform.now().getTime(), owner }
    return writeAll(platform, this.key, [kept, ...drafts.filter((one) => one !== before)])
  }

  /** Also when its owner's session has ended since. */
  remove({ platform }: Shell, isOver: (draft: D) => boolean): boolean {
    return writeAll(
      platform,
      this.key,
      readAll<D>(platform, this.key).filter((draft) => !isOver(draft)),
    )
  }
}
