import type { CallOptions } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { accountOf, closeAccountDialog, openAccountDialog, type RetailerBalance } from './account_state'

/** Agents' wallets are kept in rupees, whatever country is selected. */
export const WALLET_CURRENCY = 'INR'

/** Milliseconds for which an open wallet stays on show where others may look on: anywhere but on a phone. */
const READABLE = 5000

/** Fetches the agent's balance and shows the wallet. */
export async function OpenWallet(shell: Shell) {
  if (!(await RefreshBalance(shell))) return
  openAccountDialog(shell, { name: 'wallet' })
  if (shell.Config.ChannelId !== '4') setTimeout(() => closeWallet(shell), READABLE)
}

/** Fetches the agent's balance while the agent waits for it; false after saying why there is none. */
async function RefreshBalance(shell: Shell): Promise<boolean> {
  const outcome = await fetchBalance(shell, { blocking: true })
  if (outcome.kind !== 'success') shell.tellAnswer(outcome)
  return outcome.kind === 'success'
}

/** Fetches the agent's balance into the account state. */
export async function fetchBalance(shell: Shell, options: CallOptions = {}) {
  const outcome = await shell.server.post<RetailerBalance>('RetailerAccount/Balance', {}, options)
  if (outcome.kind === 'success') accountOf(shell).RetailerBalance = outcome.data
  return outcome
}

function closeWallet(shell: Shell) {
  if (accountOf(shell).dialog?.name === 'wallet') closeAccountDialog(shell)
}
