/** Where the agency gets visas for. */
export interface VisaCountry {
  CountryCode: string
  Countryname: string
}

const country = (CountryCode: string, Countryname: string): VisaCountry => ({ CountryCode, Countryname })

export const visaCountries: readonly VisaCountry[] = [
  country('AZ', 'Azerbaijan'),
  country('KH', 'Cambodia'),
  country('HK', 'Hong Kong'),
  country('ID', 'Indonesia'),
  country('MY', 'Malaysia'),
  country('OM', 'Oman'),
  country('LK', 'Sri Lanka'),
  country('AE', 'United Arab Emirates'),
  country('UZ', 'Uzbekistan'),
  country('VN', 'Viet Nam'),
]

/** Where attractions are looked for. */
export const coordinates: Record<string, readonly [latitude: number, longitude: number]> = {
  AZ: [41.1975, 47.1571],
  KH: [12.5657, 104.991],
  AE: [25.0807, 55.1398],
  HK: [22.3193, 114.1694],
  ID: [6.103, 106.4935],
  KE: [1.2921, 36.8219],
  MY: [3.1319, 101.6841],
  OM: [23.625, 58.4793],
  LK: [7.9541, 80.7547],
  TH: [7.9843, 98.3307],
  UZ: [39.6508, 66.9654],
  VN: [10.7626, 106.6601],
}

/** A name as addresses have it: "Sri Lanka" is "srilanka". */
export const addressName = (name: string) => name.toLowerCase().replace(/\s/g, '')

/** The country of a code or, without one, of a name. */
export const findCountry = (code: string, name = '') =>
  visaCountries.find(({ CountryCode }) => CountryCode === code.toUpperCase()) ??
  visaCountries.find(({ Countryname }) => addressName(Countryname) === addressName(name))

/** "srilanka-touristvisa", which names the visas on offer in addresses and in messages to the agency. */
export const offerName = (Countryname: string, CategoryName: string) =>
  `${addressName(Countryname)}-${addressName(CategoryName)}`
