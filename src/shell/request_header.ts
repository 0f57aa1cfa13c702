import type { KeyStore } from '@/platform/storage'
import type { Root } from './root'
import { isAgent } from './user_record'

interface RetailerIdentity {
  RetailerId?: string
  SubRetailerId?: string
  OperatorId?: string
  MobileNumber?: string
  CustomerMobileNumber?: string
  Customer_GST?: string
  CheckerMaker?: unknown
}

/** Sent with every request; the server reads the fields in this order. */
export interface RequestHeader extends RetailerIdentity {
  SessionId: string
  ProcessId: string
  RequestId: string
  Appversion: string
  ChannelId: string
  AppKey: string
  CompanyId: string
  DeviceId: string
  IMEINumber: string
  IPAddress: string
  Mobile_App: boolean
  MobileISDCode: string
  /** Only some payment requests name their product. */
  ProductID?: number
}

/** A new id for a screen flow, a request or a run. Safe in addresses and storage keys. */
export const newId = () => {
  const bytes = crypto.getRandomValues(new Uint8Array(16))
  bytes[6] = (bytes[6]! & 0x0f) | 0x40
  bytes[8] = (bytes[8]! & 0x3f) | 0x80
  return Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('')
}

const SESSION_KEY = 'sessionid'

/** Holds as long as the page where nothing can be stored. */
let unstored = ''

/** The per-run session id, made at its first use. */
export function sessionId(run: KeyStore): string {
  const known = run.read(SESSION_KEY) || unstored
  if (known) return known
  const made = newId()
  if (!run.write(SESSION_KEY, made)) unstored = made
  return made
}

/** On whose account requests are made: the partner's, the agent's own, or the country's default retailer. */
export function GetRetailer(root: Root, user = root.UserInfo): RetailerIdentity {
  const fallback = root.Config.B2CRetailer
  const mobile = user ? user.CustomerMobile : ''
  const account =
    user && isAgent(user)
      ? { RetailerId: user.RetailerId, SubRetailerId: user.SubRetailerId, OperatorId: user.OperatorId }
      : {
          RetailerId: fallback.RetailerID,
          SubRetailerId: fallback.SubRetailerID,
          OperatorId: fallback.OperatorID,
        }
  const acting = root.actingRetailer && {
    RetailerId: root.actingRetailer.RetailerID,
    SubRetailerId: root.actingRetailer.SubRetailerID,
  }
  return {
    ...account,
    ...acting,
    MobileNumber: mobile,
    CustomerMobileNumber: mobile,
    Customer_GST: gstNumber(user?.GSTINNumber) || (root.GSTInfo?.GSTINNumber ?? ''),
    CheckerMaker: user ? user.CheckerMaker : '',
  }
}

/** Stored records hold the words "null" and "undefined" where there is no number. */
export const gstNumber = (value: string | null | undefined) =>
  !value || value === 'null' || value === 'undefined' ? '' : value

/** Without a user it is that of a guest. */
export function GetHeader(root: Root, run: KeyStore, processId: string, user = root.UserInfo): RequestHeader {
  const { Config } = root
  const { CheckerMaker, ...identity } = GetRetailer(root, user)
  return {
    SessionId: sessionId(run),
    ProcessId: processId,
    RequestId: newId(),
    Appversion: Config.Appversion,
    ChannelId: Config.ChannelId,
    AppKey: Config.AppKey,
    CompanyId: Config.CompanyId,
    DeviceId: Config.DeviceId,
    IMEINumber: Config.IMEINumber,
    IPAddress: Config.IPAddress,
    ...identity,
    Mobile_App: Config.MobileMode,
    CheckerMaker,
    MobileISDCode: root.MobileCode,
  }
}
