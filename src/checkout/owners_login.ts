import { openLoginHere } from '@/account/account_dialogs'
import { isOfUser, markTab } from '@/payment/find_orders'
import { idOf, type Order } from '@/payment/orders'
import type { Shell } from '@/shell/shell'
import { isOfAgent } from '@/shell/user_record'

/** Opens the login that an order belongs to, which leads back here. Its owner may have logged in in another tab. */
export function openOwnersLogin(shell: Shell, order: Order) {
  markTab(shell, idOf(order))
  if (isOfUser(shell, order)) shell.reload()
  else openLoginHere(shell, isOfAgent(order.owner) ? 'agent' : 'customer')
}
