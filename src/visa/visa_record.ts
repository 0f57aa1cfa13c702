import { pack, unpack } from '@/platform/pack'
import { parseJson, type KeyStore } from '@/platform/storage'
import { toList, toNumber, toText } from '@/shell/outside_values'
import type { CallOptions } from '@/shell/server_client'
import type { VisaPeriods } from './travel_advice'
import { addressName, type VisaCountry } from './visa_countries'
import type { FareRow } from './visa_fares'
import type { VisaFieldDefinition } from './visa_fields'

/** A visa on offer, with what belongs to it. */
export interface VisaCategory extends VisaPeriods {
  SubCategoryID: string | number
  CategoryID: string | number
  VisaName: string
  SubcategoryName: string
  /** Whose passports it is for. */
  CompanyCountry: string
  DestinationCountry: string
  FareDetails: FareRow[]
  CountryDetail: VisaCountry[]
  DocumentDetails: VisaFieldDefinition[]
}

export interface Requirement {
  icon: string
  category: string
  details: string[]
}

interface Faq {
  Question: string
  Answer: string
}

/** What is on offer for a destination and a purpose, and what has been chosen of it. */
export interface VisaDetails {
  CategoryDetails: VisaCategory[]
  FAQDetails: Faq[]
  /** The purpose of the journey: "Tourist Visa". */
  CategoryName: string
  DocumentRequirements?: Requirement[]
  SelectedVisa?: VisaCategory
  /** The country of the passports, where it was asked for. */
  Passportcountry?: string
  /** Of the last payment. */
  ProcessID?: string
}

/** Most visa actions expect "gzip" declared over their plain body. */
export const visaCall: CallOptions = { gzip: true }

type Tables = Record<string, (Record<string, unknown> | null)[] | undefined>

/** The tables of an answer, which come as a JSON text. */
export const readTables = (data: unknown): Tables =>
  (typeof data === 'string' ? parseJson<Tables>(data) : (data as Tables | null)) ?? {}

/** Reads the answer of "Trading/GetVisaDetails". */
export function readVisaDetails(data: unknown, country: VisaCountry, CategoryName: string): VisaDetails {
  const { Table, Table1, Table3, Table4 } = readTables(data)
  const fares = toList(Table1)
  const definitions = toList(Table3)
  return {
    CategoryName,
    CategoryDetails: toList(Table).map((row) => {
      const isOwn = ({ SubCategoryID }: Record<string, unknown>) =>
        toText(SubCategoryID) === toText(row.SubCategoryID)
      return {
        SubCategoryID: row.SubCategoryID as string | number,
        CategoryID: row.CategoryID as string | number,
        VisaName: toText(row.VisaName),
        SubcategoryName: toText(row.SubcategoryName),
        DaysRequired: toNumber(row.DaysRequired),
        VisaDuration: toNumber(row.VisaDuration),
        StayDuration: toNumber(row.StayDuration),
        CompanyCountry: toText(row.CompanyCountry),
        DestinationCountry: toText(row.DestinationCountry) || country.CountryCode,
        CountryDetail: [country],
        FareDetails: fares.filter(isOwn).map(readFare),
        DocumentDetails: definitions.filter(isOwn) as unknown as VisaFieldDefinition[],
      }
    }),
    FAQDetails: toList(Table4).map((row) => ({
      Question: toText(row.Question),
      Answer: toText(row.Answer),
    })),
  }
}

const readFare = (row: Record<string, unknown>): FareRow => ({
  PaxType: toText(row.PaxType).toUpperCase(),
  Visafee: toNumber(row.Visafee),
  Centerfee: toNumber(row.Centerfee),
  Fastrackfee: toNumber(row.Fastrackfee),
  Transferfee: toNumber(row.Transferfee),
  OthersFee: toNumber(row.OthersFee),
  ServiceFee: toNumber(row.ServiceFee),
  CurrencyCode: toText(row.CurrencyCode) || 'INR',
})

/** Keys all that is kept of a visa search, and stands in the address of the application. */
export const visaTab = (run: KeyStore) => String(run.read('tabIds'))

const keyOf = (run: KeyStore) => `VI_${visaTab(run)}`

export async function readVisaRecord(run: KeyStore): Promise<Partial<VisaDetails> | null> {
  const packed = run.read(keyOf(run))
  return packed ? parseJson(await unpack(packed).catch(() => '')) : null
}

/** Keeps the record with the changes. False when there is no room. */
export async function keepVisaRecord(run: KeyStore, changes: Partial<VisaDetails>): Promise<boolean> {
  const record = { ...(await readVisaRecord(run)), ...changes }
  return run.write(keyOf(run), await pack(JSON.stringify(record)))
}

export const forgetVisaRecord = (run: KeyStore) => run.remove(keyOf(run))

/** Whether the record holds what a details address names. */
export const isOfferOf = (
  record: Partial<VisaDetails> | null,
  country: string,
  purpose: string,
): record is VisaDetails =>
  record?.CategoryDetails?.[0]?.CountryDetail[0]?.CountryCode === country &&
  addressName(record.CategoryName ?? '') === purpose

/** Set when the traveller goes back to the visas on offer, which need not be fetched again then. */
export const returnMarker = (run: KeyStore) => `VisaResearch_${visaTab(run)}`
