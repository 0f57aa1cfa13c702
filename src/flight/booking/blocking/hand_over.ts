/*
 * Turns a booking into the order that the shared checkout keeps and pays. The same description
 * serves twice: it is stored once the flights are reserved, and built afresh when the payment is
 * handed over. The handover gets a callback that makes the paid record from the payment's base and
 * keeps it on the booking. Both ways need booking.order to be set already.
 */
import { handOver, keepOrder, orderer, type Ordered, type Orderer } from '@/checkout/hand_over'
import type { PaymentBase } from '@/payment/payment_base'
import { createPaymentDetails } from '@/payment/payment_details'
import { FormatDate, SCREEN_DATE } from '@/shell/dates'
import { readInsuranceRef } from '../booking_reference'
import { paymentRule } from '../deals/deal_rules'
import type { OpenBooking } from '../OpenBooking'
import { travellersOf } from './booking_request'
import { flightsOf } from './unanswered_orders'

/** What is bought: these flights on that day for these travellers. */
export function purchaseOf(booking: OpenBooking) {
  // Once there is an order its own travellers count, so later changes in the form do not alter
  // what was bought.
  const travellers = booking.order?.travellers ?? travellersOf(booking)
  // Capitals make "Ms Asha Rao" and "MS ASHA RAO" the same purchase; another order of travellers
  // makes a different one.
  return [flightsOf(booking.record), ...travellers.map(({ name }) => name.toUpperCase())].join()
}

/** The flights are reserved: from now on they are an order, whatever becomes of this screen. */
export const keepFlights = (booking: OpenBooking, by: Orderer) =>
  keepOrder(booking.shell, 'flight', booking.payment, orderedFlights(booking, by))

/** Hands a blocked booking to its payment, with what the confirmation has to know of it. */
export async function CallPayment(booking: OpenBooking) {
  const { shell, payment, ProcessID } = booking
  // Nothing is handed over unless the payment settles. The order is built after this, so that it
  // reads the amounts as they stand then.
  if (!(await payment.settle())) return
  const ordered = orderedFlights(booking, orderer(shell, ProcessID))
  await handOver(shell, 'flight', payment, ordered, (base) => booking.keep(paidRecord(booking, base)))
}

function orderedFlights(booking: OpenBooking, by: Orderer): Ordered {
  const { record, extras, kind, Booking_RefNo } = booking
  const { orderedAt, CustomerInfo, travellers } = booking.order!
  const { OriginCode, DestinationCode, OngoingDate } = record
  // The orderer's fields are spread after orderedAt and before the customer's, so the customer
  // fields below win over any of the same name.
  return {
    title: `${OriginCode} - ${DestinationCode}, ${FormatDate(OngoingDate, SCREEN_DATE, 'DD MMM YYYY')}`,
    purchase: purchaseOf(booking),
    orderedAt,
    ...by,
    CustomerMobile: CustomerInfo.MobileNo,
    CustomerName: travellers[0]!.name,
    CustomerEmail: CustomerInfo.EmailID,
    BookRefNo: Booking_RefNo,
    TotalAmount: booking.amounts.TotalAmount,
    CurrencyCode: booking.currency,
    ...(!kind.quick && {
      SSRFlag: '0',
      ActualInsurancePremium: extras.ActualInsurancePremium,
      VASAmount: extras.VASAmount,
    }),
    TravelType: record.Travel_Type,
  }
}

function paidRecord(booking: OpenBooking, base: PaymentBase) {
  const { shell, extras, PGDiscount, Booking_RefNo, ProcessID } = booking
  const { BlockFlag, CustomerInfo, deal } = booking.order!
  // Status 0 alone does not count as handed over; isHandedOver then looks at the wallet or an open
  // payment. A deal worth 0 leaves DealDetails empty, just as no deal does.
  return {
    BookingDetails: {
      Booking_RefNo,
      InsBooking_RefNo: readInsuranceRef(shell.platform.local, ProcessID) || undefined,
      Status: 0 as const,
      BlockFlag,
      TicketData: [] as [],
    },
    PaymentDetails: createPaymentDetails(base, extras.AddOn_Fees),
    DealDetails: deal?.value
      ? {
          DealCode: deal.DealCode,
          DealValue: deal.value,
          DealKey: deal.deals[0]?.Deal_Key,
          DealRemark: '',
        }
      : {},
    Issuer: paymentRule(deal)?.Banks ?? '',
    PGDiscount,
    CustomerInfo,
  }
}
