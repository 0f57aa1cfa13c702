import type { RetailerBalance } from '@/account/account_state'
import { fetchBalance } from '@/account/wallet'
import { toNumber } from '@/shell/outside_values'
import type { Shell } from '@/shell/shell'
import { Fetched } from '@/account/Fetched'

/** The agent's balance, for the screens that show it. */
export const walletBalance = (shell: Shell, processId: string) =>
  new Fetched<RetailerBalance>(shell, {
    ask: () => fetchBalance(shell, { processId, bearer: true }),
    read: (data) => {
      const balance = data as RetailerBalance | null
      return (
        balance && {
          EffectiveBalance: toNumber(balance.EffectiveBalance),
          CreditBalance: toNumber(balance.CreditBalance),
          ODAmount: toNumber(balance.ODAmount),
          LienBalance: toNumber(balance.LienBalance),
        }
      )
    },
  })
