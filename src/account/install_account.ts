import type { Shell } from '@/shell/shell'
import { loginAgain, offerLogin } from './account_dialogs'
import { accountOf, closeAccountDialog } from './account_state'
import { dropSession, endSession, reopenLogin } from './logout'

/** Brings accounts into a starting client. */
export function installAccount(shell: Shell) {
  reopenLogin(shell)
  shell.events.on('signedInElsewhere', () => void endSession(shell, true))
  shell.events.on('loginWanted', () => askToLoginAgain(shell))
  shell.events.on(
    'sessionEnded',
    () => void offerLogin(shell, 'Please log in again: what you see here stays.'),
  )
  // Nobody has to log in here as well.
  shell.events.on(
    'userFollowed',
    () => accountOf(shell).dialog?.name === 'login' && closeAccountDialog(shell),
  )
}

/** The server refused the session: whoever was signed in proves it again, and goes on where they were. */
function askToLoginAgain(shell: Shell) {
  // A later answer to the same session: by now nobody is signed in, and the login knows who was.
  if (accountOf(shell).dialog?.name === 'login') return
  dropSession(shell)
  loginAgain(shell)
}
