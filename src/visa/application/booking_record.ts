import type { PaymentDetails } from '@/payment/payment_details'
import { paymentFlows } from '@/payment/payment_flows'
import { finishPayment, isPaymentOpen } from '@/payment/running_payment'
import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import type { PaxType } from '@/travellers/passenger'
import type { VisaDetails } from '../visa_record'

/** A booked application on its way through the payment. */
export interface VisaBookingRecord extends Required<Pick<VisaDetails, 'SelectedVisa' | 'CategoryName'>> {
  DealDetails: object
  BookingDetails: {
    Booking_RefNo: string
    TravellersCount: number
    /** "DD/MM/YYYY" */
    Tentativedeparturedate: string
    Tentativearrivaldate: string
    ProcessID: string
    AdultCount: number
    ChildCount: number
    InfantCount: number
    /** 1 once it is paid. */
    Status: number
    BlockFlag: number
    /** Milliseconds since 1970. */
    paidAt?: number
  }
  PaymentDetails: PaymentDetails
  CustomerInfo: { MobileNo: string; EmailID: string }
  /** In the order of the application. */
  travellers: { name: string; Paxtype: PaxType }[]
}

/** A paid application can be looked at again for a day; milliseconds. */
const SHOWN_FOR = 86_400_000

const keyOf = paymentFlows.visa.record

export const readBooking = (local: KeyStore, processId: string) =>
  readRecord<VisaBookingRecord>(local, keyOf(processId))

export const writeBooking = (local: KeyStore, record: VisaBookingRecord) =>
  writeRecord(local, keyOf(record.BookingDetails.ProcessID), record)

/** Forgets the applications that nobody comes back to. */
export function clearApplications(local: KeyStore, now: number) {
  const prefix = keyOf('')
  for (const key of local.keys().filter((key) => key.startsWith(prefix))) {
    const processId = key.slice(prefix.length)
    const { paidAt = 0 } = readBooking(local, processId)?.BookingDetails ?? {}
    if (now - paidAt < SHOWN_FOR || isPaymentOpen(local, processId, now)) continue
    local.remove(key)
    finishPayment(local, processId)
  }
}
