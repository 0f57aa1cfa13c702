import { readRecord, writeRecord } from '@/platform/storage'
import type { Shell } from '@/shell/shell'
import type { VisaDetails } from '../visa_record'
import type { KeptTraveller } from './VisaTraveller'

/** The visa that is applied for, and what the application shows of its search. */
export type ChosenVisa = Pick<VisaDetails, 'CategoryName' | 'DocumentRequirements'> &
  Required<Pick<VisaDetails, 'SelectedVisa'>>

/** An application on its way, without its pictures: the phone has no room for those. */
export interface ApplicationDraft extends ChosenVisa {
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

const KEY = 'VisaApplication'
/** A week, in milliseconds. */
const KEPT_FOR = 7 * 86_400_000

type Kept = Omit<ApplicationDraft, 'savedAt' | 'owner'>

export function readDraft({ platform, root }: Shell): ApplicationDraft | null {
  const draft = readRecord<ApplicationDraft>(platform.local, KEY)
  if (!draft) return null
  const isOwn = !draft.owner || draft.owner === root.UserInfo?.CustomerMobile
  const isFresh = platform.now().getTime() - draft.savedAt < KEPT_FOR
  if (isOwn && isFresh && draft.SelectedVisa && draft.travellers?.length) return draft
  removeDraft({ platform })
  return null
}

export const keepDraft = ({ platform, root }: Shell, draft: Kept) =>
  writeRecord(platform.local, KEY, {
    ...draft,
    savedAt: platform.now().getTime(),
    owner: root.UserInfo?.CustomerMobile,
  })

export const removeDraft = ({ platform }: Pick<Shell, 'platform'>) => platform.local.remove(KEY)
