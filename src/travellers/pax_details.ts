/*
 * Turns a filled form into the traveller record that requests send. The form's field list decides
 * what goes in: a field that is not on it becomes undefined, which JSON leaves out. Title, names
 * and gender go regardless of that list, and the PAN parts come from the shared PAN entry.
 */
import { serverDate } from '@/shell/dates'
import type { PanEntry } from './PanEntry'
import { genderOf, type PassengerForm } from './passenger'
import type { PassengerField } from './passenger_fields'

/**
 * A traveller as requests carry one (`PAX_Details`). What was not asked for is left out. Only a booking wants its dates
 * as the server writes them.
 */
export function paxDetails(form: PassengerForm, pan: PanEntry, asDate: (day: string) => string = serverDate) {
  const { passenger, fields, Pax_type, Pax_Id } = form
  const text = (field: PassengerField) => (fields.includes(field) ? passenger[field] : undefined)
  const date = (field: PassengerField) => (fields.includes(field) ? asDate(passenger[field]) : undefined)
  // There are three outcomes: no PAN field gives undefined, a field that this traveller need not
  // fill gives '' and false, and otherwise the entry's number and state are sent.
  const panWanted = fields.includes('Pancard_Number')
  // Only adults carry Pan_Type, and it is '' when their form has no PAN field.
  const adult = Pax_type === 'ADT'
  return {
    Title: passenger.Title,
    First_Name: passenger.First_Name.trim(),
    Last_Name: passenger.Last_Name.trim(),
    Gender: genderOf(passenger.Title),
    DOB: date('DOB'),
    Age: text('Age'),
    Nationality: text('Nationality'),
    Passport_Issuing_Country: text('Passport_Issuing_Country'),
    Passport_Number: text('Passport_Number'),
    Passport_Expiry: date('Passport_Expiry'),
    Pancard_Number: panWanted ? (pan.isAsked(form) ? pan.numberOf(form) : '') : undefined,
    PANVerified: panWanted ? pan.isAsked(form) && pan.PANVerified(form) : undefined,
    DefenceServiceId: text('DefenceServiceId'),
    Student_Id: text('Student_Id'),
    IdProof_Number: text('IdProof_Number'),
    DefenceExpiryDate: date('DefenceExpiryDate'),
    DefenceIssueDate: date('DefenceIssueDate'),
    Pax_type,
    Pax_Id,
    Pan_Type: adult ? (panWanted ? pan.Pan_Type : '') : undefined,
    FrequentFlyerDetails: Pax_type === 'INF' ? undefined : passenger.FrequentFlyerDetails,
  }
}

export type PaxDetails = ReturnType<typeof paxDetails>
