import type { PaymentBase } from '@/payment/payment_base'
import { createPaymentDetails, type PaymentDetails } from '@/payment/payment_details'
import { isPaymentOpen, latestPayment, writePayment, type RunningPayment } from '@/payment/running_payment'
import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import type { CallOptions } from '@/shell/server_client'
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
  /** Of the new flights, by which the ticket shows that it has changed. */
  departures?: string[]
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

/** Number and time of every departure, by which flights are known again. */
export const departuresOf = (
  flights: { Segments: { Flight_Number: unknown; Departure_DateTime: string }[] }[],
): string[] =>
  flights.flatMap(({ Segments }) =>
    Segments.map((segment) => `${segment.Flight_Number} ${segment.Departure_DateTime.slice(0, 16)}`),
  )

/** What the agency changes a ticket for. */
export interface RescheduleOrder {
  ProcessNo: string
  AirTicketReschedulePenaltyResponse_Key: string
  Payment_Mode: 'Payment_Gateway' | 'PrePaid_Money'
  /** The gateway's own answer. */
  Payment_Data?: string
  PaymentGatewayFee: number
  /** With the gateway's fee. */
  Amount: number
  Booking_RefNo: string
  Payment_Gateway?: object
}

/** A change on its way to the agency, and on whose account the ticket is changed. */
export interface OrderedChange {
  order: RescheduleOrder
  sender: Pick<CallOptions, 'processId' | 'headerFields'>
  departures?: string[]
}

const CHANGE_PREFIX = 'RescheduleOrder_'

/** A change that the wallet pays, or nobody: kept from before it is asked for until the agency has answered. */
export const writeChange = (local: KeyStore, change: OrderedChange) =>
  writeRecord(local, CHANGE_PREFIX + change.order.Booking_RefNo, change)
export const readChange = (local: KeyStore, bookingRef: string) =>
  readRecord<OrderedChange>(local, CHANGE_PREFIX + bookingRef)
export const forgetChange = (local: KeyStore, bookingRef: string) => local.remove(CHANGE_PREFIX + bookingRef)

/** References of the bookings whose change got no answer. */
export const unansweredChanges = (local: KeyStore) =>
  local.keys().flatMap((key) => (key.startsWith(CHANGE_PREFIX) ? key.slice(CHANGE_PREFIX.length) : []))

/** Where such a change is told of. */
export const changePath = (bookingRef: string) => `flights/Reschedule=2&refno=${bookingRef}`
