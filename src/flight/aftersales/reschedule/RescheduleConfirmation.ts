import { hasCheckout } from '@/payment/payment_modes'
import { readPaymentData, returnedPayment } from '@/payment/payment_outcome'
import { decodeRecord } from '@/payment/payment_record'
import { readPaymentOutcome, settlePayment, type EndedPayment } from '@/payment/payment_result'
import { finishPayment } from '@/payment/running_payment'
import { InitiatePayment } from '@/payment/payment_road'
import type { ErrorHeader } from '@/shell/dialogs'
import { hundredths } from '@/shell/money'
import { Controller } from '@/shell/screen'
import { errorOf, isLoginMissing, type CallOptions } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { adoptReschedulePayment, forgetReschedulePayment } from './reschedule_payment'
import { forgetReschedule, readReschedule } from './reschedule_record'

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
export class RescheduleConfirmation extends Controller {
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

  constructor(private readonly shell: Shell) {
    super()
  }

  /** Back from the gateway: has the change confirmed once it is paid. */
  async ConfirmReschedulePGBooking() {
    const { shell } = this
    this.state = 'confirming'
    adoptReschedulePayment(shell)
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
      shell.tellProviderError(outcome)
      this.state = payment && 'unanswered'
      return
    }
    // The ticket may have changed: it is not changed again from the same flights.
    forgetReschedule(local)
    if (outcome.kind === 'noAnswer') {
      this.state = 'unanswered'
      return
    }
    forgetReschedulePayment(local, order.Booking_RefNo)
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
