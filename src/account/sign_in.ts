import { sha1Hex } from '@/platform/cipher'
import { parseJson, readRecord, writeRecord } from '@/platform/storage'
import { Data_Code, Data_ECode } from '@/shell/ciphering'
import type { Shell } from '@/shell/shell'
import { bearerOf, writeLogin, type Token, type UserRecord } from '@/shell/user_record'
import type { UserKind } from './account_state'

/** What a login proves itself with. A one-time code takes the place of the password. */
export interface Credentials {
  kind: UserKind
  CustomerId: string
  Passwordtemp: string
  OTP: string | null
}

export interface Refusal {
  /** "23" wrong password, "26" the password has to be changed first. */
  error: string
  error_description: string
}

const storageFull = 'Your phone has no room to keep you signed in. Please free some space and try again.'
const USER_TRIES = 3
/** Milliseconds that each of them may take. */
const USER_WITHIN = 30_000

/** The form in which the server keeps passwords. */
export const passwordDigest = ({ Config }: Shell, password: string) =>
  Config.UpperCaseDigest ? sha1Hex(password).toUpperCase() : sha1Hex(password)

/** First half of a login: the proof of who the user is. */
export async function requestToken(
  shell: Shell,
  typed: Credentials,
  signal: AbortSignal,
): Promise<Token | Refusal> {
  const record = loginRecord(shell, typed)
  if (typed.OTP !== null) record.Password = ''
  rememberLogin(shell, record)
  const form = new URLSearchParams()
  for (const [name, value] of Object.entries(record.Header))
    if (value !== undefined) form.append(`Header[${name}]`, String(value ?? ''))
  form.append('grant_type', record.grant_type)
  form.append('EncStr', Data_ECode(shell, record))
  const request = {
    method: 'POST',
    // A form all the same: the server reads it under this type.
    headers: { 'Content-Type': 'application/json; charset=utf-8' },
    body: form.toString(),
  }
  const answer = await shell.server.send(`${shell.Config.Api}token`, request, { signal })
  const body = parseJson<Partial<Refusal & Token>>(answer.text)
  const { access_token, error, error_description } = body ?? {}
  if (access_token) return { ...body, access_token }
  return { error: error ?? '', error_description: error_description ?? 'Please Try Again' }
}

/**
 * Second half: fetches the user's record and signs the user in. Nothing, after a message, when there is none: a token
 * without its user is not kept, it would go out with a guest's requests.
 */
export async function GetUserInfo(
  shell: Shell,
  typed: Credentials,
  token: Token,
  signal: AbortSignal,
): Promise<UserRecord | null> {
  const record = loginRecord(shell, typed)
  const forcedAgent = shell.Config.AgentLoginUserName
  if (forcedAgent && record.UserName === forcedAgent) record.B2BFlag = 1
  const { Header, grant_type } = record
  const request = { Header, grant_type, EncryptedStr: Data_ECode(shell, record) }

  for (let tries = 1; ; tries++) {
    const outcome = await shell.server.post<string>('Account/Userinfo', request, {
      bearer: bearerOf(token),
      forAnybody: true,
      signal,
      within: USER_WITHIN,
    })
    const silent = outcome.kind !== 'success' && !outcome.text
    if (silent && tries < USER_TRIES && !signal.aborted) continue
    const user = outcome.kind === 'success' ? Data_Code<UserRecord>(shell, outcome.data) : null
    if (user && writeLogin(shell.platform, user, token)) return user
    shell.tellAnswer(outcome, user ? storageFull : outcome.text)
    return null
  }
}

/** The record that the server finds enciphered in both calls. */
function loginRecord(shell: Shell, { kind, CustomerId, Passwordtemp, OTP }: Credentials) {
  return {
    CustomerId,
    UserName: CustomerId,
    Passwordtemp,
    Password: passwordDigest(shell, Passwordtemp),
    OTP,
    B2BFlag: kind === 'agent' ? 1 : 0,
    grant_type: 'password',
    Header: shell.guestHeader(),
  }
}

const LOGIN_KEY = 'LoginDetails'

/** Keeps the last login for the next one, without its secrets. */
function rememberLogin({ platform }: Shell, login: ReturnType<typeof loginRecord>) {
  const { Passwordtemp: _typed, Password: _digest, OTP: _code, ...rest } = login
  writeRecord(platform.local, LOGIN_KEY, rest)
}

/** The mobile number of the last login of that kind. */
export function lastLogin({ platform }: Shell, kind: UserKind): string {
  const login = readRecord<{ CustomerId?: string; B2BFlag?: number }>(platform.local, LOGIN_KEY)
  return login?.B2BFlag === (kind === 'agent' ? 1 : 0) ? (login.CustomerId ?? '') : ''
}
