import type { Shell } from '@/shell/shell'
import { accountOf, type SubRetailer } from '@/account/account_state'

/** The choice that stands for no cost centre. */
export const NO_COST_CENTRE = '99'

/** Fetches the agent's active sub-retailers, which bookings offer as cost centres. */
export async function GetCostCenter(shell: Shell) {
  const action = 'RetailerAccount/ListofSubRetailer'
  const outcome = await shell.server.post<SubRetailer[]>(action, {}, { header: 'bare' })
  if (outcome.kind === 'success')
    accountOf(shell).SubRetailerList = (outcome.data ?? []).filter((entry) => String(entry.Status) === '1')
}
