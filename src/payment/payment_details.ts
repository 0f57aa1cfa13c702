import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import { isAtGateway, type PaymentBase } from './payment_base'
import { flowOf } from './payment_flows'
import type { PGInfo } from './payment_modes'
import type { PaymentOutcome } from './payment_outcome'

/** The payment part of every flow's record. */
export interface PaymentDetails {
  PaymentMode: 'Payment_Gateway' | 'PrePaid_Money'
  /** 1 once it is paid, 2 while the bank has not confirmed it. */
  PaymentStatus: number
  PaymentStatusDesc?: string
  /** The gateway's own answer. */
  PaymentData: string
  PaymentGateway: PGInfo | 'PrePaid_Money'
  isRedirect?: PGInfo['isRedirect']
  /** Without the gateway's charge. */
  TotalAmount: number | string
  Gateway_Charges: number
  PaymentKey?: string
  PaymentBiller?: string
  /** These three are part of the total. */
  Service_AddOn: number
  ActualInsurancePremium?: number
  VASAmount?: number
}

/** The payment part of a record, before anything has been paid. */
export function createPaymentDetails(base: PaymentBase, Service_AddOn = 0): PaymentDetails {
  const { PGInfo, TotalAmount, Gateway_Charges, PaymentKey, PaymentBiller } = base
  const atGateway = isAtGateway(base)
  return {
    PaymentMode: atGateway ? 'Payment_Gateway' : 'PrePaid_Money',
    PaymentStatus: 0,
    PaymentData: '',
    PaymentGateway: atGateway ? PGInfo : 'PrePaid_Money',
    isRedirect: PGInfo.isRedirect,
    TotalAmount,
    Gateway_Charges,
    PaymentKey,
    PaymentBiller,
    Service_AddOn,
    ActualInsurancePremium: base.ActualInsurancePremium,
    VASAmount: base.VASAmount,
  }
}

interface FlowRecord {
  PaymentDetails?: Partial<PaymentDetails>
  BookingDetails?: { Status?: number }
  /** The bank or lender that a deal asks for. */
  Issuer?: string
}

const keyOf = (base: PaymentBase) => flowOf(base)?.record?.(base.Header.ProcessId)

/** The flow's own record, where it has one. */
export function readFlowRecord(store: KeyStore, base: PaymentBase): FlowRecord | null {
  const key = keyOf(base)
  return key ? readRecord<FlowRecord>(store, key) : null
}

/** Writes how a payment ended into the flow's own record. */
export function UpdatePaymentData(
  store: KeyStore,
  base: PaymentBase,
  { kind, text, data = text }: Extract<PaymentOutcome, { kind: 'paid' | 'unpaid' }>,
) {
  const record = readFlowRecord(store, base)
  if (!record) return
  Object.assign((record.PaymentDetails ??= {}), {
    PaymentStatus: kind === 'paid' ? 1 : 0,
    PaymentStatusDesc: text,
    PaymentData: data,
  })
  writeRecord(store, keyOf(base)!, record)
}

/** Marks a booking whose earlier payment the bank has not confirmed yet, in flows that keep such a mark. */
export function markBookingPending(store: KeyStore, base: PaymentBase) {
  const record = flowOf(base)?.marksBooking && readFlowRecord(store, base)
  if (!record) return
  record.PaymentDetails = { ...record.PaymentDetails, PaymentStatus: 2 }
  record.BookingDetails = { ...record.BookingDetails, Status: 2 }
  writeRecord(store, keyOf(base)!, record)
}
