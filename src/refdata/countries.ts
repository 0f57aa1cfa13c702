import { loadOnce } from './load_once'

export interface Country {
  /** Two letters; "USAF" for the armed forces of the United States. */
  CountryCode: string
  CountryName: string
}

export class CountryTable {
  readonly all: readonly Country[]

  /** One line a row: code and name, parted by a tab. */
  constructor(table: string) {
    this.all = table
      .trimEnd()
      .split('\n')
      .map((line) => {
        const [CountryCode, CountryName] = line.split('\t') as [string, string]
        return { CountryCode, CountryName }
      })
  }

  /** The code of a country that a record gives by code or by name; empty for an unknown one. */
  codeOf(text: string | null | undefined): string {
    const sought = text?.trim().toLowerCase()
    const found = this.all.find(
      ({ CountryCode, CountryName }) =>
        CountryCode.toLowerCase() === sought || CountryName.toLowerCase() === sought,
    )
    return found?.CountryCode ?? ''
  }

  /** Empty for an unknown code. */
  name(code: string): string {
    return this.all.find(({ CountryCode }) => CountryCode === code)?.CountryName ?? ''
  }
}

export const loadCountries = loadOnce(
  async () => new CountryTable((await import('./tables/countries.txt?raw')).default),
)
