import type { PGInfo } from '@/payment/payment_modes'
import type { PaymentResult } from '@/payment/payment_outcome'
import { decodeRecord, encodeRecord } from '@/payment/base64_record'
import type { RequestHeader } from '@/shell/request_header'

/** A payment as the client describes it. */
export interface PaymentOrder {
  Paymentdata: {
    CustomerMobile: string
    CustomerName: string
    CustomerEmail: string
    ModuleID: number
    TransactionType?: number
    PGInfo: PGInfo
    TransactionPNR: string
    BookingAmount: number | string
    GatewayCharges: number
    ReturnURL: string
    CurrencyCode: string
  }
  Header: RequestHeader
}

export const readOrder = (text: string): PaymentOrder => JSON.parse(decodeRecord(text))

export const totalOf = ({ Paymentdata }: PaymentOrder) =>
  Math.round((Number(Paymentdata.BookingAmount) + Number(Paymentdata.GatewayCharges)) * 100) / 100

/** What goes wrong with a payment, named by the customer's mail address: "lost@…". */
export const troubleOf = ({ Paymentdata }: PaymentOrder) => Paymentdata.CustomerEmail.split('@')[0]

export type Ending = 'paid' | 'failed' | 'pending'

const endings: Record<Ending, Pick<PaymentResult, 'Status' | 'StatusDesc'>> = {
  paid: { Status: 1, StatusDesc: 'SUCCESS' },
  failed: { Status: 2, StatusDesc: 'FAILED' },
  pending: { Status: 2, StatusDesc: 'PENDING' },
}

/** The record with which the payment server tells the client how a payment ended. */
export const resultOf = (order: PaymentOrder, ending: Ending): PaymentResult => ({
  ReturnURL: order.Paymentdata.ReturnURL,
  ...endings[ending],
  PayUResponse: { txnid: order.Paymentdata.TransactionPNR, amount: totalOf(order), status: ending },
})

/** The client's address with the result behind it. */
export const returnTo = (client: string, result: PaymentResult) =>
  new URL(`${result.ReturnURL}?PAYMENTDATA=${encodeRecord(JSON.stringify(result))}`, client).href
