import type { RetailerBalance } from '@/account/account_state'
import { fetchBalance } from '@/account/wallet'
import type { Shell } from '@/shell/shell'
import { Fetched } from './Fetched'

/** The agent's balance, for the screens that show it. */
export const walletBalance = (shell: Shell, processId: string) =>
  new Fetched<RetailerBalance>(shell, {
    ask: () => fetchBalance(shell, { processId, bearer: true }),
    read: (data) => data as RetailerBalance | null,
  })
