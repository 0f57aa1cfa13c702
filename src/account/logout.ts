import { ClearOldStorage } from '@/payment/flow_storage'
import { forgetConfirmed } from '@/payment/orders'
import type { Shell } from '@/shell/shell'
import { noteUser, ownerOf, removePrivate, removeUser } from '@/shell/user_record'
import { openLogin } from './account_dialogs'

/** Which login the next start opens: "B2B-1" the agents', "B2B-0" the customers'. */
const REOPEN_KEY = 'ShowLoginModal'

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

/** The user's own wish: nothing private stays behind. */
export function LogoutCurrentUser(shell: Shell, reopen: boolean) {
  const { platform, root } = shell
  const { local, run } = platform
  for (const store of [local, run]) removePrivate(store, root.UserInfo)
  noteUser(local)
  forgetConfirmed(local, ownerOf(root.UserInfo))
  ClearOldStorage(platform)
  return endSession(shell, reopen)
}

/** Signs out whatever the server answers, also when the client is closed before, and starts afresh at home. */
export function endSession(shell: Shell, reopen: boolean) {
  const { platform } = shell
  const action = shell.isAgent ? 'Account/Logout' : 'Account/CustomerLogout'
  return shell.hold(async () => {
    const told = shell.server.post(action, {}, { header: 'bare', within: PATIENCE })
    removeUser(platform)
    if (reopen) platform.local.write(REOPEN_KEY, `B2B-${shell.isAgent ? 1 : 0}`)
    await told
    shell.readUser()
    shell.LoadPage('')
  })
}

/** Whoever was signed in is a guest from now on, without a word to the server. */
export function forgetUser(shell: Shell) {
  removeUser(shell.platform)
  shell.readUser()
}

/**
 * The agency refuses the session. Without its agent a screen would go, with all that was filled in: it stays, and nothing
 * is sent for them before they have logged in again.
 */
export function dropSession(shell: Shell) {
  // Only the login that was refused.
  if (shell.hasNewLogin) return
  if (shell.isAgent) removeUser(shell.platform)
  else forgetUser(shell)
}

/** Opens the login that the last logout asked for. */
export function reopenLogin(shell: Shell) {
  const { local } = shell.platform
  const asked = local.read(REOPEN_KEY)
  if (!asked) return
  local.write(REOPEN_KEY, '')
  openLogin(shell, asked.split('-')[1] === '1' ? 'agent' : 'customer')
}
