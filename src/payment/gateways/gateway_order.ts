import type { PGInfo } from '../payment_modes'
import type { PaymentOutcome } from '../payment_outcome'
import type { CardProof } from '../orders'

/** The booking server's order for a gateway's checkout. */
export interface CheckoutOrder {
  TransactionPNR: string
  PGInfo: PGInfo
  /** By gateway a web address to open, or an access key. */
  PostURL: string
  PaymentKey: string
  PaymentHash: string
  BookingAmount: number | string
  GrossAmount: number | string
  CustomerName: string
  CustomerEmail: string
  CustomerMobile: string
  BookingInfo: string
  /** The gateway's word for the payment method. */
  UDF5: string
  ReturnURL: string
  ModuleID: number
  TransactionType?: number
  PaymentTypeDesc: string
}

/** What a checkout gives back, or nothing when the page has left the client for the gateway. */
export type CheckoutAnswer =
  | PaymentOutcome
  /** Given up by the user before anything was paid: the screen stays open for another choice. */
  | { kind: 'cancelled'; text: string }
  /** Money was given; the booking server has to check it. */
  | { kind: 'charged'; proof: CardProof }
  | null
