/*
 * Works out what one section of the application still lacks for one traveller, as a list of faults
 * that each carry the traveller's id. Passport fields and pictures count towards section 1 alone,
 * while the questions are picked by their section. Earlier travellers in the list are looked at
 * too, to find a passport that is used twice. Nothing is stored or changed here: the result
 * follows from the arguments, with today's date among them.
 */
import dayjs from 'dayjs'
import { faultsOf, type Fault } from '@/components/CheckedForm'
import { CL } from '@/localisation/localisation'
import { isEarlier, SCREEN_DATE, screenDate } from '@/shell/dates'
import type { DateRange } from '@/travellers/ages'
import type { Section, VisaField } from '../visa_fields'
import type { PassportDetails } from './passport_reading'
import type { VisaTraveller } from './VisaTraveller'

export interface TravellerFault extends Fault {
  /** Whose field it is. */
  traveller: string
}

/** The days that can be picked: of a birth or whatever else has been, and of a passport's end. */
export function dateRanges(today: string): Record<'past' | 'expiry', DateRange> {
  // With today at 15/06/2025, a past date may run from 16/06/1925 to 14/06/2025, and a passport
  // may end between 15/12/2025 and 15/06/2035.
  const day = dayjs(today, SCREEN_DATE)
  return {
    past: {
      first: screenDate(day.subtract(100, 'year').add(1, 'day')),
      last: screenDate(day.subtract(1, 'day')),
    },
    expiry: { first: screenDate(day.add(6, 'month')), last: screenDate(day.add(10, 'year')) },
  }
}

/**
 * Both ends of the range count as inside; an empty date is refused before anything is compared.
 */
const isWithin = (date: string, { first, last }: DateRange) =>
  Boolean(date) && !isEarlier(date, first) && !isEarlier(last, date)

type FilledIn = Pick<VisaTraveller, 'id' | 'details' | 'answers' | 'uploads'>

/**
 * Spaces, hyphens and case don't tell two numbers apart: "ab 123-4" and "AB1234" are the same
 * passport.
 */
const passportNumber = ({ details }: FilledIn) => details.PassportNo.replace(/\W/g, '').toUpperCase()

/** What a section still lacks of the traveller at that place in the list, in the order of its fields. */
export function travellerFaults(
  travellers: readonly FilledIn[],
  index: number,
  section: Section,
  fields: readonly VisaField[],
  today: string,
): TravellerFault[] {
  const traveller = travellers[index]!
  const number = index + 1
  const texts = {
    Enter: 'Please Enter Traveller {number} {name}',
    Select: 'Please Select Traveller {number} {name}',
    Upload: 'Please Upload Traveller {number} {name}',
  }
  const message = (verb: keyof typeof texts, name: string) => CL(texts[verb], { number, name: CL(name) })
  const { details, answers, uploads } = traveller
  const ranges = dateRanges(today)
  const missing = (field: keyof PassportDetails, name: string) =>
    !details[field].trim() && message('Enter', name)
  /** The same passport twice would buy two visas for one person. */
  const usedBefore = (isSame: (other: FilledIn) => boolean) => {
    // Only travellers further up the list are searched, so of two with the same passport the later
    // one gets the fault. For the third traveller a match at index 0 names traveller 1; a result
    // of -1 means no fault.
    const owner = travellers.slice(0, index).findIndex(isSame)
    return owner >= 0 && CL('This is the passport of traveller {number}', { number: owner + 1 })
  }
  const picture = (page: 'front' | 'back', name: string) => {
    const url = uploads[page]?.url
    return url ? usedBefore((other) => other.uploads[page]?.url === url) : message('Upload', name)
  }
  const passport = faultsOf({
    front: picture('front', 'Passport Front Copy'),
    back: picture('back', 'Passport Back Copy'),
    ApplicantName: missing('ApplicantName', 'First Name'),
    LastName: missing('LastName', 'Last Name'),
    DOB: !isWithin(details.DOB, ranges.past) && message('Select', 'Date Of Birth'),
    Gender: missing('Gender', 'Gender'),
    PassportNo:
      missing('PassportNo', 'Passport_Number') ||
      usedBefore((other) => passportNumber(other) === passportNumber(traveller)),
    PassportIssuedPlace: missing('PassportIssuedPlace', 'Passport_Issued_Place'),
    PassportExpiredDate:
      !isWithin(details.PassportExpiredDate, ranges.expiry) && message('Select', 'Passport_Expired_Date'),
  })
  // A field without a control can't be filled in, so it must not hold the traveller up.
  const asked = fields.filter((field) => field.section === section && field.control)
  const answered = faultsOf(
    Object.fromEntries(
      asked.map(({ key, control, title }) => {
        // An upload is answered by its file's address, anything else by its text; an answer of
        // spaces alone counts as missing.
        const answer = control === 'upload' ? uploads[key]?.url : answers[key]?.trim()
        return [key, !answer && message(section === 3 ? 'Upload' : 'Enter', title)]
      }),
    ),
  )
  const faults = section === 1 ? [...passport, ...answered] : answered
  return faults.map((fault) => ({ ...fault, traveller: traveller.id }))
}
