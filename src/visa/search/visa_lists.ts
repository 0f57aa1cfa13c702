import { toList, toText } from '@/shell/outside_values'
import type { Shell } from '@/shell/shell'
import { addressName, findCountry, type VisaCountry } from '../visa_countries'
import { readTables, visaCall } from '../visa_record'

/** Why somebody travels; its ids are asked for with the visas on offer. */
export interface Purpose {
  CategoryID: string | number
  CategoryName: string
  TypeID: string | number
}

/** What a visa search can be made of. */
interface VisaLists {
  passportCountries: VisaCountry[]
  purposes: Purpose[]
  popular: VisaCountry[]
}

export const capitalize = (text: string) =>
  text.toLowerCase().replace(/\b\w/g, (letter) => letter.toUpperCase())

/** Nothing when the server gives none. Where it wants a login first, that is said. */
export async function GetSearchDetails(shell: Shell): Promise<VisaLists | null> {
  const answer = await shell.server.post(
    'Trading/GetVisaSearchDetails',
    {},
    { ...visaCall, header: 'bare', quiet: true },
  )
  shell.tellMissingLogin(answer)
  if (answer.kind !== 'success') return null
  const { Table1, Table2, Table3 } = readTables(answer.data)
  return {
    passportCountries: toList(Table1).map((row) => ({
      CountryCode: toText(row.CountryCode),
      Countryname: capitalize(toText(row.Countryname)),
    })),
    purposes: toList(Table2).map((row) => ({
      CategoryID: row.CategoryID as string | number,
      CategoryName: toText(row.CategoryName),
      TypeID: row.TypeID as string | number,
    })),
    popular: toList(Table3).map((row) => {
      const name = toText(row.CountryName)
      const code = toText(row.CountryCode)
      return findCountry(code, name) ?? { CountryCode: code, Countryname: capitalize(name) }
    }),
  }
}

/** The one purpose that can be chosen; links may name others. */
export const isTourist = ({ CategoryName }: Purpose) => addressName(CategoryName) === 'touristvisa'
