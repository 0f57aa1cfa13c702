import { readRecord } from '@/platform/storage'
import type { Shell } from '@/shell/shell'
import { PushEventMessage, WigzoPushNotify, type BlockedBooking, type PaidBooking } from '../flight_events'

/** What others are told of a sale, each once. Nothing that goes wrong with them is the traveller's concern. */

/** The agency has answered, whatever it said. */
export const tellPurchase = (shell: Shell, booking: PaidBooking) =>
  PushEventMessage(shell, 'transactionComplete', booking)

/** The booking has its tickets. */
export function tellSale(shell: Shell, booking: PaidBooking) {
  const { local } = shell.platform
  WigzoPushNotify(shell, 'buy', booking)
  const order = readRecord<BlockedBooking>(local, 'BlockingReq')
  if (order) WigzoPushNotify(shell, 'order', order)
  // It names the traveller, and nobody needs it any more.
  local.remove('BlockingReq')
}
