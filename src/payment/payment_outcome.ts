import { parseJson } from '@/platform/storage'
import { base64Parameter, decodeRecord } from './payment_record'

/** How a payment stands, for every product and every road. */
export type PaymentOutcome =
  /** `data` is the gateway's own answer, which the booking server wants to see. */
  | { kind: 'paid'; data: string; text: string }
  /** `text` says why, where that is known. */
  | { kind: 'unpaid'; text: string; data?: string }
  /** The money is on its way or received, but not yet confirmed. With a payment id: never to be paid again. */
  | { kind: 'pending'; text: string; paymentId?: string }
  /** The bank may have been debited. */
  | { kind: 'unknown'; text?: string }

/** What every screen says of a payment that has not been confirmed. */
export const outcomeText = ({ kind }: PaymentOutcome) => outcomeTexts[kind]

const outcomeTexts: Record<PaymentOutcome['kind'], string> = {
  paid: '',
  unpaid:
    "Your payment did't go through, if the amount hasn't been deducted from your bank account, please retry the payment.",
  pending:
    'There may be a delay in processing your payment from your Banking Partner, if the payment goes through, your ticket will be issued, DO NOT rebook without verifying the same.',
  unknown: 'Unable to Get Payment Status',
}

/** The payment server's result record. */
export interface PaymentResult {
  ReturnURL: string
  Status: number | string
  StatusDesc: string
  PayUResponse: unknown
}

export function outcomeOf(result: Partial<PaymentResult> | null): PaymentOutcome {
  if (!result || typeof result !== 'object' || result.Status === undefined) return { kind: 'unknown' }
  const description = String(result.StatusDesc ?? '')
  // A bare word gives no reason.
  const text = /^(failed|failure|pending)$/i.test(description) ? '' : description
  const data = JSON.stringify(result.PayUResponse) ?? ''
  if (String(result.Status) === '1') return { kind: 'paid', data, text }
  return /^pending$/i.test(description) ? { kind: 'pending', text } : { kind: 'unpaid', text, data }
}

/** The text behind PAYMENTDATA in an address, as written there. */
export const returnedPayment = (href: string) => base64Parameter(href, 'PAYMENTDATA')

export function readPaymentData(text: string | undefined): PaymentOutcome {
  return outcomeOf(text ? parseJson(decodeRecord(text)) : null)
}
