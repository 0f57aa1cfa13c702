import type { Shell } from '@/shell/shell'
import { markTab } from './find_orders'
import { writeOrder, type Order } from './orders'

/** The last step before money can move. Without a record of it the payment must not begin. */
export function beginPaying(shell: Shell, order: Order): boolean {
  markTab(shell, order.base.Header.ProcessId)
  const isKept = writeOrder(shell.platform.local, order)
  if (!isKept) void shell.dialogs.tellNoRoom('payment')
  return isKept
}
