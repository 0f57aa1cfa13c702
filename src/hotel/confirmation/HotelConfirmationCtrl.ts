import { markRaw } from 'vue'
import { OrderResultCtrl } from '@/checkout/OrderResultCtrl'
import type { Order } from '@/payment/orders'
import type { Shell } from '@/shell/shell'
import { TicketViewer } from '@/tickets/TicketViewer'
import { roomOf, writeBlockedRoom, type BlockedRoom, type HotelTicketData } from '../booked_room'
import { changeHotelRecord, readHotelRecord } from '../hotel_records'
import { loadVoucher, voucherTickets, type HotelVoucher } from '../voucher/hotel_voucher'
import { hotelOrder } from './hotel_order'

/** What became of a room's payment and booking. */
export class HotelConfirmationCtrl extends OrderResultCtrl<HotelTicketData, BlockedRoom> {
  readonly tickets: TicketViewer
  /** What the dialog shows. */
  voucher: HotelVoucher | null = null
  /** Nothing of an earlier booking once another hotel has been opened. */
  room: BlockedRoom | null = null

  constructor(shell: Shell) {
    super(shell, hotelOrder(shell), 'HotelSearch')
    this.tickets = new TicketViewer(shell)
  }

  protected take(order: Order<BlockedRoom>) {
    const { platform } = this.shell
    // Home has removed the record, and the order has the room only until it ends.
    if (order.details && !readHotelRecord(platform)) writeBlockedRoom(platform, order.details, order.base)
    const room = roomOf(platform, order)
    this.room = room && markRaw(room)
  }

  protected forget() {
    changeHotelRecord(this.shell.platform, this.order.payment!.base.BookRefNo, null)
  }

  /** "View ticket" */
  async OpenTicket() {
    const { BookRefNo, CustomerMobile, Header } = this.order.payment!.base
    const voucher = await loadVoucher(this.shell, BookRefNo, {
      processId: Header.ProcessId,
      headerFields: { CustomerMobileNumber: CustomerMobile },
    })
    if (!voucher) return
    this.voucher = voucher
    this.tickets.show(voucherTickets(voucher))
  }
}
