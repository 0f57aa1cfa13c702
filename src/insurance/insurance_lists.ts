/** What the agency's travel insurance knows by code, and the parts of its answers that list something. */

export interface Choice {
  id: string
  name: string
}

const sameNames = (...names: string[]): Choice[] => names.map((name) => ({ id: name, name }))
const coded = (entries: Record<string, string>): Choice[] =>
  Object.entries(entries).map(([id, name]) => ({ id, name }))

export const salutations = sameNames('Mr', 'Mrs', 'Ms', 'Mstr')
export const genders = sameNames('Male', 'Female')
/** Counts as not chosen. */
export const NO_OCCUPATION = 'NOT_APPLICABLE'
export const occupations = coded({
  BUSINESS: 'Business',
  SALARIED: 'Salaried',
  SELF_EMPLOYED: 'Self-employed',
  PROFESSIONAL: 'Doctor, lawyer or other professional',
  GOVERNMENT: 'Public service',
  HOMEMAKER: 'Homemaker',
  STUDENT: 'Student',
  RETIRED: 'Retired',
  OTHERS: 'Other',
})

const parents = { FATHER: 'Father', MOTHER: 'Mother' }
const partners = { HUSBAND: 'Husband', WIFE: 'Wife' }
const children = { SON: 'Son', DAUGHTER: 'Daughter' }
const siblings = { BROTHER: 'Brother', SISTER: 'Sister' }
/** Who somebody is to somebody else, by the field that asks. */
export const relationships = {
  ProposerRelationship: coded({ SELF: 'Self', ...partners, ...parents, ...children, ...siblings }),
  NomineeRelationship: coded({ ...partners, ...parents, ...children, ...siblings }),
  InsuredRelationship: coded(partners),
  SpouseNomineeRelationship: coded({ ...partners, ...parents, ...children, ...siblings }),
  childRelation: coded(children),
  ChildNomineeRelationship: coded({ ...parents, ...siblings, GRANDPARENT: 'Grandparent' }),
}

export const familyCoverages = coded({
  Applicant_Spouse: 'Me and my spouse',
  Applicant_Child1: 'Me and one child',
  Applicant_Spouse_Child1: 'Me, my spouse and one child',
  Applicant_Child1_Child2: 'Me and two children',
  Applicant_Spouse_Child1_Child2: 'Me, my spouse and two children',
})

/** Countries that issue passports to residents of India. */
export const passportCountries = coded({
  IN: 'India',
  AU: 'Australia',
  BD: 'Bangladesh',
  CA: 'Canada',
  FR: 'France',
  DE: 'Germany',
  LK: 'Sri Lanka',
  NP: 'Nepal',
  SG: 'Singapore',
  AE: 'United Arab Emirates',
  GB: 'United Kingdom',
  US: 'United States of America',
})
/** `Permanent_Residence_Country` */
export const residences = coded({ INDIA: 'India', OTHER: 'Another country' })
/** `SeniorCitizenPlan` */
export const seniorPlans = coded({
  WITH_SUBLIMIT: 'With limits for single treatments',
  WITHOUT_SUBLIMIT: 'Without such limits',
})
/** `Student_Is_AddonCover` */
export const studentAddOns = coded({ false: 'Basic cover', true: 'With sports and a study break' })

/** What may be declared, as it is sent and as it is shown. */
export const sports = coded({
  Badminton: 'Badminton',
  Basketball: 'Basketball',
  BoatRacing_Manual: 'BoatRacing Manual',
  Boxing: 'Boxing',
  Cricket: 'Cricket',
  Football: 'Football',
  Golf: 'Golf',
  Gymnastic: 'Gymnastic',
  Hockey: 'Hockey',
  Hockey_Ice: 'Hockey Ice',
  Judo: 'Judo',
  Skating_Ice: 'Skating Ice',
  SkatingRoller: 'SkatingRoller',
  TableTennis: 'TableTennis',
  VolleyBall: 'VolleyBall',
  Weigh_Lifting: 'Weigh Lifting',
  Tennis: 'Tennis',
  Others: 'Others',
})
export const illnesses = coded({
  Cancer: 'Cancer',
  Cardiacailments: 'Cardiacailments',
  COPD: 'COPD Manual',
  HIVorAIDS: 'HIVorAIDS',
  InsulinDependentDiabetes: 'InsulinDependentDiabetes',
  KidneyAilment: 'KidneyAilment',
  LiverDisease: 'LiverDisease',
  NeurologicalDisorder_or_StrokeorParalysis: 'NeurologicalDisorder or StrokeorParalysis',
  Leukemia: 'Leukemia',
  MalignantTumor: 'MalignantTumor',
  Thalasemia: 'Thalasemia',
  AnyOther: 'AnyOther',
})

/** A plan of the coverage details, under `PlanDetails` there. */
export interface InsurancePlan {
  PlanName: string
  /** In US dollars. */
  SumInsured: number
  /** What sets it apart, in the same order for all plans. */
  Benefits: { BenefitName: string; BenefitValue: string }[]
}

/** A row of a premium's `PremiumTaxDetails`, in rupees. */
export interface PremiumTax {
  TaxName: string
  TaxAmount: number
}
