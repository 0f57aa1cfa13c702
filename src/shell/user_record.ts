import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'

/** The signed-in user as the server returns it. */
export interface UserRecord {
  B2BFlag?: number | string | boolean
  RetailerId?: string
  SubRetailerId?: string
  OperatorId?: string
  CheckerMaker?: string | number | boolean
  CustomerMobile?: string
  EmailID?: string
  Title?: string
  FirstName?: string
  LastName?: string
  DOB?: string | null
  GSTINNumber?: string | null
  GSTINHolderName?: string | null
  GSTINHolderAddress?: string | null
  GSTDetails?: GstDetails[]
  Address?: string
  State?: string
  StateCode?: string
  City?: string
  CityCode?: string
  Pincode?: string
  CountryCode?: string
  ProductDetails?: { ProductId: string; ProductName: string; Status: string }[]
  [field: string]: unknown
}

/** For the invoice of a company. */
export interface GstDetails {
  GSTINNumber: string
  GSTINHolderName: string
  GSTINHolderAddress: string
}

const USER_KEY = 'UserInfo_H'
const TOKEN_KEY = 'Sessioninfo'

export const readUser = (store: KeyStore) => readRecord<UserRecord>(store, USER_KEY)
export const writeUser = (store: KeyStore, user: UserRecord) => writeRecord(store, USER_KEY, user)
export const writeToken = (store: KeyStore, token: { access_token: string }) =>
  writeRecord(store, TOKEN_KEY, token)
/**
 * Where people keep what they have typed about themselves, passports among it. It goes when they log out, and stays when a
 * session merely ends.
 */
export const privateKeys = {
  visaApplications: 'VisaApplication',
  travellers: 'TypedTravellers',
  busBooking: 'BusObject',
  busSeats: 'SeatDetails',
  insurance: 'InsuranceCoverage',
  insuranceProposals: 'InsuranceProposal',
  hotelRoom: 'HotelDetailsObject',
}
export const removePrivate = (store: KeyStore) => Object.values(privateKeys).forEach(store.remove)

export const removeUser = (store: KeyStore) => (store.remove(USER_KEY), store.remove(TOKEN_KEY))

/** "bearer " and the stored access token, or the empty text without a login. */
export function GetBearerToken(store: KeyStore): string {
  const token = readRecord<{ access_token?: string }>(store, TOKEN_KEY)?.access_token
  return token ? `bearer ${token}` : ''
}

/** Agents book on their own account: retailers, sub-retailers and operators. */
export const isAgent = (user: UserRecord | null | undefined) =>
  user?.B2BFlag === true || String(user?.B2BFlag) === '1'
