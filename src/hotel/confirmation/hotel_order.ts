/*
 * Supplies the checkout with the hotel's texts and with the calls that turn a paid, blocked room
 * into a booked one. confirm sends the booking, and find reads the voucher to learn what became of
 * an earlier request. Both pass their outcome through settle, which keeps the record of the room
 * in step. A null from either means that nothing has been booked yet, so the request may still be
 * sent.
 */
import { forItsRecord, onItsAccount, paidWith } from '@/checkout/confirm_call'
import type { OrderAnswer, OrderedProduct, PaidPayment } from '@/checkout/ordered_product'
import { readOrder, type Order } from '@/payment/orders'
import { markChoosing } from '@/shell/page_flow'
import { toText } from '@/shell/outside_values'
import { errorOf, isLoginMissing } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { forgetTyped } from '@/travellers/typed_travellers'
import { noteRoom, writeBlockedRoom, type BlockedRoom, type HotelTicketData } from '../booked_room'
import { BOOKED, loadVoucher, RESERVED } from '../voucher/hotel_voucher'

/** The agency's word for a payment that did not succeed. */
const NOT_PAID = '3'

const pending = 'Booking Pending'

/** A blocked room from its payment to the hotel's confirmation. */
export function hotelOrder(shell: Shell): OrderedProduct<HotelTicketData, BlockedRoom> {
  const { platform } = shell
  const { local, run } = platform

  /** How the booking stands, in its record, too. */
  function settle(reference: string, answer: OrderAnswer<HotelTicketData>): OrderAnswer<HotelTicketData> {
    // Only a confirmed room gets Status 1 and its ticket data; pending and unanswered share Status
    // 2.
    if (answer.state === 'confirmed') noteRoom(platform, reference, { Status: 1, TicketData: answer.data })
    else noteRoom(platform, reference, { Status: 2 })
    // The typed names go only once an answer is settled. After a refused payment or a missing
    // login they stay, because the room can still be paid for.
    forgetTyped(run)
    return answer
  }

  /** A request may have been heard whose answer got lost: the voucher tells. Nothing while the room is only held. */
  async function find(order: Order<BlockedRoom>): Promise<OrderAnswer<HotelTicketData> | null> {
    const { base } = order
    const voucher = await loadVoucher(shell, base.BookRefNo, forItsRecord(shell, order))
    // Without a voucher Supplier_Refno is undefined, not empty, so the last line gives
    // 'unanswered'. Failing to read the voucher thus never counts as leave to book again.
    const { Booking_RefNo = '', Supplier_Refno, Ticket_Status_Id } = voucher ?? {}
    if (Supplier_Refno && Ticket_Status_Id === BOOKED)
      return settle(base.BookRefNo, { state: 'confirmed', data: { Booking_RefNo, Supplier_Refno } })
    return Supplier_Refno === '' && Ticket_Status_Id === RESERVED ? null : { state: 'unanswered' }
  }

  return {
    flow: 'hotel',
    texts: {
      confirming: 'Please wait while we are confirming your Booking with Hotel.',
      confirmed: 'Booking Confirmed',
      pending,
      unanswered: pending,
      refused: 'Payment Failure',
      again: 'Check again',
    },
    async confirm(order: PaidPayment<BlockedRoom>) {
      const { base, details } = order
      const answer = await shell.server.post<HotelTicketData | null>(
        'HotelConfirmation/Booking',
        {
          Booking_RefNo: base.BookRefNo,
          Search_Key: details!.DomHotelDetails.Search_Key,
          ...paidWith(order),
        },
        onItsAccount(shell, order),
      )
      // The agency has not looked at it.
      if (isLoginMissing(answer)) {
        shell.tellAnswer(answer)
        return null
      }
      if (answer.kind === 'noAnswer') return settle(base.BookRefNo, { state: 'unanswered' })
      // Returned without settle, so the record keeps its Status and the room can be paid for
      // again.
      if (answer.kind === 'refused' && answer.status === NOT_PAID)
        return { state: 'refused', error: errorOf(answer), isUnpaid: true }
      const { Supplier_Refno, Booking_RefNo, Response_Header } = (answer.data ?? {}) as HotelTicketData
      if (answer.kind === 'success' && Supplier_Refno && Booking_RefNo)
        return settle(base.BookRefNo, { state: 'confirmed', data: answer.data! })
      // Whatever is left is pending, even a refusal for another reason or a success that lacks one
      // of the two numbers: the payment may stand, so it must not be called failed.
      return settle(base.BookRefNo, { state: 'pending', text: toText(Response_Header?.Error_Desc) })
    },
    once: find,
    find,
    /** If the hotel holds the room no more, it is booked anew there. */
    chooseAgain(base) {
      // The order must still be stored with its details. They are written back as the room's
      // record before the page loads, since the booking screen starts from there.
      const { details } = readOrder<BlockedRoom>(local, base.Header.ProcessId)!
      writeBlockedRoom(platform, details!, base)
      markChoosing(local)
      shell.LoadPage('HotelBooking')
    },
  }
}
