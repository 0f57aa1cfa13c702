import type { Shell } from '@/shell/shell'
import { removeUser } from '@/shell/user_record'
import { offerLogin, openLogin } from './account_dialogs'
import { accountOf } from './account_state'
import { endSession, forgetUser, reopenLogin } from './logout'

/** Brings accounts into a starting client. */
export function installAccount(shell: Shell) {
  reopenLogin(shell)
  shell.events.on('signedInElsewhere', () => void endSession(shell, true))
  shell.events.on('loginWanted', () => askToLoginAgain(shell))
  shell.events.on(
    'sessionEnded',
    () => void offerLogin(shell, 'Please log in again: what you see here stays.'),
  )
}

/** The server refused the session: whoever was signed in proves it again, and an agent goes on where they were. */
function askToLoginAgain(shell: Shell) {
  // A later answer to the same session: by now nobody is signed in, and the login knows who was.
  if (accountOf(shell).dialog?.name === 'login') return
  // Without its agent the screen would go, with all that was filled in.
  if (shell.isAgent) {
    removeUser(shell.platform)
    return openLogin(shell, 'agent', null)
  }
  forgetUser(shell)
  openLogin(shell, 'customer')
}
