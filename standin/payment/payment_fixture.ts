import type { Shell } from '@/shell/shell'
import { createPaymentBase, type PaymentBase } from '@/payment/payment_base'
import { PaymentChoice } from '@/payment/payment_choice'
import type { FlowName } from '@/payment/payment_flows'
import type { PGInfo } from '@/payment/payment_modes'

/** For tests: a payment of any product, about to begin. */
export function payBase(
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
  return createPaymentBase(shell, flow, choice, {
    Header: shell.GetHeader('flow1'),
    CustomerMobile: '9840000001',
    CustomerName: 'Meera',
    CustomerEmail: 'meera@brellavon.example',
    BookRefNo: 'REF1',
    TotalAmount: 4820.5,
    ...details,
  })
}
