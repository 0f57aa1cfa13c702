import { createPaymentBase, type PaymentBase } from '@/payment/payment_base'
import { createPaymentDetails } from '@/payment/payment_details'
import { paymentFlows } from '@/payment/payment_flows'
import { InitiatePayment } from '@/payment/payment_road'
import { markChoosing, markPaying } from '@/shell/page_flow'
import { readInsuranceRef } from '../booking_reference'
import { paymentRule } from '../deals/deal_rules'
import type { OpenBooking } from '../OpenBooking'

/** Hands a blocked booking to its payment, with what the confirmation has to know of it. */
export async function CallPayment(booking: OpenBooking) {
  const { shell, payment, extras, PGDiscount, Booking_RefNo, ProcessID } = booking
  const { local } = shell.platform
  if (!(await payment.settle())) return
  const { BlockFlag, CustomerInfo, deal, travellers } = booking.order!
  const { ActualInsurancePremium, VASAmount, AddOn_Fees } = extras
  const { TotalAmount } = booking.amounts
  // The wallet pays without it.
  let base: PaymentBase | undefined
  if (payment.PG_Mode)
    base = await createPaymentBase(shell, 'flight', payment, {
      Header: shell.GetHeader(ProcessID),
      CustomerMobile: CustomerInfo.MobileNo,
      CustomerName: travellers[0]!.name,
      CustomerEmail: CustomerInfo.EmailID,
      BookRefNo: Booking_RefNo,
      TotalAmount,
      SSRFlag: '0',
      ActualInsurancePremium,
      VASAmount,
      TravelType: booking.record.Travel_Type,
    })
  const { PaymentBiller } = payment
  const paid = base ?? { TotalAmount, PaymentBiller, ActualInsurancePremium, VASAmount }
  const isKept = booking.keep({
    BookingDetails: {
      Booking_RefNo,
      InsBooking_RefNo: readInsuranceRef(local, ProcessID) || undefined,
      Status: 0,
      BlockFlag,
      TicketData: [],
    },
    PaymentDetails: { ...createPaymentDetails(paid, AddOn_Fees), PaymentBase: base },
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
  })
  if (!isKept) return
  markPaying(local)
  if (!base) {
    shell.root.ShowPreLoader = true
    return shell.LoadPage(paymentFlows.flight.returns(ProcessID))
  }
  const outcome = await InitiatePayment(shell, base)
  // Nothing was paid: the booking screen is still the one to go on from.
  if (outcome?.kind === 'unpaid') markChoosing(local)
}
