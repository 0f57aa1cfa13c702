import type { MemoryPhone } from '@/platform/memory_phone'
import type { Shell } from '@/shell/shell'
import { keepOrder, orderer } from '@/checkout/hand_over'
import type { PaymentBase } from '@/payment/payment_base'
import { ordersOf } from '@/payment/find_orders'
import { writeOrder, type Order } from '@/payment/orders'
import { PaymentChoice } from '@/payment/payment_choice'
import type { FlowName } from '@/payment/payment_flows'
import type { PGInfo } from '@/payment/payment_modes'
import { outcomeOf, type PaymentResult } from '@/payment/payment_outcome'
import { settlePayment } from '@/payment/payment_result'
import { until } from '../test_client'

/** For tests: an order of any product whose payment is about to begin. */
export async function payBase(
  shell: Shell,
  flow: FlowName,
  mode: Partial<PGInfo> = {},
  details: Partial<PaymentBase> = {},
): Promise<PaymentBase> {
  const choice = new PaymentChoice(shell)
  choice.PG_Mode = {
    GatewayID: '1',
    GatewayName: 'RAZORPAY',
    PaymentType: 'Credit Card',
    PaymentTypeCode: 'credit',
    isRedirect: false,
    ...mode,
  }
  const order = await keepOrder(shell, flow, choice, {
    title: 'Something to buy',
    purchase: 'one of it',
    ...orderer(shell, 'flow1'),
    CustomerMobile: '9840000001',
    CustomerName: 'Meera',
    CustomerEmail: 'meera@brellavon.example',
    BookRefNo: 'REF1',
    TotalAmount: 4820.5,
    ...details,
  })
  return order!.base
}

/** For tests: a result as the payment server's return page leaves it. */
export const resultText = (Status: number, more: Partial<PaymentResult> = {}) =>
  JSON.stringify({ ReturnURL: '#home', Status, StatusDesc: '', ...more })

/** For tests: the payment window closes, with what the payment server has left in it or without a result. */
export async function endPayment(
  { shell, phone }: { shell: Shell; phone: MemoryPhone },
  result?: Partial<PaymentResult>,
) {
  if (result) settlePayment(shell, ordersOf(shell)[0]!, outcomeOf(result))
  phone.windows.at(-1)!.close()
  await until(() => {
    if (shell.root.paying) throw new Error('The payment goes on')
  })
}

/** For tests: another tab has paid for something else that is bought for the latest order's booking, or may have. */
export function payElsewhere(shell: Shell, change: Partial<Order> = {}) {
  const { base, ...order } = ordersOf(shell)[0]!
  writeOrder(shell.platform.local, {
    ...order,
    base: { ...base, Header: { ...base.Header, ProcessId: 'elsewhere' }, TotalAmount: 5000 },
    purchase: 'elsewhere',
    outcome: { kind: 'paid', data: '', text: '' },
    ...change,
  })
}
