import { orderAnswer, PaidOrder, type OrderAnswer, type PaidPayment } from '@/checkout/PaidOrder'
import type { PaymentBase } from '@/payment/payment_base'
import { hundredths } from '@/shell/money'
import { Controller } from '@/shell/screen'
import { isLoginMissing, type CallOptions } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import {
  adoptReschedulePayment,
  forgetReschedulePayment,
  noteConfirmation,
  trackedChange,
} from './reschedule_payment'
import { forgetReschedule, readReschedule } from './reschedule_record'

/** What the agency changes a ticket for. */
interface RescheduleOrder {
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

/** On whose account the ticket is changed. */
type Sender = Pick<CallOptions, 'processId' | 'headerFields'>

/** The last step of a reschedule, and the truth about one that has not come so far. */
export class RescheduleConfirmation extends Controller {
  readonly order: PaidOrder
  /** Of the booking that changes. */
  Booking_RefNo = ''
  /** What the wallet pays, or nobody. */
  private unpaid: [RescheduleOrder, Sender] | null = null
  private isAsked = false

  constructor(private readonly shell: Shell) {
    super()
    this.order = new PaidOrder(shell, {
      flow: 'reschedule',
      texts: {
        confirming: 'Your new flight is being confirmed',
        confirmed: 'Your new flight is confirmed',
        unanswered: 'Payment received, new flight not yet confirmed',
        again: 'Confirm the new flight',
        refused: 'Your new flight could not be confirmed',
      },
      confirm: async (payment) => (payment ? this.confirmPaid(payment) : this.confirm(...this.unpaid!)),
      renew: (base) => this.renew(base),
      chooseAgain: (base) => this.showFlights(base),
    })
  }

  /** Back from the gateway: has the change confirmed once it is paid. */
  async ConfirmReschedulePGBooking() {
    adoptReschedulePayment(this.shell)
    await this.order.arrive()
    if (!this.order.state) this.shell.LoadPage('home')
  }

  /** Has the ticket changed without a payment at a gateway. */
  ConfirmReschedule(order: RescheduleOrder, sender: Sender) {
    this.unpaid = [order, sender]
    return this.order.confirm()
  }

  /** By this the agency's staff find the change. */
  get ProcessNo() {
    const { payment } = this.order
    return payment ? trackedChange(payment.base).ProcessNo : this.unpaid?.[0].ProcessNo
  }

  /** What has been sent before is sent again only by a tap. */
  private confirmPaid(payment: PaidPayment): OrderAnswer | Promise<OrderAnswer | null> {
    const isSent = noteConfirmation(this.shell.platform.local, payment.base.BookRefNo)
    const isOld = isSent && !this.isAsked
    this.isAsked = true
    return isOld ? { state: 'unanswered' } : this.confirm(...paidOrder(payment))
  }

  private async confirm(order: RescheduleOrder, sender: Sender): Promise<OrderAnswer | null> {
    const { shell } = this
    const { local } = shell.platform
    const { ProcessNo, AirTicketReschedulePenaltyResponse_Key, ...paid } = order
    this.Booking_RefNo = order.Booking_RefNo
    const outcome = await shell.server.post(
      'FlightHistory/AirTicketRescheduleConfirmation',
      {
        lobjAirTicketRescheudleConfirmationRequest: { ProcessNo, AirTicketReschedulePenaltyResponse_Key },
        ...paid,
      },
      { ...sender, bearer: true },
    )
    if (isLoginMissing(outcome)) shell.tellProviderError(outcome)
    // The ticket may have changed: it is not changed again from the same flights.
    else forgetReschedule(local)
    const answer = orderAnswer(outcome)
    if (answer && answer.state !== 'unanswered') forgetReschedulePayment(local, order.Booking_RefNo)
    if (answer?.state === 'confirmed') void this.tellSuccess()
    return answer
  }

  private async tellSuccess() {
    const text = 'Your flight has been successfully rescheduled...'
    await this.shell.dialogs.ask({ text, cancel: null })
    this.shell.LoadPage('home')
  }

  /** The same payment again, as long as its price holds. */
  private async renew(base: PaymentBase): Promise<PaymentBase | null> {
    const { platform, Config } = this.shell
    const age = platform.now().getTime() - trackedChange(base).pricedAt
    if (age <= Config.MaximumTime * 60_000) return base
    await this.order.chooseAgain()
    return null
  }

  /** Back to the flights, where the price is asked for anew. */
  private async showFlights({ BookRefNo }: PaymentBase) {
    const { shell } = this
    const { local } = shell.platform
    forgetReschedulePayment(local, BookRefNo)
    const ticket = await readReschedule(local)
    shell.LoadPage(ticket?.RefNo === BookRefNo ? 'flights/Reschedule=1' : 'History')
  }
}

/** The change that a payment was made for, on the account that it names. */
function paidOrder({ base, outcome }: PaidPayment): [RescheduleOrder, Sender] {
  const { ProcessId: processId, RetailerId, SubRetailerId } = base.Header
  const { ProcessNo, AirTicketReschedulePenaltyResponse_Key } = trackedChange(base)
  const order: RescheduleOrder = {
    ProcessNo,
    AirTicketReschedulePenaltyResponse_Key,
    Payment_Mode: 'Payment_Gateway',
    Payment_Data: outcome.data,
    PaymentGatewayFee: base.Gateway_Charges,
    Amount: hundredths(Number(base.TotalAmount) + base.Gateway_Charges),
    Booking_RefNo: base.BookRefNo,
    Payment_Gateway: base.PGInfo,
  }
  return [order, { processId, headerFields: { RetailerId, SubRetailerId } }]
}
