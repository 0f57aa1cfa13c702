import type { Platform } from '@/platform/platform'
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
/** Who uses the client, and may take up a session that has merely ended. Empty once they have logged out. */
const LAST_USER_KEY = 'LastUser'

export const readUser = (store: KeyStore) => readRecord<UserRecord>(store, USER_KEY)
export const writeUser = (store: KeyStore, user: UserRecord) => writeRecord(store, USER_KEY, user)

/** Keeps a changed record, unless its user has left meanwhile. False where the phone has no room. */
export const updateUser = (store: KeyStore, user: UserRecord) =>
  ownerOf(readUser(store)) !== ownerOf(user) || writeUser(store, user)

/** What the server gives for a login. */
export interface Token {
  access_token: string
}

/** In the place of whoever was signed in. False, with nobody signed in, where the phone has no room. */
export function writeLogin(platform: Pick<Platform, 'local' | 'run'>, user: UserRecord, token: Token) {
  const { local } = platform
  removeUser(platform)
  const isKept = writeRecord(local, TOKEN_KEY, token) && writeUser(local, user)
  if (!isKept) removeUser(platform)
  return isKept
}

/**
 * Where people keep what they have typed about themselves, passports among it. It goes when they log out, and stays when a
 * session merely ends. The id of an order may stand behind such a key.
 */
export const privateKeys = {
  visaApplications: 'VisaApplication',
  travellers: 'TypedTravellers',
  busBooking: 'BusObject',
  busSeats: 'SeatDetails',
  insurance: 'InsuranceCoverage',
  insuranceProposals: 'InsuranceProposal',
  hotelRoom: 'HotelDetailsObject',
  travelRequest: 'TravelRequest',
  reschedule: 'RescheduleFlightObject',
}

/** Who has typed it: nobody else sees it. Nothing without a login. */
interface Owned {
  owner?: string
}

/** Removes what a user or a guest has typed, not what others have left under their own login. */
export function removePrivate(store: KeyStore, user: UserRecord | null) {
  const isOthers = ({ owner }: Owned) => Boolean(owner) && owner !== user?.CustomerMobile
  const isPrivate = (key: string) => (Object.values(privateKeys) as string[]).includes(key.split('_')[0]!)
  for (const key of store.keys().filter(isPrivate)) {
    const kept = readRecord<Owned | Owned[]>(store, key) ?? []
    const others = [kept].flat().filter(isOthers)
    if (!others.length) store.remove(key)
    else if (Array.isArray(kept)) writeRecord(store, key, others)
  }
}

/** What a defence search says of the user, for this session only. */
export const DEFENCE_KEY = 'DefenceTrack'

/** Nobody is signed in any more. */
export function removeUser({ local, run }: Pick<Platform, 'local' | 'run'>) {
  local.remove(USER_KEY)
  local.remove(TOKEN_KEY)
  run.remove(DEFENCE_KEY)
}

export const bearerOf = (token: Token | null) => (token?.access_token ? `bearer ${token.access_token}` : '')

/** "bearer " and the stored access token, or the empty text without a login. */
export const GetBearerToken = (store: KeyStore) => bearerOf(readRecord<Token>(store, TOKEN_KEY))

/**
 * By which a user is known again, as orders note it; empty for a guest. Only agents have an account of their own: another
 * retailer in a customer's record is still the same customer.
 */
export function ownerOf(user: UserRecord | null): string {
  if (!user) return ''
  const { RetailerId, SubRetailerId, OperatorId, CustomerMobile } = user
  const account = isAgent(user) ? [RetailerId, SubRetailerId, OperatorId] : ['', '', '']
  return [...account, CustomerMobile].map((id) => id ?? '').join('|')
}
export const isOfAgent = (owner: string) => !owner.startsWith('|')

/** For every tab. Without an owner whoever is signed in logs out. */
export const noteUser = (store: KeyStore, owner = '') => store.write(LAST_USER_KEY, owner)
/** The user has logged out, or somebody else has logged in since. */
export const isLoggedOut = (store: KeyStore, owner: string) => store.read(LAST_USER_KEY) !== owner

/** Agents book on their own account: retailers, sub-retailers and operators. */
export const isAgent = (user: UserRecord | null | undefined) =>
  user?.B2BFlag === true || String(user?.B2BFlag) === '1'
