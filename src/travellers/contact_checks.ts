import { isMail, mobileMessage } from '@/components/field_rules'
import type { Shell } from '@/shell/shell'

/** True, after saying why, when a booking can't take this mobile number. */
export function MobileNumberValidate({ root, dialogs }: Shell, number: string | null | undefined): boolean {
  if (number && !mobileMessage(number, root.MobileCode)) return false
  const wrongStart = root.MobileCode === '91' && number?.length === 10 && /^[0-5]/.test(number)
  if (!number) dialogs.ShowError('Please Enter Mobile Number')
  else if (wrongStart) dialogs.ShowError('Please Enter Mobile Number starting with 9/8/7/6')
  else dialogs.ShowError('Please Enter valid Customer Mobile Number')
  return true
}

/** True, after saying why, when a booking can't take this e-mail address. */
export function EmailValidate({ dialogs }: Shell, address: string | null | undefined): boolean {
  if (address && isMail(address)) return false
  dialogs.ShowError(address ? 'Please Enter Valid Email id' : 'Please Enter Email id')
  return true
}
