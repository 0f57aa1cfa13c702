import dayjs from 'dayjs'
import { filterText } from '@/components/field_rules'
import type { CountryTable } from '@/refdata/countries'
import { SCREEN_DATE, serverDate } from '@/shell/dates'
import { uniqueBy } from '@/shell/lists'
import { toList, toText } from '@/shell/outside_values'
import { genderOf, newPassenger, titleFor, titles, typeNames, type Passenger } from './passenger'
import type { PaxType } from './ages'

/** A traveller whom the signed-in user has saved with the agency, for every product. */
export interface SavedTraveller {
  Passengerid: number | string
  /** Empty for a type that is not known. */
  Pax_type: PaxType | ''
  Customermobile: string
  passenger: Passenger
  /** As the agency has him: what nobody changed goes back so. */
  row: Partial<TravellerRow>
}

/** "Trading/GetPassengerDetails": the travellers, and their frequent-flyer numbers. */
export interface SavedTravellersAnswer {
  Table?: TravellerRow[] | null
  Table1?: { Passengerid: number | string; AirlineCode: string; FFNumber: string }[] | null
}

type TravellerRow = { Passengerid: number | string; Age?: number | string | null } & Partial<
  Record<
    | 'Title'
    | 'Firstname'
    | 'Lastname'
    | 'Gender'
    | 'Dob'
    | 'Nationality'
    | 'Passportno'
    | 'Passportexpiry'
    | 'Passportissuedby'
    | 'PassengerType'
    | 'Customermobile',
    string | null
  >
>

const types: Record<string, PaxType> = { Adult: 'ADT', Child: 'CHD', Infant: 'INF' }

/** Countries come by code or by name, dates with or without a time. */
export function readSavedTravellers(
  { Table, Table1 }: SavedTravellersAnswer,
  countries: CountryTable,
): SavedTraveller[] {
  return uniqueBy(toList(Table), 'Passengerid').map((row) => {
    const passenger: Passenger = {
      ...newPassenger('ADT', ''),
      Title: titleFor(titles.ADT, row.Title ?? '', row.Gender),
      First_Name: nameText(row.Firstname),
      Last_Name: nameText(row.Lastname),
      DOB: dayText(row.Dob),
      Age: String(row.Age ?? ''),
      Nationality: countries.codeOf(row.Nationality),
      Passport_Issuing_Country: countries.codeOf(row.Passportissuedby),
      Passport_Number: toText(row.Passportno),
      Passport_Expiry: dayText(row.Passportexpiry),
      FrequentFlyerDetails: toList(Table1)
        .filter(({ Passengerid }) => String(Passengerid) === String(row.Passengerid))
        .map(({ AirlineCode, FFNumber }) => ({ AirLine_Code: AirlineCode, FrequentFlyerNumber: FFNumber })),
    }
    return {
      Passengerid: row.Passengerid,
      Pax_type: types[row.PassengerType ?? ''] ?? '',
      Customermobile: row.Customermobile ?? '',
      passenger,
      row,
    }
  })
}

/** A name as forms take it. */
export const nameText = (name: string | null | undefined) => filterText(name ?? '', 'char').trim()

/** "DD/MM/YYYY", from any of the forms in which dates are saved; empty for everything else. */
export function dayText(date: string | null | undefined): string {
  const day = dayjs(date?.split('T')[0], [SCREEN_DATE, 'YYYY-MM-DD'], true)
  return day.isValid() ? day.format(SCREEN_DATE) : ''
}

/** What "Trading/AddPassengerDetails" is told of a traveller. */
function travellerDetails(
  { passenger, row }: Pick<SavedTraveller, 'passenger' | 'row'>,
  countries: CountryTable,
) {
  /** The country as the agency writes it, unless another one was chosen. */
  const unchanged = (code: string, came: string | null | undefined) =>
    came && countries.codeOf(came) === code ? came : undefined
  const { Nationality, Passport_Issuing_Country } = passenger
  return {
    PaxTitle: passenger.Title,
    PaxFirstName: passenger.First_Name.trim(),
    PaxLastName: passenger.Last_Name.trim(),
    PaxGender: genderOf(passenger.Title),
    PaxDOB: serverDate(passenger.DOB),
    PaxNationality: unchanged(Nationality, row.Nationality) ?? countries.name(Nationality).toUpperCase(),
    PaxPassport_Number: passenger.Passport_Number,
    PaxPassport_Expiry: serverDate(passenger.Passport_Expiry),
    Paxpassport_Issu: unchanged(Passport_Issuing_Country, row.Passportissuedby) ?? Passport_Issuing_Country,
  }
}

/** Somebody new has the id 0 and no row yet. */
export type EditedTraveller = Omit<SavedTraveller, 'Customermobile'>

/** Whose saved travellers they are, by the agency's number of the product. Each product has its own. */
export type SavedFor = 1 | 2 | 3
export const FLIGHT: SavedFor = 1
export const BUS: SavedFor = 2

export function saveRequest(traveller: EditedTraveller, countries: CountryTable, Productid: SavedFor) {
  // Only for buses the type is told; otherwise the agency finds it by the age.
  const PassType = Productid === BUS ? typeNames[traveller.Pax_type || 'ADT'] : ''
  return {
    PassengerDetails: [{ ...travellerDetails(traveller, countries), PassType }],
    Pax_Flag: traveller.Passengerid ? 2 : 1,
    PassengerId: traveller.Passengerid,
    ...(Productid === FLIGHT && {
      FRequentFlyerDetail: traveller.passenger.FrequentFlyerDetails.map((number) => ({
        AirlineCode: number.AirLine_Code,
        FFNumber: number.FrequentFlyerNumber,
      })),
    }),
  }
}

/** Buses know neither passports nor types here. */
export const deleteRequest = ({ Passengerid, row }: SavedTraveller, Productid: SavedFor) => ({
  PaxTitle: row.Title,
  PaxFirstName: row.Firstname,
  PaxLastName: row.Lastname,
  PaxGender: row.Gender,
  PaxDOB: serverDate(dayText(row.Dob)),
  PaxNationality: row.Nationality,
  ...(Productid === BUS
    ? { PaxPassport_Number: '', PaxPassport_Expiry: '', Paxpassport_Issu: '' }
    : {
        PaxPassport_Number: row.Passportno,
        PaxPassport_Expiry: serverDate(dayText(row.Passportexpiry)) || undefined,
        Paxpassport_Issu: row.Passportissuedby,
      }),
  Pax_Flag: 3,
  PassengerId: Passengerid,
  ...(Productid !== BUS && { PassType: '' }),
})
