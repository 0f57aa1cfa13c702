import type { RetailerBalance } from '@/account/account_state'
import { Fetched } from '@/account/Fetched'
import { fetchBalance, readBalance } from '@/account/wallet'
import type { Shell } from '@/shell/shell'

/** The agent's balance, for the screens that show it. */
export const walletBalance = (shell: Shell, processId: string) =>
  new Fetched<RetailerBalance>(shell, {
    ask: () => fetchBalance(shell, { processId, bearer: true }),
    read: readBalance,
  })
