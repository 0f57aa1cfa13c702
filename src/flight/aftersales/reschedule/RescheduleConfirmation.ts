import dayjs from 'dayjs'
import { onItsAccount, orderAnswer } from '@/checkout/confirm_call'
import type { OrderAnswer, PaidPayment } from '@/checkout/ordered_product'
import { PaidOrder } from '@/checkout/PaidOrder'
import { isAtGateway, type PaymentBase } from '@/payment/payment_base'
import { noGateway } from '@/payment/payment_modes'
import { screenDate } from '@/shell/dates'
import { hundredths } from '@/shell/money'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { createSearch, historyRequest, readHistory, tripDate } from '../../history/history_list'
import { loadTicket, type FlightTicketRecord } from '../../ticket/ticket_record'
import { findCarriedOut } from '../carried_out'
import { areFlown, isAsChosen } from '../chosen_flights'
import { passengerName } from '../ticket_selection'
import { dayOfDeparture, isStillChangeable, type TrackedChange } from './reschedule_payment'
import { forgetReschedule, readReschedule } from './reschedule_record'

/** The last step of a reschedule, and the truth about one that has not come so far. */
export class RescheduleConfirmation extends Controller {
  readonly order: PaidOrder<unknown, TrackedChange>

  constructor(private readonly shell: Shell) {
    super()
    this.order = new PaidOrder(shell, {
      flow: 'reschedule',
      texts: {
        confirming: 'Your new flight is being confirmed',
        confirmed: 'Your new flight is confirmed',
        unanswered: 'Your new flight is not confirmed yet',
        again: 'Confirm the new flight',
        refused: 'Your new flight could not be confirmed',
        choose: 'Choose your new flight',
      },
      confirm: (payment) => this.ConfirmReschedule(payment),
      once: (payment, isTapped) => this.findChanged(payment, isTapped),
      renew: async (base) => {
        const order = this.order.payment!
        const isSound = await isStillChangeable(shell, {
          Booking_RefNo: base.BookRefNo,
          chosen: order.details?.chosen,
          again: base.Header.ProcessId,
          ...onItsAccount(shell, order),
        })
        return isSound ? base : null
      },
      chooseAgain: (base) => this.showFlights(base),
    })
  }

  /** Back from the payment, by gateway or wallet: has the change confirmed once it is paid. */
  async ConfirmReschedulePGBooking(of?: string) {
    await this.order.arrive(of)
    if (!this.order.state) this.shell.LoadPage('home')
  }

  /** Of the booking that changes. */
  get Booking_RefNo() {
    return this.order.payment?.base.BookRefNo ?? ''
  }

  /** By this the agency's staff find the change. */
  get ProcessNo() {
    return this.order.payment?.details?.ProcessNo
  }

  private async ConfirmReschedule(payment: PaidPayment<TrackedChange>): Promise<OrderAnswer | null> {
    const { shell } = this
    const { ProcessNo, AirTicketReschedulePenaltyResponse_Key } = payment.details!
    const outcome = await shell.server.post(
      'FlightHistory/AirTicketRescheduleConfirmation',
      {
        lobjAirTicketRescheudleConfirmationRequest: { ProcessNo, AirTicketReschedulePenaltyResponse_Key },
        ...paidFor(payment),
      },
      { bearer: true, ...onItsAccount(shell, payment) },
    )
    const answer = orderAnswer(outcome)
    // The ticket may have changed: it is not changed again from the same flights.
    if (answer) forgetReschedule(shell.platform.local)
    else shell.tellProviderError(outcome)
    if (answer?.state === 'confirmed') void this.tellSuccess()
    return answer
  }

  private async findChanged(payment: PaidPayment<TrackedChange>, isTapped: boolean) {
    const { shell } = this
    const { base, details } = payment
    const answer = await findCarriedOut(shell, {
      Booking_RefNo: base.BookRefNo,
      isTapped,
      ...onItsAccount(shell, payment),
      isDone: async (ticket) => {
        const { chosen } = details!
        const isThere = showsChange(ticket, details!) || (await this.hasOwnBooking(payment))
        // The old flight has to agree: a namesake may have booked the new one, or the old one have been cancelled.
        return chosen && isAsChosen(ticket, chosen) === isThere ? null : isThere
      },
    })
    if (answer?.state === 'confirmed') void this.tellSuccess()
    return answer
  }

  /**
   * Whoever moves without the others gets a booking of their own: one made since then, for the new day. Nothing when not
   * all of those can be read.
   */
  private async hasOwnBooking(payment: PaidPayment<TrackedChange>): Promise<boolean | null> {
    const { shell } = this
    const { base, details, startedAt } = payment
    const options = onItsAccount(shell, payment)
    const now = shell.platform.now()
    // The agency may have another date than the phone.
    const StartDate = screenDate(dayjs(startedAt).subtract(1, 'day'))
    const search = { ...createSearch('range', now), StartDate }
    const answer = await shell.server.post(
      'FlightHistory/History',
      historyRequest(search, shell.isAgent ? '' : base.CustomerMobile, now),
      { bearer: true, ...options },
    )
    if (answer.kind !== 'success') {
      shell.tellAnswer(answer)
      return null
    }
    const days = details!.departures.map(dayOfDeparture).map(tripDate)
    const tickets = await Promise.all(
      readHistory(answer.data)
        .filter(({ Refno }) => Refno !== base.BookRefNo)
        .filter(({ TicketHistoryTrips }) => TicketHistoryTrips.some(({ date }) => days.includes(date)))
        .map(({ Refno }) => loadTicket(shell, Refno, { ...options, Fare_Option: 0, quiet: true })),
    )
    if (tickets.some((ticket) => ticket && showsChange(ticket, details!))) return true
    return tickets.includes(null) ? null : false
  }

  private async tellSuccess() {
    const text = 'Your flight has been successfully rescheduled...'
    await this.shell.dialogs.ask({ text, cancel: null })
    this.shell.LoadPage('home')
  }

  /** Back to the flights, where the price is asked for anew. */
  private async showFlights({ BookRefNo }: PaymentBase) {
    const { shell } = this
    if (shell.platform.now().getTime() >= this.order.payment!.lapsesAt)
      await shell.dialogs.tell('This price is too old to be paid. Please choose your new flight again.')
    const ticket = await readReschedule(shell.platform.local)
    shell.LoadPage(ticket?.RefNo === BookRefNo ? 'flights/Reschedule=1' : 'History')
  }
}

/** Everybody who moves is on the new flights. */
const showsChange = (ticket: FlightTicketRecord, change: TrackedChange) =>
  change.departures.length > 0 && areFlown(ticket, change, passengerName)

/** How a change was paid for. Where nothing is due there is no gateway to name. */
function paidFor({ base, outcome }: PaidPayment) {
  const atGateway = isAtGateway(base)
  const Amount = hundredths(Number(base.TotalAmount) + base.Gateway_Charges)
  return {
    Payment_Mode: atGateway ? 'Payment_Gateway' : 'PrePaid_Money',
    Payment_Data: atGateway ? outcome.data : undefined,
    PaymentGatewayFee: base.Gateway_Charges,
    Amount,
    Booking_RefNo: base.BookRefNo,
    Payment_Gateway: atGateway ? base.PGInfo : Amount > 0 ? noGateway : undefined,
  }
}
