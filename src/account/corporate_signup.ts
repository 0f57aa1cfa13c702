/*
 * Supplies the blank form of a corporate sign-up, the check before sending and the mapping to the
 * request's field names. The check reads the text as typed; capitals are made only in the mapping.
 */
import { GSTValidation, isPan } from '@/components/field_rules'

/** What an agency gives to ask for a corporate account. */
export const emptyCorporateSignup = () => ({
  CorporateName: '',
  Title: '',
  FirstName: '',
  LastName: '',
  Gender: '',
  EmailID: '',
  CorporateMobile: '',
  Address: '',
  Pincode: '',
  LandMark: '',
  PanCard: '',
  GSTINNumber: '',
  Remarks: '',
})

export type CorporateSignup = ReturnType<typeof emptyCorporateSignup>

/** The first thing that keeps a sign-up from being sent, or nothing. */
export function corporateSignupFault({ PanCard, GSTINNumber }: CorporateSignup, consent: boolean) {
  // Only the first fault is given: without consent, a wrong PAN goes unmentioned until the terms
  // are accepted.
  if (!consent) return 'Please accept the terms and condition'
  // The PAN may be left empty; it is checked only when something was typed.
  if (PanCard && !isPan(PanCard)) return 'Invalid PANCard Number'
  return GSTValidation(GSTINNumber) ? undefined : 'Invalid GST Number'
}

/**
 * Several names change on the way, such as CorporateName to CompanyName, and a PAN typed as
 * abcde1234f leaves as ABCDE1234F.
 */
export const corporateSignupRequest = (signup: CorporateSignup) => ({
  CompanyName: signup.CorporateName,
  Title: signup.Title,
  FirstName: signup.FirstName,
  LastName: signup.LastName,
  Gender: signup.Gender,
  Email: signup.EmailID,
  Mobile: signup.CorporateMobile,
  Address: signup.Address,
  Pincode: signup.Pincode,
  LandMark: signup.LandMark,
  Pancard: signup.PanCard.toUpperCase(),
  GSTNo: signup.GSTINNumber.toUpperCase(),
  Remark: signup.Remarks,
})
