/*
 * Keeps a booked application in the local store while it is paid for, under a key made from its
 * process id. The writer takes that id out of the record itself, so the reader finds it with the
 * same id, and writing again for one process replaces the earlier record.
 */
import type { PaymentDetails } from '@/payment/payment_details'
import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import type { PaxType } from '@/travellers/ages'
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
  }
  PaymentDetails: PaymentDetails
  CustomerInfo: { MobileNo: string; EmailID: string }
  /** In the order of the application. */
  travellers: { name: string; Paxtype: PaxType }[]
}

const keyOf = (processId: string) => `VI_${processId}`

export const readBooking = (local: KeyStore, processId: string) =>
  readRecord<VisaBookingRecord>(local, keyOf(processId))

/**
 * The result must be heeded: VisaPayment goes on to the payment only when the record was kept.
 */
export const writeBooking = (local: KeyStore, record: VisaBookingRecord) =>
  writeRecord(local, keyOf(record.BookingDetails.ProcessID), record)
