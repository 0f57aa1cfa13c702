import { beginPayment, type RunningPayment } from './running_payment'
import type { Shell } from '@/shell/shell'

/** The last step before money can move. Without a record of it the payment must not begin. */
export function beginPaying(shell: Shell, payment: RunningPayment): boolean {
  const isKept = beginPayment(shell.platform.local, payment)
  if (!isKept) void shell.dialogs.tellNoRoom('payment')
  return isKept
}
