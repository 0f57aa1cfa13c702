import { forItsRecord, onItsAccount, paidWith } from '@/checkout/confirm_call'
import type { OrderAnswer, OrderedProduct, PaidPayment } from '@/checkout/ordered_product'
import { readOrder, type Order } from '@/payment/orders'
import { isAtGateway } from '@/payment/payment_base'
import { toText } from '@/shell/outside_values'
import { markChoosing } from '@/shell/page_flow'
import { isLoginMissing } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { forgetTyped } from '@/travellers/typed_travellers'
import { markTicketing, writeBlockedSeats, type BlockedSeats } from '../bus_booking'
import { postBus } from '../bus_server'
import { askQueue } from './bus_history'
import { isReserved, loadTicket } from './bus_ticket'

/** What the operator has confirmed. */
export interface BusTicketing {
  Transport_PNR: string
}

/** Blocked seats from their payment to the ticket. */
export function busOrder(shell: Shell): OrderedProduct<BusTicketing, BlockedSeats> {
  const { local, run } = shell.platform

  function settle(answer: OrderAnswer<BusTicketing>): OrderAnswer<BusTicketing> {
    forgetTyped(run)
    return answer
  }

  /** A request may have been heard whose answer got lost: the ticket tells. Nothing while the seats are only held. */
  async function find(order: Order<BlockedSeats>): Promise<OrderAnswer<BusTicketing> | null> {
    const ticket = await loadTicket(shell, order.base.BookRefNo, forItsRecord(shell, order))
    const { Transport_PNR } = ticket ?? {}
    if (Transport_PNR) return settle({ state: 'confirmed', data: { Transport_PNR } })
    const isOnlyHeld = ticket && isReserved(ticket) && (await isQueued(order)) === false
    return isOnlyHeld ? null : { state: 'unanswered' }
  }

  /** Whether the agency works on the ticket, for which it has the money. Nothing when it does not say. */
  async function isQueued(order: Order): Promise<boolean | undefined> {
    const queue = await askQueue(shell, forItsRecord(shell, order))
    return queue?.some(({ Booking_RefNo }) => Booking_RefNo === order.base.BookRefNo)
  }

  return {
    flow: 'bus',
    texts: {
      confirming: 'Please wait while we are confirming your ticket with Bus.',
      confirmed: 'Booking success',
      pending: 'Your ticket is on its way',
      unanswered: 'Your ticket is not confirmed yet',
      refused: 'No ticket could be booked',
      again: 'Check again',
    },
    async confirm(order: PaidPayment<BlockedSeats>) {
      const { base } = order
      markTicketing(shell.platform, base.Header.ProcessId)
      const { Payment_Mode, ...payment } = paidWith(order)
      const answer = await postBus<Partial<BusTicketing> | null>(
        shell,
        'BusConfirmation/Ticketing',
        {
          BookingRequest: {
            Booking_RefNo: base.BookRefNo,
            Customer_Mobile: base.CustomerMobile,
            PaymentDetails: [
              {
                Currency_Code: 'INR',
                Payment_Amount: base.TotalAmount,
                Gateway_Charges: base.Gateway_Charges,
              },
            ],
          },
          Payment_Mode,
          ...payment,
        },
        onItsAccount(shell, order),
      )
      // The agency has not looked at it.
      if (isLoginMissing(answer)) {
        shell.tellAnswer(answer)
        return null
      }
      if (answer.kind === 'noAnswer') return { state: 'unanswered' }
      if (answer.kind === 'success')
        return settle({
          state: 'confirmed',
          data: { Transport_PNR: toText(answer.data?.Transport_PNR) },
        })
      // Whoever has paid is not told to pay again: the agency's staff see to the ticket.
      const isPaid = isAtGateway(base) || (await isQueued(order))
      if (isPaid) return settle({ state: 'pending', text: answer.text })
      // The wallet may have been debited: nobody is told to pay again before the agency says so.
      if (isPaid === undefined) return { state: 'unanswered', text: answer.text }
      return { state: 'refused', error: { Error_Desc: answer.text }, isUnpaid: true }
    },
    once: find,
    find,
    /** If the operator holds the seats no more, they are blocked anew there. */
    chooseAgain(base) {
      const { details } = readOrder<BlockedSeats>(local, base.Header.ProcessId)!
      writeBlockedSeats(shell.platform, details!, base)
      markChoosing(local)
      shell.LoadPage('BusBooking')
    },
  }
}
