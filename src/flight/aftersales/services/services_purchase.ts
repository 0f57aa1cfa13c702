import type { PaidPayment } from '@/checkout/ordered_product'
import { isAtGateway } from '@/payment/payment_base'
import { noGateway } from '@/payment/payment_modes'
import { hundredths } from '@/shell/money'
import type { FlightTicketRecord } from '../../ticket/ticket_record'
import { heldServices, serviceText, type ChosenFlights } from '../chosen_flights'
import type { WebCheckInRequest } from '../check_in/check_in_request'
import type { OrderedService } from './ticket_journey'

/** What is bought for a ticket, and for whom on which flights. */
export interface ServicesPurchase extends ChosenFlights {
  Airline_PNR: string
  /** By this the ticket is known again: both directions may carry one PNR. */
  Flight_Id?: string
  BookingSSRDetails: OrderedService[]
  /** On whose account the ticket was booked. */
  RetailerId: string
  SubRetailerId: string
  /** The seats are for a check-in that waits for them. */
  WebCheckInFlag: boolean
  WebCheckInRequest: WebCheckInRequest | null
  /** By this the agency knows an order that needs no gateway: the wallet pays, or nothing is due. */
  CheckSum?: string
}

/** Has the services added. */
export function AirAddPostSSRRequest({ base, outcome, details }: PaidPayment<ServicesPurchase>) {
  const { Airline_PNR, Booking_RefNo, BookingSSRDetails, CheckSum } = details!
  const total = Number(base.TotalAmount)
  const Amount = total > 0 ? hundredths(base.Gateway_Charges + total) : total
  const hasMode = isAtGateway(base)
  return {
    AddPostSSRRequest: { Airline_PNR, Booking_RefNo, BookingSSRDetails },
    Payment_Mode: hasMode ? 'Payment_Gateway' : 'PrePaid_Money',
    Payment_Data: CheckSum === undefined ? outcome.data : undefined,
    PaymentGatewayFee: Amount,
    Amount,
    Payment_Gateway: hasMode ? base.PGInfo : noGateway,
    CheckSum,
  }
}

/** Whether a ticket has all that was bought, beside the services that it had before. */
export function isAdded(
  ticket: FlightTicketRecord,
  { Flight_Id, servicesBefore, BookingSSRDetails }: ServicesPurchase,
): boolean {
  const ordered = BookingSSRDetails.map(({ Pax_Id, SeatIden }) => serviceText(Flight_Id, Pax_Id, SeatIden))
  const expected = [servicesBefore, ordered].flat()
  const held = heldServices(ticket)
  const count = (all: string[], service: string) => all.filter((one) => one === service).length
  return ordered.every((one) => count(held, one) >= count(expected, one))
}
