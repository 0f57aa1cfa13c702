import { deployment } from '@deployment'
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

const language = (id: number, name: string, LanguageCode: string, Active = true): Language => ({
  id,
  Language: name,
  LanguageCode,
  Active,
})

const english = language(1, 'English', 'EN')

const languages: Record<string, Language[]> = {
  IN: [
    english,
    language(8, 'Hindi', 'HI'),
    language(9, 'Tamil', 'TA'),
    language(10, 'Kannada', 'KA'),
    language(11, 'Telugu', 'TE'),
    language(12, 'Punjabi', 'PU'),
  ],
  PH: [english, language(2, 'Filipino / Tagalog', 'tl')],
  ID: [english, language(3, 'Bahasa Indonesia', 'ID')],
  TH: [english, language(4, 'Thai', 'th', false)],
  VN: [english, language(5, 'Vietnamese', 'VI', false)],
  MY: [english, language(6, 'Malaysia', 'ms')],
  AE: [english, language(7, 'Arabic', 'ar')],
  SG: [english, language(6, 'Malay', 'my', false)],
}

type CountryBasics = [
  code: string,
  name: string,
  image: string,
  currency: string,
  language: Language,
  active: boolean,
  symbol: string,
  dialling: string,
]

const countries: CountryBasics[] = [
  ['IN', 'India', 'india_32px.png', 'INR', english, true, '₹', '91'],
  ['ID', 'Indonesia', 'indonesia.png', 'IDR', languages.ID![1]!, true, 'Rp', '62'],
  ['MY', 'Malaysia', 'malaysia.png', 'MYR', languages.MY![1]!, true, 'RM', '60'],
  ['PH', 'Philippines', 'philippines.png', 'PHP', languages.PH![1]!, true, '₱', '63'],
  ['SG', 'Singapore', 'Singapore.png', 'SGD', english, true, '$', '65'],
  ['TH', 'Thailand', 'thailand.png', 'THB', languages.TH![1]!, false, '฿', '66'],
  ['AE', 'United Arab Emirates', 'Arabic.png', 'AED', languages.AE![1]!, true, 'د.إ', '971'],
  ['VN', 'Viet Nam', 'vietnam.png', 'VND', languages.VN![1]!, false, '₫', '84'],
]

const noRetailer: Retailer = { RetailerID: '', SubRetailerID: '', OperatorID: '' }

/**
 * All settings in one record, the deployment's own among them. It is made anew at every start: the locale resolution
 * rewrites the server addresses and the default retailer in memory, and every page change begins again from these values.
 */
export function createConfig(settings: Deployment = deployment) {
  return {
    ...settings,
    EnableApiURL: 0,
    FlightCitySearchURL: 'FlightSearch/GetCity?CityName=',

    Appversion: '4.0',
    /** "3" web site, "4" phone app, "5" mobile browser. */
    ChannelId: '4',
    AppKey: '',
    DeviceId: '',
    IMEINumber: '',
    IPAddress: '',
    MobileMode: true,
    DebugMode: false,
    /** Who may sign up: 1 customers, 2 agents. */
    BusinessMode: '[1, 2]',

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

    B2CRetailer: { ...(settings.Retailers.IN ?? noRetailer) },
    /** Only bookings on the home storefront's own account are offered fare families. */
    PrimaryRetailerId: settings.Retailers.IN?.RetailerID ?? '',

    EnableTravelInsurance: true,
    EnableTraveVAS: true,
    EnableFareruleAPICall: false,
    /** Fare families. */
    EnableRepriceBundle: true,
    PANCardVerify: true,
    EnableLanaguage: true,
    EnablePGDiscount: true,

    LanguageDetails: languages,
    Country: countries.map(([code, name, image, currency, own, Active, symbol, dialling]): CountryRow => ({
      CountryCode: code,
      CountryName: name,
      CountryImg: image,
      CurrencyCode: currency,
      id: own.id,
      Active,
      ...(settings.Retailers[code] ?? noRetailer),
      currencysymbol: symbol,
      CountryMobileCode: dialling,
    })),
  }
}

export type Config = ReturnType<typeof createConfig>
