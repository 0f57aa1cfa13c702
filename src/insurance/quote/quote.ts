/*
 * Turns the answers on the insurance form into the request for plans, and tells what is still
 * missing from them. One flat record holds the answers, also those the present traveller type is
 * not asked for; which questions apply is worked out from it afresh and steers both the faults and
 * the request. The request also shows whether plans are still valid: the premium controller
 * compares it as JSON with the one kept beside the plans, so its keys and their order matter.
 * Nothing here changes the quote itself; callers write back what they are given.
 */
import { faultsOf } from '@/components/CheckedForm'
import { daysAfter, isEarlier, serverDate } from '@/shell/dates'
import {
  FAMILY,
  SENIOR,
  STUDENT,
  SUPER_SENIOR,
  travellerOf,
  tripTypes,
  type BirthField,
} from '../insurance_types'

/** "true", "false", or nothing while it has not been answered. */
export type YesNo = 'true' | 'false' | ''

/** What a quote is asked for with, as it was filled in. Dates are "DD/MM/YYYY". */
export interface Quote extends Record<BirthField, string> {
  TravellerType: string
  TripType: number
  Travel_Start_Date: string
  Travel_End_Date: string
  Max_Cover_SingleTrip_days: string
  Family_CoverageType: string
  universityName: string
  courseDuration: string
  noOfSems: string
  SeniorCitizenPlan: string
  Student_Is_AddonCover: string
  Indian_Citizen: YesNo
  Overseas_Citizen: YesNo
  /**
   * Goes into the request only while Indian_Citizen is 'false' and Overseas_Citizen is 'true';
   * otherwise it just stays in the quote.
   */
  OCI_Number: string
  Passport_Issuing_Country: string
  Permanent_Residence_Country: string
  Residing_In_India: YesNo
  Immigration_Visa_Holder: YesNo
  IsSportsActivities: YesNo
  /**
   * Kept when IsSportsActivities goes back to 'false', but then the request carries an empty list.
   */
  SportsActivities: string[]
  IsPreExistingMedicalConditions: YesNo
  PreExistingMedicalConditions: string[]
  /**
   * Part of the request, so another number makes the plans on show count as unanswered.
   */
  Customer_Mobile: string
  /**
   * Not part of the request: it can change without the plans being asked for again.
   */
  Email: string
}

/**
 * Sets a last day but no first one. A first day picked later leaves that last day alone unless it
 * lies beyond it or a number of days has been entered.
 */
export const newQuote = (
  types: Pick<Quote, 'TravellerType' | 'TripType'>,
  today: string,
  Customer_Mobile = '',
): Quote => ({
  ...types,
  Travel_Start_Date: '',
  Travel_End_Date: daysAfter(today, 30),
  Max_Cover_SingleTrip_days: '',
  DOB: '',
  SeniorDOB: '',
  SuperSeniorDOB: '',
  FamilyDOB: '',
  StudentDOB: '',
  Family_CoverageType: '',
  universityName: '',
  courseDuration: '',
  noOfSems: '',
  SeniorCitizenPlan: '',
  Student_Is_AddonCover: '',
  Indian_Citizen: 'true',
  Overseas_Citizen: '',
  OCI_Number: '',
  Passport_Issuing_Country: '',
  Permanent_Residence_Country: '',
  Residing_In_India: '',
  Immigration_Visa_Holder: 'false',
  IsSportsActivities: 'false',
  SportsActivities: [],
  IsPreExistingMedicalConditions: 'false',
  PreExistingMedicalConditions: [],
  Customer_Mobile,
  Email: '',
})

/** Who travels and where to, in the insurer's names. */
export const namesOf = ({ TravellerType, TripType }: Quote) => ({
  TripName: tripTypes.find(({ id }) => id === TripType)?.name ?? '',
  TravellerName: travellerOf(TravellerType)?.name ?? '',
})

/** What only some travellers are asked. */
export const questionsFor = ({ TravellerType, Indian_Citizen, Overseas_Citizen }: Quote) => ({
  days: TravellerType !== FAMILY,
  family: TravellerType === FAMILY,
  student: TravellerType === STUDENT,
  senior: [SENIOR, SUPER_SENIOR].includes(TravellerType),
  foreigner: Indian_Citizen === 'false',
  overseasCard: Indian_Citizen === 'false' && Overseas_Citizen === 'true',
})

/**
 * Travellers can have different birth fields, so a change of type may bring up another date while
 * the earlier one stays in the quote. An unknown type falls back to 'DOB'.
 */
export const birthField = ({ TravellerType }: Pick<Quote, 'TravellerType'>): BirthField =>
  travellerOf(TravellerType)?.birth ?? 'DOB'

export const DAY_OVER = 'The first day has passed. Please choose another one.'

