import type { PaymentBase } from '@/payment/payment_base'
import { isPaymentOpen, latestPayment, writePayment, type RunningPayment } from '@/payment/running_payment'
import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import type { Shell } from '@/shell/shell'

/** What a reschedule keeps of its payment, beside the payment road's own record. */

const PAYMENT_KEY = 'FlightRescheduleObject'
const PENALTY_KEY = 'RecheduleAirKey'
const TRACK_KEY = 'PGTrackProcessNo'

/** The payment as it was started, with what came of it. */
type ReschedulePayment = PaymentBase & {
  PaymentDetails?: { PaymentStatus: number; PaymentStatusDesc?: string; PaymentData: string }
}

export function writeReschedulePayment(local: KeyStore, base: PaymentBase) {
  const { PGInfo, Gateway_Charges, PaymentKey, PaymentBiller, Reschedule } = base
  const PaymentDetails = {
    PaymentMode: 'Payment_Gateway',
    PaymentStatus: 0,
    PaymentData: '',
    PaymentGateway: PGInfo,
    Gateway_Charges,
    PaymentKey,
    PaymentBiller,
    Service_AddOn: 0,
    isRedirect: PGInfo.isRedirect,
  }
  writeRecord(local, PAYMENT_KEY, { ...base, PaymentDetails })
  local.write(TRACK_KEY, Reschedule!.ProcessNo)
  local.write(PENALTY_KEY, Reschedule!.AirTicketReschedulePenaltyResponse_Key)
}

/** A payment for this booking's change that may have been taken, or that still has an end to be told. */
export function openReschedulePayment(local: KeyStore, bookingRef: string): RunningPayment | null {
  const payment = latestPayment(local, 'reschedule', bookingRef)
  return payment && isPaymentOpen(local, payment.base.Header.ProcessId) ? payment : null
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
  const Reschedule = {
    ProcessNo: local.read(TRACK_KEY) ?? '',
    AirTicketReschedulePenaltyResponse_Key: local.read(PENALTY_KEY) ?? '',
    pricedAt: 0,
  }
  writePayment(local, {
    base: { ...record, Reschedule },
    startedAt: now().getTime(),
    outcome: PaymentStatus === 1 ? { kind: 'paid', data, text } : undefined,
  })
}
