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
import type { FlightTicketRecord } from '../../ticket/ticket_record'
import { findCarriedOut } from '../carried_out'
import { isStillLive } from '../still_live'
import { passengerName } from '../ticket_selection'
import { dayOfDeparture, departuresOf, type TrackedChange } from './reschedule_payment'
import { forgetReschedule, readReschedule, type RescheduleFlightObject } from './reschedule_record'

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
      },
      confirm: (payment) => this.ConfirmReschedule(payment),
      once: (payment, isTapped) => this.findChanged(payment, isTapped),
      renew: async (base) => {
        const ticket = await readReschedule(shell.platform.local)
        return ticket?.RefNo !== base.BookRefNo || (await this.isStillLive(ticket)) ? base : null
      },
      chooseAgain: (base) => this.showFlights(base),
    })
  }

  /** Asked before a change is paid: whether its ticket still stands as it was chosen. */
  async isStillLive(ticket: RescheduleFlightObject): Promise<boolean> {
    const { shell } = this
    const { ProcessID: processId, RefNo, RetailerId, SubRetailerId, departures, SelectedPaxList } = ticket
    // Flights that an earlier version of the client has handed over lack them.
    if (!departures) return true
    const chosen = {
      Booking_RefNo: RefNo,
      departures,
      travellers: SelectedPaxList.map(({ PassengerID }) => PassengerID),
      processId,
      headerFields: { RetailerId, SubRetailerId },
    }
    return isStillLive(shell, chosen, () => {
      forgetReschedule(shell.platform.local)
      shell.LoadPage('History')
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
    const { BookRefNo } = payment.base
    const answer = (await this.findIn(BookRefNo, payment, isTapped)) ?? (await this.findOwnBooking(payment))
    if (answer?.state === 'confirmed') void this.tellSuccess()
    return answer
  }

  private findIn(Booking_RefNo: string, { base, details }: PaidPayment<TrackedChange>, isTapped = true) {
    return findCarriedOut(this.shell, {
      Booking_RefNo,
      isTapped,
      processId: base.Header.ProcessId,
      isDone: (ticket) => showsChange(ticket, details!),
    })
  }

  /** Whoever moves without the others gets a booking of their own: one made since then, for the new day. */
  private async findOwnBooking(payment: PaidPayment<TrackedChange>): Promise<OrderAnswer | null> {
    const { shell } = this
    const { base, details, owner, startedAt } = payment
    // Guests have no list of bookings.
    if (!owner) return null
    const now = shell.platform.now()
    // The agency may have another date than the phone.
    const StartDate = screenDate(dayjs(startedAt).subtract(1, 'day'))
    const search = { ...createSearch('range', now), StartDate }
    const answer = await shell.server.post(
      'FlightHistory/History',
      historyRequest(search, shell.isAgent ? '' : base.CustomerMobile, now),
      { bearer: true, ...onItsAccount(shell, payment) },
    )
    if (answer.kind !== 'success') {
      shell.tellAnswer(answer)
      return { state: 'unanswered' }
    }
    const days = details!.departures.map(dayOfDeparture).map(tripDate)
    for (const { Refno, TicketHistoryTrips } of readHistory(answer.data)) {
      const isMeant = Refno !== base.BookRefNo && TicketHistoryTrips.some(({ date }) => days.includes(date))
      const found = isMeant && (await this.findIn(Refno, payment))
      if (found) return found
    }
    return null
  }

  private async tellSuccess() {
    const text = 'Your flight has been successfully rescheduled...'
    await this.shell.dialogs.ask({ text, cancel: null })
    this.shell.LoadPage('home')
  }

  /** Back to the flights, where the price is asked for anew. */
  private async showFlights({ BookRefNo }: PaymentBase) {
    const { shell } = this
    const ticket = await readReschedule(shell.platform.local)
    shell.LoadPage(ticket?.RefNo === BookRefNo ? 'flights/Reschedule=1' : 'History')
  }
}

/** The new flights are on the ticket, for everybody who moves. */
function showsChange({ AirPNRDetails }: FlightTicketRecord, { departures, travellers }: TrackedChange) {
  const booked = departuresOf(AirPNRDetails.flatMap(({ Flights }) => Flights))
  const names = AirPNRDetails.flatMap(({ PAXTicketDetails }) => PAXTicketDetails.map(passengerName))
  return (
    departures.length > 0 &&
    departures.every((one) => booked.includes(one)) &&
    travellers.every((name) => names.includes(name))
  )
}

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
