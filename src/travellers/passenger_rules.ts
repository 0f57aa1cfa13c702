/*
 * Checks what was typed for one traveller and words the mistakes. passengerFaults walks the fields
 * that the form asks for, looks up a rule for each in a table and turns a returned text into a
 * fault; a falsy result means that the field passes. The form is judged against the booking's
 * forms, the reference date and the PAN check, which the caller hands in, so nothing is kept
 * between calls.
 */
import { CL } from '@/localisation/localisation'
import type { Fault, Message } from '@/components/CheckedForm'
import { isEarlier } from '@/shell/dates'
import { birthDates, type AgeDates } from './ages'
import { captionOf, fullName, type Passenger, type PassengerForm } from './passenger'
import type { PassengerField } from './passenger_fields'

export interface PassengerFault extends Fault<PassengerField> {
  Pax_Id: number
}

/** What a form is judged by. */
export interface Judging extends AgeDates {
  /** Documents have to outlast this day. */
  referenceDate: string
  /** Everybody of the booking: airlines refuse two travellers of one name. */
  forms: readonly PassengerForm[]
  pan: { fault(form: PassengerForm): string | undefined }
}

type Rule = (form: PassengerForm, judging: Judging) => Message

/** Some messages for infants have no blank before the number: the help desk knows them so. */
const closed = (name: string) => name.replace('Infant ', 'Infant')

/** Where there is no number, its blank stays. */
const spaced = (name: string) => (/\d$/.test(name) ? name : `${name} `)

/**
 * Fields without a rule, such as Nationality, are never faulted here. A rule stops at its first
 * mistake, so a field has one message at a time. The name is worded per message: closed turns
 * "Infant 2" into "Infant2" and leaves "Adult 1" alone.
 */
const rules: Partial<Record<PassengerField, Rule>> = {
  Title: ({ name, passenger }) => !passenger.Title && CL('Please Enter Pax {name} Title', { name }),
  First_Name: ({ name, passenger }) =>
    !passenger.First_Name.trim() && CL('Please Enter Pax {name} FirstName', { name: closed(name) }),
  Last_Name: (form, { forms }) => {
    // Blanks around the name don't count: "K " has length 1 and is refused as too short.
    const { length } = form.passenger.Last_Name.trim()
    if (!length) return CL('Please Enter Pax {name} LastName', { name: closed(form.name) })
    if (length < 2) return CL('Please Enter Pax {name} LastName Two Character', { name: form.name })
    // When Pax_Id 1 and 2 are adults of one name, only 2 gets this fault: hasNamesake looks at
    // lower ids, which also keeps a form from matching itself.
    return hasNamesake(form, forms) && namesakeText(form.passenger)
  },
  Pancard_Number: (form, { pan }) => pan.fault(form),
  DOB: ({ name, Pax_type, passenger }, judging) => {
    if (!passenger.DOB) return CL('Please Select Pax {name} Date Of Birth', { name: spaced(name) })
    // The span of birth dates depends on the traveller's type. A birth after its last day is too
    // young and one before its first too old, each with its own text.
    const { first, last } = birthDates(Pax_type, judging)
    if (isEarlier(last, passenger.DOB))
      return CL('Please Select Pax {name}valid Date Of Birth', { name: spaced(name) })
    return (
      isEarlier(passenger.DOB, first) && CL('Please Select Pax {name} Date of Birth Invalid Date', { name })
    )
  },
  Age: ({ name, passenger }) => !passenger.Age && CL('Please Enter Pax {name} Age', { name }),
  Passport_Number: ({ name, passenger }) =>
    !passenger.Passport_Number && CL('Please Enter Pax {name} Passport_Number', { name }),
  Passport_Expiry: ({ name, passenger }, { referenceDate }) => {
    if (!passenger.Passport_Expiry)
      return CL('Please Select Pax {name} Passport Expiry Date', { name: closed(name) })
    // Asked this way round, a passport that runs out on the reference day fails too: for
    // 15/06/2025, an expiry of 16/06/2025 passes.
    const holds = isEarlier(referenceDate, passenger.Passport_Expiry)
    return !holds && CL('Please Select Pax {name} Passport_Expiry Invalid Date', { name })
  },
  DefenceServiceId: ({ name, passenger }) =>
    !passenger.DefenceServiceId && CL('Please Enter Pax {name} Defence Service Id', { name }),
  DefenceExpiryDate: ({ name, passenger }, { referenceDate }) => {
    if (!passenger.DefenceExpiryDate) return CL('Please Select Pax {name} Defence Expiry Date', { name })
    const holds = isEarlier(referenceDate, passenger.DefenceExpiryDate)
    return !holds && CL('Please Select Pax {name} Defence Expiry Invalid Date', { name })
  },
  DefenceIssueDate: ({ name, passenger }) =>
    !passenger.DefenceIssueDate && CL('Please Select Pax {name} Defence Issue Date', { name }),
  Student_Id: ({ name, passenger }) =>
    !passenger.Student_Id && CL('Please Enter Pax {name} student Id', { name }),
  IdProof_Number: ({ name, passenger }) =>
    !passenger.IdProof_Number && CL('Please Enter Pax {name} IdProof Number', { name }),
}

/** The mistakes in one traveller's form, in the order of its fields. */
export function passengerFaults(form: PassengerForm, judging: Judging): PassengerFault[] {
  // The messages need the caption as name, and a copy leaves the form's own name as it was. The
  // passenger inside is still the same object.
  const named = { ...form, name: captionOf(form) }
  return form.fields.flatMap((field) => {
    const text = rules[field]?.(named, judging)
    return text ? { Pax_Id: form.Pax_Id, field, text } : []
  })
}

/** Whether a traveller before this one, and of the same type, has the same name. */
const hasNamesake = ({ Pax_Id, Pax_type, passenger }: PassengerForm, forms: readonly PassengerForm[]) =>
  forms.some(
    (other) =>
      other.Pax_type === Pax_type &&
      other.Pax_Id < Pax_Id &&
      fullName(other.passenger) === fullName(passenger),
  )

const namesakeText = ({ Title, First_Name, Last_Name }: Passenger) =>
  [
    CL('Two Names Can not be Similar in a Single Booking, Airlines does not permit the same.'),
    CL('You can either-'),
    CL('1- Book a Separate ticket (Another transaction) for Pax with Similar Name.'),
    CL('2- If Your Name is {name}, You can book one pax as {other}.', {
      name: `${Title} ${First_Name} ${Last_Name}`,
      other: `${Title} ${Last_Name} ${First_Name}`,
    }),
  ].join('\n')
