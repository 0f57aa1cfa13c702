import type { PaymentBase } from '@/checkout/payment_base'
import { hasCheckout } from '@/checkout/payment_modes'
import { readPaymentData, returnedPayment } from '@/checkout/payment_outcome'
import { decodeRecord } from '@/checkout/payment_record'
import { readPaymentOutcome, settlePayment, type EndedPayment } from '@/checkout/payment_result'
import { finishPayment, latestPayment, writePayment } from '@/checkout/running_payment'
import { InitiatePayment } from '@/payment/payment_road'
import { readRecord } from '@/platform/storage'
import type { ErrorHeader } from '@/shell/dialogs'
import { hundredths } from '@/shell/money'
import type { CallOptions } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { errorOf, isLoginMissing, tellRefusal } from './refusals'
import { forgetReschedule, readReschedule } from './reschedule_record'

/** The payment start record with the payment's details. */
export const PAYMENT_KEY = 'FlightRescheduleObject'
/** What names a reschedule towards the server. */
export const PENALTY_KEY = 'RecheduleAirKey'
export const TRACK_KEY = 'PGTrackProcessNo'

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

/** The last step of a reschedule, and the truth about one that has not come so far. */
export class RescheduleConfirmation {
  /**
   * "unpaid": its payment is not confirmed. "unanswered": nobody knows yet whether the ticket has changed.
   * "refused": it has not. Nothing while there is nothing to tell.
   */
  state: 'confirming' | 'confirmed' | 'unpaid' | 'unanswered' | 'refused' | null = null
  /** The payment at a gateway; the wallet and a change without a price have none. */
  payment: EndedPayment | null = null
  error: ErrorHeader | null = null
  /** Of the booking that changes. */
  Booking_RefNo = ''
  /** Another payment is under way. */
  busy = false

  constructor(private readonly shell: Shell) {}

  /** Back from the gateway: has the change confirmed once it is paid. */
  async ConfirmReschedulePGBooking() {
    const { shell } = this
    this.state = 'confirming'
    adoptPayment(shell)
    const returned = returnedPayment(shell.href)
    const payment = await readPaymentOutcome(shell, 'reschedule')
    if (!payment) return shell.LoadPage('home')
    this.payment = payment
    const { base, outcome } = payment
    if (outcome.kind !== 'paid') {
      this.state = 'unpaid'
      return
    }
    // A checkout's result that comes in the address is wanted whole.
    if (returned && hasCheckout(base.PGInfo) && dataOf(returned) === outcome.data) {
      outcome.data = decodeRecord(returned)
      settlePayment(shell.platform.local, payment, outcome)
    }
    const { ProcessId: processId, RetailerId, SubRetailerId } = base.Header
    const { ProcessNo, AirTicketReschedulePenaltyResponse_Key } = base.Reschedule!
    await this.ConfirmReschedule(
      {
        ProcessNo,
        AirTicketReschedulePenaltyResponse_Key,
        Payment_Mode: 'Payment_Gateway',
        Payment_Data: outcome.data,
        PaymentGatewayFee: base.Gateway_Charges,
        Amount: hundredths(Number(base.TotalAmount) + base.Gateway_Charges),
        Booking_RefNo: base.BookRefNo,
        Payment_Gateway: base.PGInfo,
      },
      { processId, headerFields: { RetailerId, SubRetailerId } },
    )
  }

  /** Has the ticket changed. A payment stays on record until the agency has answered. */
  async ConfirmReschedule(order: RescheduleOrder, sender: Pick<CallOptions, 'processId' | 'headerFields'>) {
    const { shell, payment } = this
    const { local } = shell.platform
    const { ProcessNo, AirTicketReschedulePenaltyResponse_Key, ...paid } = order
    this.state = 'confirming'
    this.Booking_RefNo = order.Booking_RefNo
    const outcome = await shell.server.post(
      'FlightHistory/AirTicketRescheduleConfirmation',
      {
        lobjAirTicketRescheudleConfirmationRequest: { ProcessNo, AirTicketReschedulePenaltyResponse_Key },
        ...paid,
      },
      { ...sender, bearer: true },
    )
    if (isLoginMissing(outcome)) {
      tellRefusal(shell, outcome)
      this.state = payment && 'unanswered'
      return
    }
    // The ticket may have changed: it is not changed again from the same flights.
    forgetReschedule(local)
    if (outcome.kind === 'noAnswer') {
      this.state = 'unanswered'
      return
    }
    if (readRecord<PaymentBase>(local, PAYMENT_KEY)?.BookRefNo === order.Booking_RefNo)
      local.remove(PAYMENT_KEY)
    if (payment) finishPayment(local, payment.base.Header.ProcessId)
    if (outcome.kind === 'success') {
      this.state = 'confirmed'
      await shell.dialogs.ask({ text: 'Your flight has been successfully rescheduled...', cancel: null })
      return shell.LoadPage('home')
    }
    this.error = errorOf(outcome)
    this.state = 'refused'
  }

  /** The same payment again, as long as its price holds. */
  async RetryPayment() {
    const { shell, payment } = this
    const { base } = payment!
    const age = shell.platform.now().getTime() - base.Reschedule!.pricedAt
    if (age > shell.Config.MaximumTime * 60_000) return this.chooseAgain()
    this.busy = true
    const outcome = await InitiatePayment(shell, base)
    this.busy = false
    if (outcome) await this.ConfirmReschedulePGBooking()
  }

  /** Back to the flights, where the price is asked for anew. */
  async chooseAgain() {
    const { shell, payment } = this
    const ticket = await readReschedule(shell.platform.local)
    const isKept = ticket?.RefNo === payment!.base.BookRefNo
    shell.LoadPage(isKept ? 'flights/Reschedule=1' : 'History')
  }
}

const dataOf = (returned: string) => {
  const outcome = readPaymentData(returned)
  return outcome.kind === 'paid' && outcome.data
}

/** A payment that an earlier version of the client has begun is known by the reschedule's own records alone. */
function adoptPayment({ platform: { local, now } }: Shell) {
  const record = readRecord<PaymentBase & { PaymentDetails?: StoredResult }>(local, PAYMENT_KEY)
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

interface StoredResult {
  PaymentStatus?: number
  PaymentStatusDesc?: string
  PaymentData?: string
}
