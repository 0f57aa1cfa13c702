import { GSTValidation } from '@/components/field_rules'
import { gstNumber } from '@/shell/request_header'
import type { Shell } from '@/shell/shell'
import { updateUser, type UserRecord } from '@/shell/user_record'

/** Whether a record's GST details can be saved; tells why not. Without a number there is nothing to check. */
export function ValidateGSTNumber(
  shell: Shell,
  { GSTINNumber, GSTINHolderName }: Pick<UserRecord, 'GSTINNumber' | 'GSTINHolderName'>,
): boolean {
  const number = gstNumber(GSTINNumber)
  const isValid = !number || GSTValidation(number)
  if (isValid && (!number || GSTINHolderName)) return true
  void shell.dialogs.tell(isValid ? 'GST Holder Name Required' : 'Invalid GST Number')
  return false
}

/** Saves the edited record with the agency and then on the phone, and says how it went. */
export async function UpdateUserInfo(shell: Shell, edited: UserRecord): Promise<boolean> {
  if (shell.root.ShowPreLoader) return false
  const user = { ...edited, Header: shell.GetHeader() }
  const options = { header: 'none', bearer: true, blocking: true } as const
  const outcome = await shell.server.post<string>('Account/UpdateCustomer', user, options)
  if (outcome.kind !== 'success') {
    shell.tellAnswer(outcome)
    return false
  }
  shell.root.UserInfo = user
  const kept = updateUser(shell.platform.local, user)
  const unkept = 'Your phone has no room to keep the change: it is lost here when you leave this page.'
  void shell.tellOutcome(outcome, [outcome.said, outcome.data, kept ? '' : unkept].filter(Boolean).join('\n'))
  return true
}