/** What keeps a quote from being asked for, in the order of the form. */
export function quoteFaults(quote: Quote, today: string) {
  // A question that is not asked yields false instead of a message, so a family is not held up by
  // a blank number of days. Blank answers about citizenship or residence are no faults either;
  // quoteDetails leaves them out.
  const { days, family, student } = questionsFor(quote)
  const start = quote.Travel_Start_Date
  return faultsOf({
    TravellerType: !quote.TravellerType && 'Please Select Traveller Type',
    TripType: !quote.TripType && 'Please Select Trip Type',
    Max_Cover_SingleTrip_days: days && !quote.Max_Cover_SingleTrip_days && 'Please Enter Number of Days',
    Travel_Start_Date: !start ? 'Please Select Start Date' : isEarlier(start, today) && DAY_OVER,
    Travel_End_Date: !quote.Travel_End_Date && 'Please Select End Date',
    Family_CoverageType: family && !quote.Family_CoverageType && 'Please Select Number of Members',
    birth: !quote[birthField(quote)] && 'Please Select Date of Birth',
    universityName: student && !quote.universityName && 'Please Enter University Name',
    courseDuration: student && !quote.courseDuration && 'Please Enter Course Duration',
    noOfSems: student && !quote.noOfSems && 'Please Enter Number of Semester',
  })
}

/** The last day of cover, once the start or the number of days has changed. */
export function endDate(quote: Quote, changed: 'start' | 'days'): string {
  // The changed value must be in the quote before this call. A new number of days sets the end
  // afresh; a new start moves it only if the end would lie before it. With start 10/03/2027, end
  // 04/02/2027 and days '7', the end becomes daysAfter(start, 7); with end 20/03/2027 it stays.
  const { Travel_Start_Date: start, Travel_End_Date: end, Max_Cover_SingleTrip_days: days } = quote
  const isMoved = changed === 'days' ? days : end && isEarlier(end, start)
  // Without a start there is nothing to count from, so the end stays. Blank or non-numeric days
  // count as 0.
  return start && isMoved ? daysAfter(start, Number(days) || 0) : end
}

/**
 * Unknown, because the form gives these as text while the search page passes numbers for two of
 * them.
 */
interface Student {
  universityName: unknown
  courseDuration: unknown
  noOfSems: unknown
}

/** What plans are asked for with: a student's university and course stand beside the rest. */
export const coverageDetails = <Asked extends { Traveller_Type: string; Trip_Type: string | number }>(
  asked: Asked,
  { universityName, courseDuration, noOfSems }: Student,
) => ({
  ...asked,
  UniversityDetail: asked.Traveller_Type === STUDENT ? { universityName } : {},
  CourseDetail: asked.Traveller_Type === STUDENT ? { courseDuration, noOfSems } : {},
})

/** The same for a quote that is filled in. What was not asked, or not answered, is left out. */
export function quoteDetails(quote: Quote) {
  // The lists below are copied because the request is kept with the plans: sharing them would let
  // a later tick in the form alter both sides of the comparison, and the old plans would still
  // seem to fit.
  const { days, family, student, senior, foreigner, overseasCard } = questionsFor(quote)
  // Both false and '' become undefined, which JSON.stringify drops, so a blank answer equals a
  // missing key once the purchase has been stored and read again.
  const given = (isAsked: boolean, answer: string) => (isAsked && answer) || undefined
  return coverageDetails(
    {
      Customer_Mobile: given(true, quote.Customer_Mobile),
      DOB: serverDate(quote[birthField(quote)]),
      Family_CoverageType: given(family, quote.Family_CoverageType),
      Immigration_Visa_Holder: quote.Immigration_Visa_Holder,
      Indian_Citizen: quote.Indian_Citizen,
      Max_Cover_SingleTrip_days: given(days, quote.Max_Cover_SingleTrip_days),
      OCI_Number: given(overseasCard, quote.OCI_Number),
      Overseas_Citizen: given(foreigner, quote.Overseas_Citizen),
      Passport_Issuing_Country: given(foreigner, quote.Passport_Issuing_Country),
      Permanent_Residence_Country: given(foreigner, quote.Permanent_Residence_Country),
      PreExistingMedicalConditions:
        quote.IsPreExistingMedicalConditions === 'true' ? [...quote.PreExistingMedicalConditions] : [],
      Residing_In_India: given(true, quote.Residing_In_India),
      SeniorCitizenPlan: given(senior, quote.SeniorCitizenPlan),
      SportsActivities: quote.IsSportsActivities === 'true' ? [...quote.SportsActivities] : [],
      Student_Is_AddonCover: given(student, quote.Student_Is_AddonCover),
      Travel_End_Date: serverDate(quote.Travel_End_Date),
      Travel_Start_Date: serverDate(quote.Travel_Start_Date),
      Traveller_Type: quote.TravellerType,
      Trip_Type: quote.TripType,
    },
    quote,
  )
}
