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
const LOGGED_OUT_KEY = 'LoggedOut'

export const readUser = (store: KeyStore) => readRecord<UserRecord>(store, USER_KEY)
export function writeUser(store: KeyStore, user: UserRecord) {
  store.remove(LOGGED_OUT_KEY)
  return writeRecord(store, USER_KEY, user)
}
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
  reschedule: 'RescheduleFlightObject',
}

/** Who has typed it: nobody else sees it. Nothing without a login. */
interface Owned {
  owner?: string
}

/** Removes what a user or a guest has typed, not what others have left under their own login. */
export function removePrivate(store: KeyStore, user: UserRecord | null) {
  const isOthers = ({ owner }: Owned) => Boolean(owner) && owner !== user?.CustomerMobile
  for (const key of Object.values(privateKeys)) {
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

/** "bearer " and the stored access token, or the empty text without a login. */
export function GetBearerToken(store: KeyStore): string {
  const token = readRecord<{ access_token?: string }>(store, TOKEN_KEY)?.access_token
  return token ? `bearer ${token}` : ''
}

/** By which a user is known again, as orders note it; empty for a guest. */
export const ownerOf = (user: UserRecord | null) =>
  user
    ? [user.RetailerId, user.SubRetailerId, user.OperatorId, user.CustomerMobile]
        .map((id) => id ?? '')
        .join('|')
    : ''

/** The user has logged out, for every tab: what merely has ended is a session that can be taken up again. */
export const markLoggedOut = (store: KeyStore, user: UserRecord | null) =>
  store.write(LOGGED_OUT_KEY, ownerOf(user))
export const isLoggedOut = (store: KeyStore, owner: string) => store.read(LOGGED_OUT_KEY) === owner

/** Agents book on their own account: retailers, sub-retailers and operators. */
export const isAgent = (user: UserRecord | null | undefined) =>
  user?.B2BFlag === true || String(user?.B2BFlag) === '1'
