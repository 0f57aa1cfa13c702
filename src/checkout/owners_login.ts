import { openLoginHere } from '@/account/account_dialogs'
import { markTab } from '@/payment/find_orders'
import { idOf, type Order } from '@/payment/orders'
import type { Shell } from '@/shell/shell'
import { isOfAgent } from '@/shell/user_record'

/** Opens the login that an order belongs to, which leads back here. */
export function openOwnersLogin(shell: Shell, { base, owner }: Pick<Order, 'base' | 'owner'>) {
  markTab(shell, idOf({ base }))
  openLoginHere(shell, isOfAgent(owner) ? 'agent' : 'customer')
}
