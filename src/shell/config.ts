import { deployment } from '@deployment'
import { languages } from '@/localisation/languages'
import type { Deployment, Retailer } from './deployment'

export interface Language {
  id: number
  Language: string
  LanguageCode: string
  Active: boolean
}

export interface CountryRow extends Retailer {
  CountryCode: string
  CountryName: string
  CountryImg: string
  CurrencyCode: string
  /** Language id of the country's own language. */
  id: number
  /** The country may be chosen. */
  Active: boolean
  currencysymbol: string
  /** Dialling code without "+". */
  CountryMobileCode: string
}

/** One search of a fare thread: a name and the airlines it is restricted to. */
type FareThread = Record<string, { Airline_Code: string[] }[]>

const threads = (): FareThread[] =>
  ['RetailFare', 'CouponFare1', 'CouponFare2', 'DefenceFare', 'CouponFare3', 'CouponFare4'].map((name) => ({
    [name]: [{ Airline_Code: [''] }],
  }))

const english: Language = { id: 1, Language: 'English', LanguageCode: 'EN', Active: true }

/** What a country offers. */
const languagesOf = (country: string) => [
  english,
  ...languages
    .filter((language) => language.country === country)
    .map(({ id, name, code, active = true }): Language => ({
      id,
      Language: name,
      LanguageCode: code,
      Active: active,
    })),
]

type CountryBasics = [
  code: string,
  name: string,
  image: string,
  currency: string,
  language: number,
  active: boolean,
  symbol: string,
  dialling: string,
]

const countries: CountryBasics[] = [
  ['IN', 'India', 'india_32px.png', 'INR', 1, true, '₹', '91'],
  ['ID', 'Indonesia', 'indonesia.png', 'IDR', 3, true, 'Rp', '62'],
  ['MY', 'Malaysia', 'malaysia.png', 'MYR', 6, true, 'RM', '60'],
  ['PH', 'Philippines', 'philippines.png', 'PHP', 2, true, '₱', '63'],
  ['SG', 'Singapore', 'Singapore.png', 'SGD', 1, true, '$', '65'],
  ['TH', 'Thailand', 'thailand.png', 'THB', 4, false, '฿', '66'],
  ['AE', 'United Arab Emirates', 'Arabic.png', 'AED', 7, true, 'د.إ', '971'],
  ['VN', 'Viet Nam', 'vietnam.png', 'VND', 5, false, '₫', '84'],
]

const noRetailer: Retailer = { RetailerID: '', SubRetailerID: '', OperatorID: '' }

/**
 * Every country, whose currency a payment may need. Only one with a retailer, on whose account requests go out, may be
 * chosen.
 */
const countryTable = ({ Retailers }: Deployment) =>
  countries.map(([code, name, image, currency, id, active, symbol, dialling]): CountryRow => {
    const retailer = Retailers[code] ?? noRetailer
    return {
      CountryCode: code,
      CountryName: name,
      CountryImg: image,
      CurrencyCode: currency,
      id,
      Active: active && Boolean(retailer.RetailerID),
      ...retailer,
      currencysymbol: symbol,
      CountryMobileCode: dialling,
    }
  })

/**
 * All settings in one record, the deployment's own among them. It is made anew at every start: the locale resolution
 * rewrites the server addresses and the default retailer in memory, and every page change begins again from these values.
 */
export function createConfig(settings: Deployment = deployment) {
  const Country = countryTable(settings)
  const sellsIn = Object.keys(settings.Retailers).map((code) =>
    Country.find((row) => row.Active && row.CountryCode === code),
  )
  const [home] = sellsIn
  if (!home || sellsIn.includes(undefined)) {
    const open = countries.filter(([, , , , , active]) => active).map(([code]) => code)
    throw new Error(
      `The settings need "Retailers" with their ids for one or more of these countries, and for no others: ${open.join(', ')}`,
    )
  }
  const { RetailerID, SubRetailerID, OperatorID } = home
  return {
    ...settings,
    EnableApiURL: 0,
    FlightCitySearchURL: 'FlightSearch/GetCity?CityName=',

    /** "3" web site, "4" phone app, "5" mobile browser. */
    ChannelId: '4',
    AppKey: '',
    DeviceId: '',
    IMEINumber: '',
    IPAddress: '',
    MobileMode: true,
    DebugMode: false,
    /** Who may sign up: 1 customers, 2 companies. These need a GST number, which only those in India have. */
    BusinessMode: settings.Retailers.IN ? '[1, 2]' : '[1]',

    StatusBarColor: '#0d47a1',
    /** Minutes. */
    PgTimeout: 7,
    MaximumTime: 15,
    SearchMaxTime: 30,

    AirThreadList: { B2C: { Domestic: threads(), International: threads() } },
    /** Hours. */
    Airline: { RedEyeStarts: '21', RedEyeEnds: '04', ShortLayOver: '1', LongLayOver: '3' },
    B2CDefence: true,
    B2BDefence: true,
    TaxSplitupShow: false,
    MaxDiscountCap: 50,

    /** Where a start begins that names no country. */
    HomeCountry: home.CountryCode,
    B2CRetailer: { RetailerID, SubRetailerID, OperatorID },
    /** Only bookings on the home storefront's own account are offered fare families. */
    PrimaryRetailerId: RetailerID,

    EnableTravelInsurance: true,
    EnableTraveVAS: true,
    EnableFareruleAPICall: false,
    /** Fare families. */
    EnableRepriceBundle: true,
    PANCardVerify: true,
    EnableLanaguage: true,
    EnablePGDiscount: true,

    LanguageDetails: Object.fromEntries(
      Country.map(({ CountryCode }) => [CountryCode, languagesOf(CountryCode)]),
    ),
    Country,
  }
}

export type Config = ReturnType<typeof createConfig>

/** Whether customers, or companies, may ask for an account. */
export const maySignUp = ({ BusinessMode }: Config, kind: 'customer' | 'agent') =>
  BusinessMode.includes(kind === 'customer' ? '1' : '2')
