import { MemoryPhone } from '@/platform/memory_phone'
import { memoryPlatform, type Platform } from '@/platform/platform'
import { memoryAddressBar } from '@/platform/address_bar'
import { MasterCtrl } from '@/shell/shell'
import { createAgency, type Actions } from '../agency'
import { createPaymentBase, type PaymentBase } from '@/payment/payment_base'
import { PaymentChoice } from '@/payment/payment_choice'
import type { FlowName } from '@/payment/payment_flows'
import type { PGInfo } from '@/payment/payment_modes'

/** For tests: a client before the stand-in agency, with a way to state a payment of any product. */
export function openPaymentShell({ actions, ...members }: Partial<Platform> & { actions?: Actions } = {}) {
  const agency = createAgency({ pace: 0, actions })
  const phone = new MemoryPhone()
  const address = memoryAddressBar()
  const platform = memoryPlatform({ phone, address, fetch: agency.fetch, ...members })
  const shell = new MasterCtrl(platform)
  return { agency, phone, address, platform, shell, store: platform.local }
}

export function payBase(
  shell: MasterCtrl,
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
