import { GSTValidation } from '@/components/field_rules'
import { gstNumber } from '@/shell/request_header'
import type { Shell } from '@/shell/shell'
import { writeUser, type UserRecord } from '@/shell/user_record'

/** What keeps a record's GST details from being saved; without a number there is nothing to check. */
export function gstFault(user: Pick<UserRecord, 'GSTINNumber' | 'GSTINHolderName'>): string | undefined {
  const number = gstNumber(user.GSTINNumber)
  if (!number) return undefined
  if (!GSTValidation(number)) return 'Invalid GST Number'
  return user.GSTINHolderName ? undefined : 'GST Holder Name Required'
}

/** Saves the edited record with the agency and then on the phone, and says how it went. */
export async function UpdateUserInfo(shell: Shell, edited: UserRecord): Promise<boolean> {
  if (shell.root.waiting) return false
  const user = { ...edited, Header: shell.GetHeader() }
  const options = { header: 'none', bearer: true, blocking: true } as const
  const outcome = await shell.server.post<string>('Account/UpdateCustomer', user, options)
  if (outcome.kind !== 'success') {
    shell.tellAnswer(outcome)
    return false
  }
  shell.root.UserInfo = user
  const kept = writeUser(shell.platform.local, user)
  const unkept = 'Your phone has no room to keep the change: it is lost here when you leave this page.'
  void shell.dialogs.tell([outcome.text, outcome.data, kept ? '' : unkept].filter(Boolean).join('\n'))
  return true
}
