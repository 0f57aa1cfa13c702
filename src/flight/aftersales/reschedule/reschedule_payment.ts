import type { PaymentBase } from '@/payment/payment_base'
import { createPaymentDetails, type PaymentDetails } from '@/payment/payment_details'
import { isPaymentOpen, latestPayment, writePayment, type RunningPayment } from '@/payment/running_payment'
import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import type { Shell } from '@/shell/shell'

/** What a reschedule keeps of its payment, beside the payment road's own record. */

const PAYMENT_KEY = 'FlightRescheduleObject'
const PENALTY_KEY = 'RecheduleAirKey'
const TRACK_KEY = 'PGTrackProcessNo'

/** The payment as it was started, with what came of it. */
type ReschedulePayment = PaymentBase & {
  PaymentDetails?: PaymentDetails
  /** The agency was asked to change the ticket, and may have done so. */
  ConfirmationSent?: boolean
}

/** The request on record at the agency, which travels with its payment. */
export interface TrackedChange {
  ProcessNo: string
  AirTicketReschedulePenaltyResponse_Key: string
  /** When the price was asked for, in milliseconds since 1970. */
  pricedAt: number
}

export const trackedChange = ({ Order }: PaymentBase) => Order as TrackedChange

export function writeReschedulePayment(local: KeyStore, base: PaymentBase) {
  const { ProcessNo, AirTicketReschedulePenaltyResponse_Key } = trackedChange(base)
  writeRecord(local, PAYMENT_KEY, { ...base, PaymentDetails: createPaymentDetails(base) })
  local.write(TRACK_KEY, ProcessNo)
  local.write(PENALTY_KEY, AirTicketReschedulePenaltyResponse_Key)
}

/** A payment for this booking's change that may have been taken, or that still has an end to be told. */
export function openReschedulePayment(local: KeyStore, bookingRef: string): RunningPayment | null {
  const payment = latestPayment(local, 'reschedule', bookingRef)
  return payment && isPaymentOpen(local, payment.base.Header.ProcessId) ? payment : null
}

/** Notes that the change of a booking is being confirmed. True when that was noted before. */
export function noteConfirmation(local: KeyStore, bookingRef: string): boolean {
  const record = readRecord<ReschedulePayment>(local, PAYMENT_KEY)
  if (record?.BookRefNo !== bookingRef) return false
  writeRecord(local, PAYMENT_KEY, { ...record, ConfirmationSent: true })
  return Boolean(record.ConfirmationSent)
}

/** Leaves the record of a payment for another booking. */
export function forgetReschedulePayment(local: KeyStore, bookingRef: string) {
  if (readRecord<ReschedulePayment>(local, PAYMENT_KEY)?.BookRefNo === bookingRef) local.remove(PAYMENT_KEY)
}

/** Gives the payment road a payment that an earlier version of the client began: only these records know of it. */
export function adoptReschedulePayment({ platform: { local, now } }: Shell) {
  const record = readRecord<ReschedulePayment>(local, PAYMENT_KEY)
  if (!record?.Header || latestPayment(local, 'reschedule')) return
  const { PaymentStatus, PaymentStatusDesc: text = '', PaymentData: data = '' } = record.PaymentDetails ?? {}
  const Order: TrackedChange = {
    ProcessNo: local.read(TRACK_KEY) ?? '',
    AirTicketReschedulePenaltyResponse_Key: local.read(PENALTY_KEY) ?? '',
    pricedAt: 0,
  }
  writePayment(local, {
    base: { ...record, Order },
    startedAt: now().getTime(),
    outcome: PaymentStatus === 1 ? { kind: 'paid', data, text } : undefined,
  })
}
