import type { PaymentBase } from '@/payment/payment_base'
import { createPaymentDetails, type PaymentDetails } from '@/payment/payment_details'
import { paymentFlows } from '@/payment/payment_flows'
import { readRecord, writeRecord } from '@/platform/storage'
import type { Shell } from '@/shell/shell'

/** The last instant top-up that was begun on this phone. */
interface TopUpObject {
  PaymentDetails: PaymentDetails
  /** 2 once it is paid and the agent has been told. */
  Status: 0 | 2
  CustomerInfo: { MobileNo: string; EmailID: string }
  Booking_RefNo: string
  Remarks: string
  oldBalance?: number
  ReturnURL: string
}

const KEY = paymentFlows.topUp.record()

/** Keeps a top-up whose payment is about to begin. False when the phone has no room for it. */
export function keepTopUp({ platform }: Shell, base: PaymentBase, Remarks: string, oldBalance?: number) {
  const record: TopUpObject = {
    // The key stays in the payment's own record.
    PaymentDetails: { ...createPaymentDetails(base), PaymentKey: undefined },
    Status: 0,
    CustomerInfo: { MobileNo: base.CustomerMobile, EmailID: base.CustomerEmail },
    Booking_RefNo: base.BookRefNo,
    Remarks,
    oldBalance,
    ReturnURL: base.ReturnURL,
  }
  return writeRecord(platform.local, KEY, record)
}

/** The signed-in agent's top-up, unless it is done with. */
export function openTopUp({ platform, root }: Shell): TopUpObject | null {
  const record = readRecord<TopUpObject>(platform.local, KEY)
  const isOwn = record?.CustomerInfo?.MobileNo === root.UserInfo?.CustomerMobile
  return isOwn && record?.Status !== 2 ? record : null
}

export function endTopUp(shell: Shell) {
  const record = openTopUp(shell)
  if (record) writeRecord(shell.platform.local, KEY, { ...record, Status: 2 })
}
