import type { Shell } from '@/shell/shell'
import { openLogin, openLoginHere } from './account_dialogs'
import { accountOf } from './account_state'
import { endSession, forgetUser, reopenLogin } from './logout'

/** Brings accounts into a starting client. */
export function installAccount(shell: Shell) {
  reopenLogin(shell)
  shell.events.on('signedInElsewhere', () => void endSession(shell, true))
  shell.events.on('loginWanted', () => askToLoginAgain(shell))
}

/** The server refused the session: whoever was signed in proves it again, and an agent returns to the screen. */
function askToLoginAgain(shell: Shell) {
  // A later answer to the same session: by now nobody is signed in, and the login knows who was.
  if (accountOf(shell).dialog?.name === 'login') return
  const agent = shell.isAgent
  forgetUser(shell)
  if (agent) openLoginHere(shell, 'agent')
  else openLogin(shell, 'customer')
}
