import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import type { VisaDetails } from '../visa_record'
import type { KeptTraveller } from './VisaTraveller'

/** The visa that is applied for, and what the application shows of its search. */
export type ChosenVisa = Pick<VisaDetails, 'CategoryName' | 'DocumentRequirements'> &
  Required<Pick<VisaDetails, 'SelectedVisa'>>

/** An application on its way, without its pictures: the phone has no room for those. */
export interface ApplicationDraft extends ChosenVisa {
  savedAt: number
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

export function readDraft(local: KeyStore, now: number): ApplicationDraft | null {
  const draft = readRecord<ApplicationDraft>(local, KEY)
  if (!draft) return null
  if (now - draft.savedAt < KEPT_FOR && draft.SelectedVisa && draft.travellers?.length) return draft
  removeDraft(local)
  return null
}

export const keepDraft = (local: KeyStore, draft: ApplicationDraft) => writeRecord(local, KEY, draft)
export const removeDraft = (local: KeyStore) => local.remove(KEY)
