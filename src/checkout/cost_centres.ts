import { toList } from '@/shell/outside_values'
import type { CallOptions } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { accountOf, type SubRetailer } from '@/account/account_state'

/** Fetches the agent's active sub-retailers, which bookings offer as cost centres; false when they did not come. */
export async function GetCostCenter(shell: Shell): Promise<boolean> {
  const outcome = await askSubRetailers(shell)
  if (outcome.kind === 'success')
    accountOf(shell).SubRetailerList = toList(outcome.data).filter(({ Status }) => String(Status) === '1')
  return outcome.kind === 'success'
}

/** Asks for all sub-retailers of the agent. */
export const askSubRetailers = (shell: Shell, options: CallOptions = {}) =>
  shell.server.post<SubRetailer[] | null>(
    'RetailerAccount/ListofSubRetailer',
    {},
    { ...options, header: 'bare' },
  )
