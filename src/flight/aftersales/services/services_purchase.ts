import { createPaymentDetails, type PaymentDetails } from '@/payment/payment_details'
import type { PaymentBase } from '@/payment/payment_base'
import { noGateway } from '@/payment/payment_modes'
import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import { hundredths } from '@/shell/money'
import type { OrderedService } from './ticket_journey'

const KEY = 'FlightPostSSRObject'

/** What is bought for a ticket. */
export interface ServicesOrder {
  Airline_PNR: string
  Booking_RefNo: string
  BookingSSRDetails: OrderedService[]
  /** On whose account the ticket was booked. */
  RetailerId: string
  SubRetailerId: string
}

/** A purchase while a gateway has it. */
export type ServicesPurchase = ServicesOrder &
  PaymentDetails & {
    ReturnURL: string
    /** The agency was asked to add the services, and may have done so. */
    ConfirmationSent?: boolean
  }

export const readPurchase = (local: KeyStore) => readRecord<ServicesPurchase>(local, KEY)
export const writePurchase = (local: KeyStore, purchase: ServicesPurchase) =>
  writeRecord(local, KEY, purchase)
export const forgetPurchase = (local: KeyStore) => local.remove(KEY)

export const createPurchase = (order: ServicesOrder, base: PaymentBase): ServicesPurchase => ({
  ...createPaymentDetails(base),
  ...order,
  ReturnURL: base.ReturnURL,
})

/** Has the services added. Without a gateway the wallet pays, or nothing is due. */
export function addRequest(
  { Airline_PNR, Booking_RefNo, BookingSSRDetails }: ServicesOrder,
  payment: Pick<PaymentDetails, 'PaymentMode' | 'PaymentGateway' | 'Gateway_Charges' | 'TotalAmount'>,
  more: { Payment_Data?: string; CheckSum?: string },
) {
  const total = Number(payment.TotalAmount)
  const Amount = total > 0 ? hundredths(payment.Gateway_Charges + total) : total
  return {
    AddPostSSRRequest: { Airline_PNR, Booking_RefNo, BookingSSRDetails },
    Payment_Mode: payment.PaymentMode,
    PaymentGatewayFee: Amount,
    Amount,
    Payment_Gateway: payment.PaymentGateway === 'PrePaid_Money' ? noGateway : payment.PaymentGateway,
    ...more,
  }
}
