/*
 * Describes the fields of a proposal as data, in one group for each person or role, and judges a
 * single value against its description. The types of the entries and their blank start are both
 * derived from these groups, so the keys are also the names under which values are stored and read
 * for the request. fieldFault sees one field and its text only. Whatever depends on other fields
 * or on the calendar, such as after and ages, is left to its caller.
 */
import { isMail } from '@/components/field_rules'
import type { Ages } from '../birth_days'
import {
  genders,
  NO_OCCUPATION,
  occupations,
  relationships,
  salutations,
  type Choice,
} from '../insurance_lists'

/** A field of the proposal: how it is filled in, and what is said of it until it is right. */
export interface Field {
  label: string
  /** A text without it. */
  kind?: 'date' | 'mobile' | 'mail' | 'yesNo'
  choices?: readonly Choice[]
  /** Of a birth date. */
  ages?: Ages
  /** While it is empty. A field without it may stay so. */
  missing?: string
  /** What is no mobile number or mail address. */
  unfit?: string
  /** A mobile number that begins with another digit than 6 to 9. */
  wrongStart?: string
  /** Asked only after a "Yes" to this one. */
  after?: string
}

/**
 * The key is the name of the value in the entries. Renaming one changes the stored drafts and what
 * tempBookingRequest reads.
 */
export type Fields = Record<string, Field>
/**
 * Every value is a string, dates and yes/no answers included, so an answer is compared with 'true'
 * and not used as a condition.
 */
export type Filled<F extends Fields> = Record<keyof F, string>

/**
 * Shared by the proposer and the insured person; spouse and child have bounds of their own.
 */
const ANY_AGE = [3, 90] as const
/**
 * A yes/no field starts with this text. As it is not empty, fieldFault takes it as an answer, and
 * the customer need not touch the question to go on.
 */
const NEVER_BLANK = 'false'

/** Who buys the policy. */
export const proposerFields = {
  Salutation: {
    label: 'Title',
    choices: salutations,
    missing: 'Please Select Customer / Proposer Salutation',
  },
  FirstName: { label: 'First Name', missing: 'Please Enter Customer / Proposer FirstName' },
  LastName: { label: 'Last Name', missing: 'Please Enter Customer / Proposer LastName' },
  Gender: { label: 'Gender', choices: genders, missing: 'Please Select Customer / Proposer Gender' },
  DOB: {
    label: 'Date of birth',
    kind: 'date',
    ages: ANY_AGE,
    missing: 'Please Select Customer / Proposer DOB',
  },
  Occupation: {
    label: 'Occupation',
    choices: occupations,
    missing: 'Please Select Customer / Proposer Occupation',
  },
  CustomerMobileNumber: {
    label: 'Mobile Number',
    kind: 'mobile',
    missing: 'Please Enter Customer / Proposer Mobile Number',
    unfit: 'Please Enter Valid 10 Digit Customer / Proposer Mobile Number',
    wrongStart: 'Please Enter Customer Mobile Number starting with 9 or 8 or 7 or 6',
  },
  EmailID: {
    label: 'Email-Id',
    kind: 'mail',
    missing: 'Please Enter  Customer / Proposer EmailID',
    unfit: 'Please Enter Valid Email',
  },
} satisfies Fields

/**
 * These are merged with the health and spouse fields into one record, which is why the spouse's
 * fields have longer names such as SpouseFirstName. Names shared with proposerFields do no harm,
 * since the proposer has a record of its own.
 */
export const insuredFields = {
  ProposerRelationship: {
    label: 'Relationship to the proposer',
    choices: relationships.ProposerRelationship,
    missing: 'Please Select Insured Person Relationship with Proposer',
  },
  Salutation: {
    label: 'Title',
    choices: salutations,
    missing: 'Please Select Insured Person Salutation',
  },
  FirstName: { label: 'First Name', missing: 'Please Enter Insured Person FirstName' },
  LastName: { label: 'Last Name', missing: 'Please Enter Insured Person LastName' },
  Gender: { label: 'Gender', choices: genders, missing: 'Please Select Insured Person Gender' },
  DOB: { label: 'Date of birth', kind: 'date', ages: ANY_AGE, missing: 'Please Select Insured Person DOB' },
  Occupation: {
    label: 'Occupation',
    choices: occupations,
    missing: 'Please Select Insured Person Occupation',
  },
  CustomerMobileNumber: {
    label: 'Mobile Number',
    kind: 'mobile',
    missing: 'Please Enter Insured Person Mobile Number',
    unfit: 'Please Enter Valid 10 Digit Insured Person Mobile Number',
    wrongStart: 'Please Enter Insured Person Mobile Number starting with 9 or 8 or 7 or 6',
  },
  EmailID: {
    label: 'Email-Id',
    kind: 'mail',
    missing: 'Please Enter Insured Person EmailID',
    unfit: 'Please Enter Valid Insured Person Email',
  },
  Passport: { label: 'Passport number', missing: 'Please Enter Insured Person Passport number' },
} satisfies Fields

/**
 * The two fields with after name a field of this same group. Their missing texts apply only once
 * that one is answered with yes, and fieldFault does not look at after, so it must not be asked
 * about them before. The request leaves both out after a no.
 */
