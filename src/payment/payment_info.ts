import type { PaymentBase } from './payment_base'
import { encodeRecord } from './base64_record'

/** The payment as the payment server and the booking server read it: fields in this order, none without a value. */
export function encodePaymentInfo(base: PaymentBase): string {
  const { PGInfo, Header } = base
  return encodeRecord(
    JSON.stringify({
      Retailer: {
        RetailerID: Header.RetailerId,
        SubRetailerID: Header.SubRetailerId,
        OperatorID: Header.OperatorId,
      },
      Paymentdata: {
        CustomerMobile: base.CustomerMobile,
        CustomerName: base.CustomerName,
        CustomerEmail: base.CustomerEmail,
        ModuleID: base.ModuleID,
        PGInfo,
        GatewayID: PGInfo.GatewayID,
        PaymentType: PGInfo.PaymentTypeCode,
        TransactionType: base.TransactionType,
        TransactionPNR: base.BookRefNo,
        BookingAmount: base.TotalAmount,
        GatewayCharges: base.Gateway_Charges,
        ReturnURL: base.ReturnURL,
        SSRFlag: base.SSRFlag,
        PaymentTypeDesc: PGInfo.PaymentType,
        PaymentKey: base.PaymentKey,
        PaymentBiller: base.PaymentBiller,
        CurrencyCode: base.CurrencyCode,
        CountryCode: base.CountryCode,
        InsuranceAmount: base.ActualInsurancePremium,
        VASAmount: base.VASAmount,
        TravelType: base.TravelType,
      },
      Header,
    }),
  )
}
