import type { Shell } from '@/shell/shell'
import { isAgent, removeUser } from '@/shell/user_record'
import { askForLogin } from './login_reopening'

/** Milliseconds; a server that stays silent doesn't keep anybody signed in. */
const PATIENCE = 8000

/** Asks, then signs the user out. */
export const Logout = (shell: Shell) => askAndLogout(shell, false)

/** The same, with the login open again after the restart. */
export const Logout1 = (shell: Shell) => askAndLogout(shell, true)

async function askAndLogout(shell: Shell, reopen: boolean) {
  shell.root.menuOpen = false
  if (await shell.dialogs.ask({ text: 'Are you sure you want to logout?' }))
    await LogoutCurrentUser(shell, reopen)
}

/** Signs out whatever the server answers, and starts afresh at home. */
export async function LogoutCurrentUser(shell: Shell, reopen: boolean) {
  shell.root.ShowPreLoader = true
  const action = isAgent(shell.root.UserInfo) ? 'Account/Logout' : 'Account/CustomerLogout'
  const told = shell.server.post(action, {}, { header: 'bare' })
  await Promise.race([told, new Promise((resolve) => setTimeout(resolve, PATIENCE))])
  removeUser(shell.platform.local)
  if (reopen) askForLogin(shell)
  shell.readUser()
  shell.LoadPage('')
}