export const healthFields = {
  nameofNominee: { label: 'Name of the nominee', missing: 'Please Enter Name of Nominee' },
  NomineeRelationship: {
    label: 'Nominee’s relationship',
    choices: relationships.NomineeRelationship,
    missing: 'Please Select Nominee Relationship with Insured Person',
  },
  isUnderMedication: {
    label: 'Does the insured person take medicines?',
    kind: 'yesNo',
    missing: 'Please Select is Under Medication',
  },
  preExistingIllness: {
    label: 'For which illness?',
    missing: 'Please Enter pre Existing Illness',
    after: 'isUnderMedication',
  },
  sufferingSince: {
    label: 'Since when?',
    missing: 'Please Enter Suffering Since',
    after: 'isUnderMedication',
  },
} satisfies Fields

/**
 * Asked only where insuredParts finds a spouse in the family plan. Otherwise the values stay in
 * the record, but the request does not carry them.
 */
export const spouseFields = {
  SpouseFirstName: { label: 'Name', missing: 'Please Enter Spouse Name' },
  SpouseDOB: {
    label: 'Date of birth',
    kind: 'date',
    ages: [18, 90],
    missing: 'Please Select Spouse Date of Birth',
  },
  SpousePassport: { label: 'Passport number', missing: 'Please Enter Spouse Passport Number' },
  InsuredRelationship: {
    label: 'Relationship to the insured',
    choices: relationships.InsuredRelationship,
    missing: 'Please Select Spouse Relationship with Insured Person',
  },
  nameofSpouseNominee: { label: 'Name of the nominee', missing: 'Please Enter Name of Nominee' },
  SpouseNomineeRelationship: {
    label: 'Nominee’s relationship',
    choices: relationships.SpouseNomineeRelationship,
    missing: 'Please Select Nominee Relationship with Spouse',
  },
} satisfies Fields

/**
 * One group serves both children, so the texts hold {number} where the child is to be told apart.
 * fieldFault returns them with the mark still in place. All but the last have no space in front of
 * it.
 */
export const childFields = {
  childName: { label: 'Name', missing: 'Please Enter{number} Child Name' },
  ChildDOB: {
    label: 'Date of birth',
    kind: 'date',
    ages: [0, 25],
    missing: 'Please Enter{number} Child Date of Birth',
  },
  childPassport: { label: 'Passport number', missing: 'Please Enter{number} Child Passport' },
  childRelation: {
    label: 'Relationship to the insured',
    choices: relationships.childRelation,
    missing: 'Please Select{number} Child Relationship with Insured Person',
  },
  childNominee: { label: 'Name of the nominee', missing: 'Please Enter{number} Child Name of Nominee' },
  ChildNomineeRelationship: {
    label: 'Nominee’s relationship',
    choices: relationships.ChildNomineeRelationship,
    missing: 'Please Enter Nominee Relationship with {number}  Child',
  },
} satisfies Fields

/** Who pays for a student. */
export const sponsorFields = {
  Name: { label: 'Name', missing: 'Please Enter Sponser Name' },
  CustomerMobileNumber: {
    label: 'Mobile Number',
    kind: 'mobile',
    missing: 'Please Enter Mobile Number',
    unfit: 'Please Enter Valid 10 Digit Sponser Mobile Number',
    wrongStart: 'Please Enter Sponser Mobile Number starting with 9 or 8 or 7 or 6',
  },
} satisfies Fields

/** Whom to call when the home is broken into. */
export const burglaryFields = {
  CustomerMobileNumber: {
    label: 'Mobile Number',
    kind: 'mobile',
    missing: 'Please Enter Home Burglary MobileNumber',
    unfit: 'Please Enter Valid 10 Digit Home Burglary Mobile Number',
    wrongStart: 'Please Enter Home Burglary Mobile Number starting with 9 or 8 or 7 or 6',
  },
} satisfies Fields

/**
 * The mobile number has no texts at all, so fieldFault returns undefined for it whatever is typed,
 * and it never holds up the proposal. Only the name is required.
 */
export const doctorFields = {
  Name: { label: 'Name', missing: 'Please Enter Doctor Name' },
  CustomerMobileNumber: { label: 'Mobile Number', kind: 'mobile' },
} satisfies Fields

/** The booking's contact. */
export const contactFields = {
  CustomerMobileNumber: {
    label: 'Mobile Number',
    kind: 'mobile',
    missing: 'Please Enter Customer Mobile Number',
    unfit: 'Please Enter Valid Customer Mobile Number',
    wrongStart: 'Please Enter Customer Mobile Number starting with 9 or 8 or 7 or 6',
  },
} satisfies Fields

/** Nothing filled in yet: an answer with "Yes" or "No" starts as "No". */
export const blank = <F extends Fields>(fields: F) =>
  Object.fromEntries(
    Object.entries(fields).map(([name, { kind }]) => [name, kind === 'yesNo' ? NEVER_BLANK : '']),
  ) as Filled<F>

/** What keeps a field from being taken. */
export function fieldFault({ kind, missing, unfit, wrongStart }: Field, text: string): string | undefined {
  // Emptiness comes first, so the checks below always have a text to work on. The placeholder
  // occupation counts as empty. An optional field has no missing text, so the undefined returned
  // here means that it is accepted.
  if (!text || text === NO_OCCUPATION) return missing
  if (kind === 'mail' && !isMail(text)) return unfit
  // Dates, choices, yes/no answers and plain texts are done once they are not empty. Age bounds
  // are not tested here.
  if (kind !== 'mobile') return undefined
  // The length is judged before the first digit: '58400' gets unfit, '5840000077' has ten
  // characters but gets wrongStart, and '9840000077' passes.
  return text.length === 10 ? (/^[6-9]/.test(text) ? undefined : wrongStart) : unfit
}
