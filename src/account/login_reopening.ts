import type { Shell } from '@/shell/shell'
import { openLogin } from './account_dialogs'

const KEY = 'ShowLoginModal'

/** Has the next start open the login that was used last. */
export const askForLogin = ({ platform, root }: Shell) =>
  platform.local.write(KEY, root.B2BFlag === '1' ? 'B2B-1' : 'B2B-0')

/** Opens the login that the last logout asked for. */
export function reopenLogin(shell: Shell) {
  const { local } = shell.platform
  const asked = local.read(KEY)
  if (!asked) return
  local.write(KEY, '')
  openLogin(shell, asked.split('-')[1] === '1' ? 'agent' : 'customer')
}
