import { CL } from '@/localisation/localisation'
import { ages, type Party, type PaxType } from './ages'
import type { PassengerField } from './passenger_fields'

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
  /** The saved traveller who filled the form, and what he filled in. */
  saved?: { Passengerid: number | string; passenger: Passenger }
}

/** One traveller's place in a booking, whatever is booked, and the form of whoever takes it. */
export interface TravellerForm {
  /** Counted from 1 through the whole booking. */
  readonly Pax_Id: number
  /** "Adult 1", "Room 2, Adult 1", "Seat U12" */
  readonly name: string
  /** The types of saved travellers who can be put here; the empty text stands for those of unknown type. */
  readonly types: readonly (PaxType | '')[]
  /** Only women can. */
  readonly forWomen?: boolean
  /** To choose from. */
  readonly titles: readonly string[]
  /** To choose from; an age is typed where there are none. */
  readonly ages?: readonly string[]
  /** How many characters a first or last name may have. */
  readonly longestName: number
  /** What is asked for, in the order of the form. */
  fields: readonly PassengerField[]
  /** The form as it starts. */
  readonly empty: Passenger
  passenger: Passenger
}

/** A place in a flight booking: adults, then children, then infants. Services and seats are kept by `Pax_Id`. */
export interface PassengerForm extends TravellerForm {
  readonly Pax_type: PaxType
  /** Counted within the type. */
  readonly number: number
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

/**
 * A title from elsewhere as one of those known here, men's before women's: a boy saved as "Mr" is "Mstr". Empty when
 * nothing tells the gender.
 */
export function titleFor(known: readonly string[], title: string, otherwise?: string | null): string {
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

/** "Room 2, Adult 1" in the chosen language; numbers and seats stay. */
export const captionOf = ({ name }: Pick<TravellerForm, 'name'>) =>
  name.replace(/[A-Z][a-z]+/g, (word) => CL(word))

/** A place with its empty form. */
export const newForm = <Place extends Omit<TravellerForm, 'passenger'>>(place: Place) => ({
  ...place,
  passenger: copyOf(place.empty),
})

/** Lists of the copy can be changed without a trace in the first one. */
export const copyOf = (passenger: Passenger): Passenger => ({
  ...passenger,
  FrequentFlyerDetails: passenger.FrequentFlyerDetails.map((number) => ({ ...number })),
})

/** Exactly one form for each traveller of a flight, empty but for the country. Somebody alone is called "Adult". */
export function newForms(
  { adults, children, infants }: Party,
  country: string,
  isAlone = false,
): PassengerForm[] {
  const types: [PaxType, number][] = [
    ['ADT', adults],
    ['CHD', children],
    ['INF', infants],
  ]
  return types
    .flatMap(([Pax_type, count]) =>
      Array.from({ length: count }, (_, index) => ({ Pax_type, number: index + 1 })),
    )
    .map(({ Pax_type, number }, index) =>
      newForm({
        Pax_Id: index + 1,
        Pax_type,
        number,
        name: isAlone ? typeNames[Pax_type] : `${typeNames[Pax_type]} ${number}`,
        types: [Pax_type],
        titles: titles[Pax_type],
        ages: ages[Pax_type],
        longestName: Pax_type === 'ADT' ? 32 : 25,
        fields: ['Title', 'First_Name', 'Last_Name'] as const,
        empty: newPassenger(Pax_type, country),
      }),
    )
}
