import { toNumber } from '@/shell/outside_values'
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
  const isKnown = outcome.kind === 'success' && Boolean(outcome.data)
  if (!isKnown) shell.tellAnswer(outcome)
  return isKnown
}

/** Fetches the agent's balance into the account state. */
export async function fetchBalance(shell: Shell, options: CallOptions = {}) {
  const outcome = await shell.server.post('RetailerAccount/Balance', {}, options)
  if (outcome.kind === 'success') accountOf(shell).RetailerBalance = readBalance(outcome.data)
  return outcome
}

/** Nothing where there is no balance; a part that is not told is not there. */
export function readBalance(data: unknown): RetailerBalance | null {
  const balance = data as Partial<Record<keyof RetailerBalance, unknown>> | null
  return (
    balance && {
      EffectiveBalance: toNumber(balance.EffectiveBalance),
      CreditBalance: toNumber(balance.CreditBalance),
      ODAmount: toNumber(balance.ODAmount),
      LienBalance: toNumber(balance.LienBalance),
    }
  )
}

function closeWallet(shell: Shell) {
  if (accountOf(shell).dialog?.name === 'wallet') closeAccountDialog(shell)
}
