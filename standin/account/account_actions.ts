/*
 * Answers account, wallet and place requests out of an in-memory world, as a table from request
 * path to handler. Handlers share the accounts map, keyed by mobile number, so a password change,
 * registration or deactivation shows in the next request. A login turns an encrypted body into a
 * token, and later calls are matched to their account through accountOf. Certain fixed numbers,
 * codes and names trigger failures on demand.
 */
import { deployment } from '@deployment'
import { decrypt, encrypt, sha1Hex } from '@/platform/cipher'
import { newId } from '@/shell/request_header'
import { cities, DEMO_CODE, newCustomer, states, type Account } from './accounts'
import type { Action, Actions, Call } from '../agency'
import { accountOf } from './callers'
import { json, noAnswer, refused, signedInElsewhere, success, unauthorised } from '../answers'
import type { World } from '../world'

/** Numbers whose login goes wrong on the way. */
const BROKEN_LOGIN = '9840000007'
/**
 * This number gets a token before any account is looked up, so neither code nor password is
 * compared.
 */
const WITHOUT_RECORD = '9840000008'
/**
 * Waits 60,000 instead of 500, then passes through the same checks as other numbers.
 */
const SLOW_LOGIN = '9840000009'

const EXPIRED_CODE = '0000'
const UNKNOWN_PINCODE = '999999'

