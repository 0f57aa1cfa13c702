import type { Shell } from '@/shell/shell'
import { accountOf, closeAccountDialog, openAccountDialog, type RetailerBalance } from './account_state'

/** Milliseconds for which an open wallet stays on show where others may look on: anywhere but on a phone. */
const READABLE = 5000

/** Fetches the agent's balance and shows the wallet. */
export async function OpenWallet(shell: Shell) {
  if (!(await RefreshBalance(shell))) return
  openAccountDialog(shell, { name: 'wallet' })
  if (shell.Config.ChannelId !== '4') setTimeout(() => closeWallet(shell), READABLE)
}

/** Fetches the agent's balance into the account state; false when the server had none. */
export async function RefreshBalance(shell: Shell): Promise<boolean> {
  const outcome = await shell.server.post<RetailerBalance>('RetailerAccount/Balance', {}, { blocking: true })
  if (outcome.kind === 'success') accountOf(shell).RetailerBalance = outcome.data
  else shell.tellAnswer(outcome)
  return outcome.kind === 'success'
}

function closeWallet(shell: Shell) {
  if (accountOf(shell).dialog?.name === 'wallet') closeAccountDialog(shell)
}
