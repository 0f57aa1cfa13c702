/*
 * Holds the starting data for accounts, a wallet and places, plus newCustomer, which fills in a
 * customer's defaults. The agent's RetailerId and the retailer in demoWallet are the same string
 * and must change together. The printed logins are copied once at load, so they keep the initial
 * passwords even after an account changes.
 */
import type { UserRecord } from '@/shell/user_record'

/**
 * One mutable record per person: handlers change the password and merge profile edits into the
 * user directly.
 */
export interface Account {
  /**
   * Required here because the mobile number is the key under which an account is stored and found.
   */
  user: UserRecord & { CustomerMobile: string }
  /**
   * Kept in plain text; logins compare against its SHA-1 hash.
   */
  password: string
  /** The next login is refused until the password has been changed. */
  passwordExpired?: boolean
}

/** The one-time code that every account takes. */
export const DEMO_CODE = '1234'

const home = {
  Address: '12 Harbour Road',
  State: 'Tamil Nadu',
  StateCode: 'TN',
  City: 'Chennai',
  CityCode: 'MAA',
  Pincode: '600001',
  CountryCode: 'IN',
}

/**
 * One array shared by the demo users and by new customers whose details bring none, so editing it
 * in place would affect them all.
 */
const ProductDetails = [
  { ProductId: '1', ProductName: 'Flight', Status: '1' },
  { ProductId: '9', ProductName: 'Visa', Status: '1' },
  { ProductId: '3', ProductName: 'Hotel', Status: '0' },
]

/**
 * The details are spread last, so whatever they contain overrides a default, even an explicit
 * null. GSTDetails is a fresh array on each call.
 */
export const newCustomer = (details: Account['user']): Account['user'] => ({
  B2BFlag: '0',
  GSTINNumber: null,
  GSTDetails: [],
  ProductDetails,
  ...details,
})

/** Who can sign in from the start. */
export const demoAccounts: (Account & { who: string })[] = [
  {
    who: 'Traveller',
    password: 'Travel@1',
    user: newCustomer({
      CustomerMobile: '9840000001',
      Title: 'Ms',
      FirstName: 'Asha',
      LastName: 'Raman',
      EmailID: 'asha@example.com',
      ...home,
    }),
  },
  {
    who: 'Travel agent with a wallet and cost centres',
    password: 'Agent@1',
    user: {
      CustomerMobile: '9840000002',
      B2BFlag: 1,
      RetailerId: 'AGIN00042',
      SubRetailerId: 'AGIN0004201',
      OperatorId: '1',
      CheckerMaker: '0',
      Title: 'Mr',
      FirstName: 'Imran',
      LastName: 'Sheikh',
      EmailID: 'imran@example.com',
      ProductDetails,
      ...home,
    },
  },
  {
    who: 'Traveller who must change the password first',
    password: 'Before@1',
    passwordExpired: true,
    user: newCustomer({
      CustomerMobile: '9840000003',
      Title: 'Mr',
      FirstName: 'Joseph',
      LastName: 'Mathew',
      EmailID: 'joseph@example.com',
      ...home,
    }),
  },
]

/** What the demo agent has with the agency. */
export const demoWallet = { retailer: 'AGIN00042', amount: 248_350.75 }

/** For the list that the development server prints. */
export const demoLogins = demoAccounts.map(({ who, user, password }) => ({
  who,
  mobile: user.CustomerMobile,
  password,
}))

export const states = [
  { State: 'Karnataka', StateCode: 'KA' },
  { State: 'Kerala', StateCode: 'KL' },
  { State: 'Maharashtra', StateCode: 'MH' },
  { State: 'Tamil Nadu', StateCode: 'TN' },
]

/**
 * Keyed by the StateCode values listed in states; a state added there without an entry here would
 * make the city search fall back to every city.
 */
export const cities: Record<string, { Cityname: string; CityCode: string }[]> = {
  KA: [
    { Cityname: 'Bengaluru', CityCode: 'BLR' },
    { Cityname: 'Mysuru', CityCode: 'MYQ' },
  ],
  KL: [
    { Cityname: 'Kochi', CityCode: 'COK' },
    { Cityname: 'Kozhikode', CityCode: 'CCJ' },
  ],
  MH: [
    { Cityname: 'Mumbai', CityCode: 'BOM' },
    { Cityname: 'Pune', CityCode: 'PNQ' },
  ],
  TN: [
    { Cityname: 'Chennai', CityCode: 'MAA' },
    { Cityname: 'Coimbatore', CityCode: 'CJB' },
    { Cityname: 'Madurai', CityCode: 'IXM' },
  ],
}
