import { orderAnswer, PaidOrder, type OrderAnswer, type PaidPayment } from '@/checkout/PaidOrder'
import type { PaymentBase } from '@/payment/payment_base'
import { hundredths } from '@/shell/money'
import { Controller } from '@/shell/screen'
import { isLoginMissing } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { OrderOnce } from '../OrderOnce'
import {
  adoptReschedulePayment,
  departuresOf,
  forgetChange,
  forgetReschedulePayment,
  noteConfirmation,
  readChange,
  trackedChange,
  writeChange,
  type OrderedChange,
  type RescheduleOrder,
} from './reschedule_payment'
import { forgetReschedule, readReschedule } from './reschedule_record'

/** The last step of a reschedule, and the truth about one that has not come so far. */
export class RescheduleConfirmation extends Controller {
  readonly order: PaidOrder
  /** Of the booking that changes. */
  Booking_RefNo = ''
  /** What the wallet pays, or nobody. */
  private unpaid: OrderedChange | null = null
  private readonly once: OrderOnce

  constructor(private readonly shell: Shell) {
    super()
    this.once = new OrderOnce(shell)
    this.order = new PaidOrder(shell, {
      flow: 'reschedule',
      texts: {
        confirming: 'Your new flight is being confirmed',
        confirmed: 'Your new flight is confirmed',
        unanswered: 'Payment received, new flight not yet confirmed',
        again: 'Confirm the new flight',
        refused: 'Your new flight could not be confirmed',
      },
      confirm: (payment) => this.confirm(payment),
      renew: (base) => this.renew(base),
      chooseAgain: (base) => this.showFlights(base),
    })
  }

  /** Back from the gateway: has the change confirmed once it is paid. Or tells of a booking's change that got no answer. */
  async ConfirmReschedulePGBooking(of?: string) {
    const { shell, order } = this
    this.unpaid = of ? readChange(shell.platform.local, of) : null
    if (this.unpaid) return order.confirm()
    adoptReschedulePayment(shell)
    await order.arrive()
    if (!order.state) shell.LoadPage('home')
  }

  /** Has the ticket changed without a payment at a gateway. */
  async ConfirmReschedule(change: OrderedChange) {
    this.unpaid = change
    await this.order.confirm()
  }

  /** By this the agency's staff find the change. */
  get ProcessNo() {
    const { payment } = this.order
    return payment ? trackedChange(payment.base).ProcessNo : this.unpaid?.order.ProcessNo
  }

  private async confirm(payment: PaidPayment | null): Promise<OrderAnswer | null> {
    const { local } = this.shell.platform
    const change = payment ? paidChange(payment) : this.unpaid!
    const { order, sender, departures = [] } = change
    const { Booking_RefNo } = order
    this.Booking_RefNo = Booking_RefNo
    const isSent = payment
      ? noteConfirmation(local, Booking_RefNo)
      : Boolean(readChange(local, Booking_RefNo))
    const answer = await this.once.confirm({
      Booking_RefNo,
      isSent,
      processId: sender.processId,
      isDone: ({ AirPNRDetails }) => {
        const booked = departuresOf(AirPNRDetails.flatMap(({ Flights }) => Flights))
        return departures.length > 0 && departures.every((one) => booked.includes(one))
      },
      send: () => this.send(change, isSent),
    })
    if (answer && answer.state !== 'unanswered') {
      forgetReschedulePayment(local, Booking_RefNo)
      forgetChange(local, Booking_RefNo)
    }
    if (answer?.state === 'confirmed') void this.tellSuccess()
    return answer
  }

  private async send({ order, sender, departures }: OrderedChange, isSent: boolean) {
    const { shell } = this
    const { local } = shell.platform
    const { ProcessNo, AirTicketReschedulePenaltyResponse_Key, ...paid } = order
    const isUnpaid = order.Payment_Mode === 'PrePaid_Money'
    if (isUnpaid && !writeChange(local, { order, sender, departures })) {
      void shell.dialogs.tellNoRoom('payment')
      return null
    }
    const outcome = await shell.server.post(
      'FlightHistory/AirTicketRescheduleConfirmation',
      {
        lobjAirTicketRescheudleConfirmationRequest: { ProcessNo, AirTicketReschedulePenaltyResponse_Key },
        ...paid,
      },
      { ...sender, bearer: true },
    )
    if (!isLoginMissing(outcome)) {
      // The ticket may have changed: it is not changed again from the same flights.
      forgetReschedule(local)
      return orderAnswer(outcome)
    }
    shell.tellProviderError(outcome)
    if (isSent) return { state: 'unanswered' } as const
    // Nothing has happened: what was never ordered can be ordered anew.
    forgetChange(local, order.Booking_RefNo)
    return null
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
function paidChange({ base, outcome }: PaidPayment): OrderedChange {
  const { ProcessId: processId, RetailerId, SubRetailerId } = base.Header
  const { ProcessNo, AirTicketReschedulePenaltyResponse_Key, departures } = trackedChange(base)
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
  return { order, sender: { processId, headerFields: { RetailerId, SubRetailerId } }, departures }
}
