import { idOf, noteOrder, readOrder } from '@/payment/orders'
import { tellUnkept } from '@/payment/payment_result'
import type { Shell } from '@/shell/shell'
import type { OrderAnswer, OrderedProduct, PaidPayment } from './ordered_product'

/** Milliseconds after a request that got no answer. By then the agency's record shows whether it was heard. */
const HEARD_WITHIN = 5 * 60_000

/**
 * Has an order confirmed, unless the agency may have heard of it already: then it is only asked how that stands. One tab
 * at a time does so. `isTapped` tells that the user wants it.
 */
export async function confirmOnce<Data, Details>(
  shell: Shell,
  product: OrderedProduct<Data, Details>,
  payment: PaidPayment<Details>,
  isTapped: boolean,
): Promise<OrderAnswer<Data> | null> {
  const { answer, asked } = progressOf(shell, payment)
  const known = !answer && asked && (await product.once?.(payment, isTapped))
  if (known) return known
  const ask = () => request(shell, product, payment, isTapped)
  return shell.platform.alone(`Order ${idOf(payment)}`, ask, (): OrderAnswer<Data> => ({
    state: 'unanswered',
  }))
}

/** Another tab may have gone further. On a phone without room only this screen knows when it has asked. */
function progressOf({ platform }: Shell, payment: PaidPayment) {
  const { answer, asked = payment.asked } = readOrder(platform.local, idOf(payment)) ?? payment
  return { answer, asked }
}

/**
 * When the request goes out stands in the order: neither another tab nor a later start asks once more. Only a tap does,
 * where the agency does not know of the last request although that was a while ago.
 */
async function request<Data, Details>(
  shell: Shell,
  product: OrderedProduct<Data, Details>,
  payment: PaidPayment<Details>,
  isTapped: boolean,
): Promise<OrderAnswer<Data> | null> {
  const { local, now } = shell.platform
  const { answer, asked } = progressOf(shell, payment)
  if (answer) {
    product.load?.()
    return answer as OrderAnswer<Data>
  }
  const time = now().getTime()
  if (asked && product.once && !(isTapped && time - asked >= HEARD_WITHIN)) return { state: 'unanswered' }
  const noteAsked = (at: number | undefined) => {
    payment.asked = at
    return noteOrder(local, idOf(payment), { asked: at })
  }
  if (!noteAsked(time) && product.once) tellUnkept(shell, payment)
  const given = await product.confirm(payment)
  // The agency has not looked at it.
  if (!given) noteAsked(asked)
  return given
}
