import type { PaxType } from './ages'

/** The flag by which an airline asks for each field, in the order of the form. */
const flags = {
  Title: 'Title',
  First_Name: 'First_Name',
  Last_Name: 'Last_Name',
  Pancard_Number: 'PanCard_No',
  DOB: 'DOB',
  Age: 'Age',
  Nationality: 'Nationality',
  Passport_Issuing_Country: 'Passport_Issuing_Country',
  Passport_Number: 'Passport_Number',
  Passport_Expiry: 'Passport_Expiry',
  DefenceServiceId: 'DefenceServiceId',
  DefenceExpiryDate: 'DefenceExpiryDate',
  DefenceIssueDate: 'DefenceIssueDate',
  Student_Id: 'Student_Id',
  IdProof_Number: 'IdProof_Number',
} as const

export type PassengerField = keyof typeof flags
const dateFields = ['DOB', 'Passport_Expiry', 'DefenceExpiryDate', 'DefenceIssueDate'] as const
export type DateFieldName = (typeof dateFields)[number]
export const isDateField = (field: PassengerField): field is DateFieldName =>
  dateFields.includes(field as DateFieldName)

type Flag = (typeof flags)[PassengerField]

/** What an airline must know of its passengers of one type: an entry of a trip's `Required_PAX_Details`. */
export interface RequiredFields extends Partial<Record<Flag | 'Gender', boolean>> {
  /** 0 adult, 1 child, 2 infant */
  Pax_type: number
  /** Types of the services that every such passenger has to choose. */
  Mandatory_SSRs?: number[] | null
}

const ALWAYS: readonly PassengerField[] = ['Title', 'First_Name', 'Last_Name']
export const paxTypeNumbers: Record<PaxType, number> = { ADT: 0, CHD: 1, INF: 2 }

/** A field is asked for when any of the trips asks it of this type; without rows it is the name alone. */
export function MergePassengerDetails(
  type: PaxType,
  trips: readonly (readonly RequiredFields[] | null | undefined)[],
): PassengerField[] {
  const rows = trips
    .flatMap((trip) => trip ?? [])
    .filter((row) => Number(row.Pax_type) === paxTypeNumbers[type])
  return (Object.keys(flags) as PassengerField[]).filter(
    (field) => ALWAYS.includes(field) || rows.some((row) => row[flags[field]]),
  )
}
