import type { PassengerField } from './passenger_fields'

export type PaxType = 'ADT' | 'CHD' | 'INF'

/** How many of each type travel. */
export interface Party {
  adults: number
  children: number
  infants: number
}

export interface FrequentFlyerNumber {
  AirLine_Code: string
  FrequentFlyerNumber: string
}

/** A traveller as typed: dates "DD/MM/YYYY", countries as two-letter codes, the empty text for what is not known. */
export interface Passenger {
  Title: string
  First_Name: string
  Last_Name: string
  DOB: string
  Age: string
  Nationality: string
  Passport_Issuing_Country: string
  Passport_Number: string
  Passport_Expiry: string
  Pancard_Number: string
  DefenceServiceId: string
  DefenceExpiryDate: string
  DefenceIssueDate: string
  Student_Id: string
  IdProof_Number: string
  FrequentFlyerDetails: FrequentFlyerNumber[]
  /** The saved traveller who filled the form, with the full name of then. */
  saved?: { Passengerid: number | string; name: string }
}

/** One traveller's place in the booking. Services and seats are kept by `Pax_Id`. */
export interface PassengerForm {
  /** 1 for the first adult; children follow the adults, infants the children. */
  readonly Pax_Id: number
  readonly Pax_type: PaxType
  /** Counted within the type. */
  readonly number: number
  /** "Adult 1", "Infant 2" */
  readonly name: string
  /** What is asked for, in the order of the form. */
  fields: readonly PassengerField[]
  passenger: Passenger
}

export const typeNames: Record<PaxType, string> = { ADT: 'Adult', CHD: 'Child', INF: 'Infant' }

export const titles: Record<PaxType, readonly string[]> = {
  ADT: ['Mr', 'Mrs', 'Ms'],
  CHD: ['Mstr', 'Miss'],
  INF: ['Mstr', 'Miss'],
}

type Gender = 'Male' | 'Female'
const genders: Record<string, Gender> = {
  Mr: 'Male',
  Mstr: 'Male',
  Mrs: 'Female',
  Ms: 'Female',
  Miss: 'Female',
}

/** Stored titles may be in capitals or end in a point. */
const plainTitle = (title: string) =>
  title.charAt(0).toUpperCase() + title.slice(1).toLowerCase().replace('.', '').trim()

/** Nothing for a title that says none, such as "Dr". */
export const genderOf = (title: string): Gender | undefined => genders[plainTitle(title)]

/** A title from elsewhere as the type has it: a boy saved as "Mr" is "Mstr". Empty when nothing tells the gender. */
export function titleFor(type: PaxType, title: string, otherwise?: string | null): string {
  const known = titles[type]
  if (known.includes(plainTitle(title))) return plainTitle(title)
  const gender = genderOf(title) ?? otherwise
  return gender === 'Male' ? known[0]! : gender === 'Female' ? known.at(-1)! : ''
}

/** "ASHA RAO", as airlines write names. */
export const fullName = ({ First_Name, Last_Name }: Pick<Passenger, 'First_Name' | 'Last_Name'>) =>
  `${First_Name.trim()} ${Last_Name.trim()}`.trim().toUpperCase()

export const newPassenger = (Pax_type: PaxType, country: string): Passenger => ({
  Title: Pax_type === 'ADT' ? '' : 'Mstr',
  First_Name: '',
  Last_Name: '',
  DOB: '',
  // The only age that infants can be booked with.
  Age: Pax_type === 'INF' ? '1' : '',
  Nationality: country,
  Passport_Issuing_Country: country,
  Passport_Number: '',
  Passport_Expiry: '',
  Pancard_Number: '',
  DefenceServiceId: '',
  DefenceExpiryDate: '',
  DefenceIssueDate: '',
  Student_Id: '',
  IdProof_Number: '',
  FrequentFlyerDetails: [],
})

/** Exactly one form for each traveller, empty but for the country. */
export function newForms({ adults, children, infants }: Party, country: string): PassengerForm[] {
  const types: [PaxType, number][] = [
    ['ADT', adults],
    ['CHD', children],
    ['INF', infants],
  ]
  return types
    .flatMap(([Pax_type, count]) =>
      Array.from({ length: count }, (_, index) => ({
        Pax_type,
        number: index + 1,
        name: `${typeNames[Pax_type]} ${index + 1}`,
        fields: ['Title', 'First_Name', 'Last_Name'] as const,
        passenger: newPassenger(Pax_type, country),
      })),
    )
    .map((form, index) => ({ Pax_Id: index + 1, ...form }))
}
