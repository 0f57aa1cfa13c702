import { isMail, mobileMessage } from '@/components/field_rules'

/** Why a booking can't take this mobile number. */
export function MobileNumberValidate(
  number: string | null | undefined,
  MobileCode: string,
): string | undefined {
  if (!number) return 'Please Enter Mobile Number'
  if (!mobileMessage(number, MobileCode)) return undefined
  const wrongStart = MobileCode === '91' && /^[0-5]\d{9}$/.test(number)
  return wrongStart
    ? 'Please Enter Mobile Number starting with 9/8/7/6'
    : 'Please Enter valid Customer Mobile Number'
}

/**
 * A number that was typed as it is dialled at home, less the 0 or the country's code before it. Indian ones lose that as
 * they are typed: they alone are all of one length.
 */
export const withoutPrefix = (number: string, MobileCode: string) =>
  MobileCode === '91' ? number : number.replace(new RegExp(`^0*(${MobileCode})?0*(?=\\d{8})`), '')

/** Why a booking can't take this e-mail address. */
export function EmailValidate(address: string | null | undefined): string | undefined {
  if (!address) return 'Please Enter Email id'
  return isMail(address) ? undefined : 'Please Enter Valid Email id'
}

/** The same for the address that tickets are sent to: what Gmail doesn't give out is mistyped. */
export function ticketMailFault(address: string): string | undefined {
  if (!address) return 'Please Enter Email'
  const gmail = /^[a-z\d](\.?[a-z\d]){3,}@gmail\.com$/
  const mistyped = address.includes('@gmail') && !gmail.test(address)
  return EmailValidate(address) ?? (mistyped ? 'Please Enter Valid Email' : undefined)
}
