import { createPaymentBase, type PaymentBase } from '@/payment/payment_base'
import { createPaymentDetails } from '@/payment/payment_details'
import { isPaymentOpen } from '@/payment/running_payment'
import type { KeyStore } from '@/platform/storage'
import type { FlightBooking } from '../../flight_booking'
import type { BookingEngine } from '../BookingEngine'
import { readInsuranceRef } from '../booking_reference'
import { paymentRule } from '../deals/deal_rules'

/** What a blocked booking is paid with at a gateway. The wallet pays without it. */
export async function paymentBase(engine: BookingEngine): Promise<PaymentBase | undefined> {
  const { shell, payment, extras, order } = engine
  if (!payment.PG_Mode) return undefined
  const { CustomerInfo, travellers } = order!
  return createPaymentBase(shell, 'flight', payment, {
    Header: shell.GetHeader(engine.ProcessID),
    CustomerMobile: CustomerInfo.MobileNo,
    CustomerName: travellers[0]!.name,
    CustomerEmail: CustomerInfo.EmailID,
    BookRefNo: engine.Booking_RefNo,
    TotalAmount: engine.amounts.TotalAmount,
    SSRFlag: '0',
    ActualInsurancePremium: extras.ActualInsurancePremium,
    VASAmount: extras.VASAmount,
    TravelType: engine.booking!.Travel_Type,
  })
}

/** What the confirmation has to know of a booking once it is paid. */
export function handOver(engine: BookingEngine, base: PaymentBase | undefined): Partial<FlightBooking> {
  const { shell, payment, extras, order, Booking_RefNo, PGDiscount } = engine
  const { BlockFlag, CustomerInfo, deal } = order!
  const { ActualInsurancePremium, VASAmount, AddOn_Fees } = extras
  const fromWallet = {
    TotalAmount: engine.amounts.TotalAmount,
    PaymentBiller: payment.PaymentBiller,
    ActualInsurancePremium,
    VASAmount,
  }
  return {
    BookingDetails: {
      Booking_RefNo,
      InsBooking_RefNo: readInsuranceRef(shell.platform.local, engine.ProcessID) || undefined,
      Status: 0,
      BlockFlag,
      TicketData: [],
    },
    PaymentDetails: { ...createPaymentDetails(base ?? fromWallet, AddOn_Fees), PaymentBase: base },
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
    CurrencySymbol: shell.root.CurrencySymbol,
  }
}

/** Whether a booking is being paid or has been paid: from then on its confirmation tells how it stands. */
export function isHandedOver(local: KeyStore, { ProcessID, BookingDetails, PaymentDetails }: FlightBooking) {
  if (!BookingDetails) return false
  const isFromWallet = PaymentDetails?.PaymentMode === 'PrePaid_Money'
  return BookingDetails.Status > 0 || isFromWallet || isPaymentOpen(local, ProcessID)
}
