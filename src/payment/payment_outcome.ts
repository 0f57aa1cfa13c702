import { base64Parameter, decodeRecord } from './base64_record'
import type { PaymentBase } from './payment_base'
import { flowOf } from './payment_flows'

/** How a payment stands, for every product and every road. */
export type PaymentOutcome =
  /** `data` is the gateway's own answer, which the booking server wants to see. */
  | { kind: 'paid'; data: string; text: string; paymentId?: string }
  /** `text` says why, where that is known. */
  | { kind: 'unpaid'; text: string; data?: string }
  /** The money is on its way or received, but not yet confirmed. With a payment id: never to be paid again. */
  | { kind: 'pending'; text: string; paymentId?: string }
  /** The bank may have been debited. */
  | { kind: 'unknown'; text?: string }

/** What every screen says of a payment that has not been confirmed. */
export const outcomeText = ({ kind }: PaymentOutcome, base: PaymentBase) =>
  kind === 'pending' && flowOf(base)?.ticketFollows ? TICKET_FOLLOWS : outcomeTexts[kind]

/** Said wherever an agent may pay again for what the wallet may have paid. */
export const CHECK_WALLET =
  'Your wallet may have been debited. Please check your account statement first, so that you do not pay twice.'

const TICKET_FOLLOWS =
  'There may be a delay in processing your payment from your Banking Partner, if the payment goes through, your ticket will be issued, DO NOT rebook without verifying the same.'

const outcomeTexts: Record<PaymentOutcome['kind'], string> = {
  paid: '',
  unpaid:
    "Your payment did't go through, if the amount hasn't been deducted from your bank account, please retry the payment.",
  pending:
    'There may be a delay in processing your payment from your Banking Partner. Please do not pay again without verifying the same.',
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
  if (/^pending$/i.test(description)) return { kind: 'pending', text }
  // What is not called a failure may have taken the money.
  return /^fail(ed|ure)$/i.test(description) ? { kind: 'unpaid', text, data } : { kind: 'unknown', text }
}

/** The result record behind PAYMENTDATA in an address, as JSON; the empty text without one. */
export const returnedResult = (href: string) => decodeRecord(base64Parameter(href, 'PAYMENTDATA') ?? '')

/** By this the gateway knows the payment: the reference of what is paid, often with the attempt's number. */
export const transactionOf = (result: Partial<PaymentResult> | null) =>
  String(((result?.PayUResponse ?? {}) as { txnid?: unknown }).txnid ?? '').toUpperCase()
