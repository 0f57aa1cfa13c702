import { readRecord, writeRecord } from '@/platform/storage'
import type { Shell } from '@/shell/shell'
import { privateKeys } from '@/shell/user_record'
import type { VisaDetails } from '../visa_record'
import type { KeptTraveller } from './VisaTraveller'

/** The visa that is applied for, and what the application shows of its search. */
export type ChosenVisa = Pick<VisaDetails, 'CategoryName' | 'DocumentRequirements'> &
  Required<Pick<VisaDetails, 'SelectedVisa'>>

/** An application on its way, without its pictures: the phone has no room for those. */
export interface ApplicationDraft extends ChosenVisa {
  id: string
  savedAt: number
  /** Mobile number of who was signed in: nobody else sees it. */
  owner?: string
  /** Of its last payment. */
  ProcessID?: string
  Tentativedeparturedate: string
  Tentativearrivaldate: string
  PaxMobileNumber: string
  EmailID: string
  travellers: KeptTraveller[]
}

const KEY = privateKeys.visaApplications
/** A week, in milliseconds. */
const KEPT_FOR = 7 * 86_400_000

type Kept = Omit<ApplicationDraft, 'savedAt' | 'owner'>

/** The last one first. What is too old or somebody else's is forgotten. */
export function readDrafts({ platform, root }: Shell): ApplicationDraft[] {
  const { local } = platform
  // There was only one, once.
  const kept = [readRecord<ApplicationDraft | ApplicationDraft[]>(local, KEY) ?? []].flat()
  const now = platform.now().getTime()
  const drafts = kept.filter(
    ({ owner, savedAt, SelectedVisa, travellers }) =>
      (!owner || owner === root.UserInfo?.CustomerMobile) &&
      now - savedAt < KEPT_FOR &&
      SelectedVisa &&
      travellers?.length,
  )
  if (drafts.length < kept.length) writeRecord(local, KEY, drafts)
  return drafts
}

export function keepDraft(shell: Shell, draft: Kept) {
  const { platform, root } = shell
  const savedAt = platform.now().getTime()
  const others = readDrafts(shell).filter(({ id }) => id !== draft.id)
  const kept = { ...draft, savedAt, owner: root.UserInfo?.CustomerMobile }
  return writeRecord(platform.local, KEY, [kept, ...others])
}

export const removeDraft = (shell: Shell, isOver: (draft: ApplicationDraft) => boolean) =>
  writeRecord(
    shell.platform.local,
    KEY,
    readDrafts(shell).filter((draft) => !isOver(draft)),
  )
