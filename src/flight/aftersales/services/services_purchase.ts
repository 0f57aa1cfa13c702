import { createPaymentDetails, type PaymentDetails } from '@/payment/payment_details'
import { noGateway } from '@/payment/payment_modes'
import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import { hundredths } from '@/shell/money'
import type { FlightTicketRecord } from '../../ticket/ticket_record'
import type { WebCheckInRequest } from '../check_in/check_in_request'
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
  /** The seats are for a check-in that waits for them. */
  WebCheckInFlag: boolean
  WebCheckInRequest: WebCheckInRequest | null
  /** How many services the booking had before. */
  servicesBefore: number
}

/** A purchase from its order until the agency has answered it. */
export type ServicesPurchase = ServicesOrder &
  PaymentDetails & {
    /** Where a gateway leads back to. */
    ReturnURL?: string
    /** By this the agency knows an order that needs no gateway: the wallet pays, or nothing is due. */
    CheckSum?: string
    /** The agency was asked to add the services, and may have done so. */
    ConfirmationSent?: boolean
  }

export const readPurchase = (local: KeyStore) => readRecord<ServicesPurchase>(local, KEY)
export const writePurchase = (local: KeyStore, purchase: ServicesPurchase) =>
  writeRecord(local, KEY, purchase)
export const forgetPurchase = (local: KeyStore) => local.remove(KEY)

export const createPurchase = (
  order: ServicesOrder,
  payment: Parameters<typeof createPaymentDetails>[0],
  CheckSum?: string,
): ServicesPurchase => ({
  ...createPaymentDetails(payment),
  ...order,
  ReturnURL: payment.ReturnURL,
  CheckSum,
})

export const isWithoutGateway = ({ CheckSum }: ServicesPurchase) => CheckSum !== undefined

/** How many services the travellers of a booking have. */
export const countServices = ({ AirPNRDetails }: FlightTicketRecord) =>
  AirPNRDetails.flatMap(({ PAXTicketDetails }) => PAXTicketDetails.flatMap(({ SSRDetails }) => SSRDetails))
    .length

/** Has the services added. */
export function addRequest(purchase: ServicesPurchase, Payment_Data?: string) {
  const { Airline_PNR, Booking_RefNo, BookingSSRDetails, PaymentMode, PaymentGateway, CheckSum } = purchase
  const total = Number(purchase.TotalAmount)
  const Amount = total > 0 ? hundredths(purchase.Gateway_Charges + total) : total
  return {
    AddPostSSRRequest: { Airline_PNR, Booking_RefNo, BookingSSRDetails },
    Payment_Mode: PaymentMode,
    Payment_Data,
    PaymentGatewayFee: Amount,
    Amount,
    Payment_Gateway: PaymentGateway === 'PrePaid_Money' ? noGateway : PaymentGateway,
    CheckSum,
  }
}
