import { Drafts, type Draft } from '@/checkout/drafts'
import { privateKeys } from '@/shell/user_record'
import type { VisaDetails } from '../visa_record'
import type { KeptTraveller } from './VisaTraveller'

/** The visa that is applied for, and what the application shows of its search. */
export type ChosenVisa = Pick<VisaDetails, 'CategoryName' | 'DocumentRequirements'> &
  Required<Pick<VisaDetails, 'SelectedVisa'>>

/** An application on its way, without its pictures: the phone has no room for those. */
export interface ApplicationDraft extends Draft, ChosenVisa {
  /** Of its last payment. */
  ProcessID?: string
  Tentativedeparturedate: string
  Tentativearrivaldate: string
  PaxMobileNumber: string
  /** The calling code that the number was typed with. */
  MobileCode?: string
  EmailID: string
  travellers: KeptTraveller[]
}

export const applicationDrafts = new Drafts<ApplicationDraft>(
  privateKeys.visaApplications,
  ({ SelectedVisa, travellers }) => SelectedVisa && travellers?.length,
)