/** Logins, accounts and what agents see of their wallet. */
export default function accountActions(world: World): Actions {
  const { accounts } = world
  // The map's keys are strings, so a mobile number sent as a JSON number is still found.
  const find = (mobile: unknown) => accounts.get(String(mobile))
  /** For the account that the token names. */
  const forUser =
    (answer: (account: Account, call: Call) => ReturnType<Action>): Action =>
    (call) => {
      // The lookup runs on every call, so a wrapped handler can rely on an account being there.
      const account = accountOf(world, call)
      return account ? answer(account, call) : unauthorised()
    }
  const said = (ErrorMessage: string) => success({ ErrorMessage })
  const refuse = (ErrorMessage: string) => refused('', '0', { ErrorMessage })
  // An empty string means the code is accepted, so callers treat a truthy result as the refusal
  // text. No code is stored per account; a missing one counts as invalid.
  const codeFault = (code: unknown) =>
    code === DEMO_CODE
      ? ''
      : code === EXPIRED_CODE
        ? 'The OTP has expired. Please request another.'
        : 'Invalid OTP'

  return {
    token: async ({ body }) => {
      const login = decipher(body.EncStr)
      await world.pause(login.UserName === SLOW_LOGIN ? 60_000 : 500)
      if (login.UserName === BROKEN_LOGIN) return noAnswer()
      const account = find(login.UserName)
      const deny = (error: string, error_description: string) => json({ error, error_description }, 400)
      if (login.UserName === WITHOUT_RECORD) return json({ access_token: 'token-none' })
      if (!account) return deny('21', 'This mobile number is not registered')
      // Null in OTP marks a password login. A body that leaves OTP out altogether is treated as a
      // code login and refused as invalid.
      if (login.OTP !== null && codeFault(login.OTP)) return deny('24', codeFault(login.OTP))
      // The account holds the plain password and the login sends its SHA-1 hash, so the stored one
      // is hashed for the comparison.
      if (login.OTP === null && login.Password !== sha1Hex(account.password))
        return deny('23', 'The mobile number or password is incorrect')
      // Checked after the password, so a wrong password yields 23 and never 26. A login by code
      // skips this check.
      if (login.OTP === null && account.passwordExpired)
        return deny('26', 'Your password has expired. Would you like to change it now?')
      const access_token = `token-${login.UserName}-${newId()}`
      return json({ access_token, token_type: 'bearer', expires_in: 86_399 })
    },
    'Account/Userinfo': async (call) => {
      await world.pause(300)
      const account = accountOf(world, call)
      // The record is encrypted with the same key that decipher uses. An unmatched token gets
      // noAnswer here, not the unauthorised reply of forUser.
      return account ? success(encrypt(JSON.stringify(account.user), deployment.CipherKey)) : noAnswer()
    },
    'Account/GenerateOTP': async ({ body }) => {
      await world.pause(400)
      if (!find(body.MobileNumber)) return refuse('This mobile number is not registered')
      return said(`An OTP has been sent to ${body.MobileNumber}`)
    },
    'Account/ForgotPassword': async ({ body }) => {
      await world.pause(400)
      if (!find(body.MobileNumber)) return refuse('This mobile number is not registered')
      return said(`An OTP has been sent to ${body.MobileNumber}`)
    },
    'Account/ChangePassword': async ({ body }) => {
      await world.pause(400)
      const account = find(body.MobileNumber)
      if (!account) return refuse('This mobile number is not registered')
      // Flag 2 proves the change with a one-time code, flag 1 with the hash of the old password.
      if (body.ChangePasswordFlag === '2' && codeFault(body.OTP)) return refuse(codeFault(body.OTP))
      if (body.ChangePasswordFlag === '1' && body.OldPassword !== sha1Hex(account.password))
        return refuse('The old password is incorrect')
      // Stored as sent, because the comparisons hash it themselves. The object in the map is
      // changed in place, so the next login needs the new password and is no longer stopped as
      // expired.
      Object.assign(account, { password: body.PlainPassCode, passwordExpired: false })
      return said('Your password has been changed')
    },
    'Account/CreateCustomer': async ({ body: { Header: _header, ...details } }) => {
      await world.pause(600)
      // Without this check, the set below would replace the existing account and its password.
      if (find(details.CustomerMobile)) return refused('', '0', 'This mobile number is already registered')
      const user = newCustomer(details as Account['user'])
      accounts.set(user.CustomerMobile, { user, password: 'Welcome@1' })
      return success(`Welcome, ${user.FirstName}! You can log in now, with an OTP or the password Welcome@1.`)
    },
    'Account/CreateCorporate': async ({ body }) => {
      await world.pause(600)
      if (find(body.Mobile)) return refused('', '0', 'This mobile number is already registered')
      // Nothing is stored, so the same company can apply again.
      return success({
        Table1: [{ Column1: `Thank you. We will call ${body.CompanyName} within a working day.` }],
      })
    },
    'Account/GetPincode': async ({ body }) => {
      await world.pause(300)
      return body.Pincode === UNKNOWN_PINCODE ? refused('', '0', 'Unknown') : success('Known')
    },
    'Account/UpdateCustomer': forUser(async (account, { body: { Header: _header, ...details } }) => {
      await world.pause(400)
      // This first name plays a session taken over by another login; it returns before anything is
      // saved.
      if (details.FirstName === 'Elsewhere') return signedInElsewhere()
      if (details.Pincode === UNKNOWN_PINCODE) return refused('This pincode is not known')
      // Merges field by field: what the request leaves out keeps its value.
      Object.assign(account.user, details)
      return success('Your details have been saved.', 'Profile updated')
    }),
    'Account/DUserinfo': forUser(async (account, { body }) => {
      await world.pause(400)
      const login = decipher(body.EncryptedStr)
      // Deactivation takes two calls: Type 0 announces a code, and a later call with another Type
      // must carry it before the account is deleted.
      if (login.Type === 0) return success(null, 'An OTP has been sent')
      if (codeFault(login.OTP)) return refused(codeFault(login.OTP), '0', 'Not deactivated')
      accounts.delete(account.user.CustomerMobile)
      return success('Deactivated', 'Your account has been deactivated')
    }),
    'Account/Logout': () => success(null),
    'Account/CustomerLogout': () => success(null),

    'Trading/GetStateData': () => success(states),
    'Trading/GetCity': ({ url }) => {
      const typed = url.searchParams.get('CityName')!.toLowerCase()
      // A missing or unknown state code searches the cities of all states. Typing "ko" without a
      // state finds Kochi and Kozhikode; with TN it finds none.
      const known = cities[url.searchParams.get('StateCode')!] ?? Object.values(cities).flat()
      return success(known.filter((city) => city.Cityname.toLowerCase().includes(typed)))
    },
    'RetailerAccount/Balance': async ({ header }) => {
      await world.pause(300)
      // Only the effective balance comes from the world; the other amounts are fixed.
      return success({
        EffectiveBalance: world.balance(header.RetailerId ?? ''),
        CreditBalance: 12_500,
        ODAmount: 50_000,
        LienBalance: 0,
      })
    },
    'Trading/FeedBack': async ({ body }) => {
      await world.pause(400)
      if (body.pnr === 'UNKNOWN')
        return refused('', '2', [{ Column1: 'We find no booking of that reference.' }])
      return success([{ Column1: 'Thank you for your feedback.' }])
    },
  }
}

const decipher = (text: string) => JSON.parse(decrypt(text, deployment.CipherKey)) as Record<string, any>
