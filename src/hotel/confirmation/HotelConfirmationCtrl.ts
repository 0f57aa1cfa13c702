import { markRaw } from 'vue'
import { PaidOrder } from '@/checkout/PaidOrder'
import { findOrder, idOf, isOfTab, readOrder, unmarkTab, type Order } from '@/payment/orders'
import { markShown } from '@/shell/page_flow'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { TicketViewer } from '@/tickets/TicketViewer'
import { roomOf, type BlockedRoom, type HotelTicketData } from '../booked_room'
import { HOTEL_KEY } from '../hotel_records'
import { loadVoucher, voucherTickets, type HotelVoucher } from '../voucher/hotel_voucher'
import { hotelOrder, payRoom } from './hotel_order'

/** What became of a room's payment and booking. */
export class HotelConfirmationCtrl extends Controller {
  readonly order: PaidOrder<HotelTicketData, BlockedRoom>
  readonly tickets: TicketViewer
  /** What the dialog shows. */
  voucher: HotelVoucher | null = null
  /** Nothing of an earlier booking once another hotel has been opened. */
  room: BlockedRoom | null = null

  constructor(private readonly shell: Shell) {
    super()
    this.order = new PaidOrder(shell, hotelOrder(shell))
    this.tickets = new TicketViewer(shell)
  }

  async start() {
    const { shell } = this
    const { local } = shell.platform
    const order = findOrder(shell, 'hotel') as Order<BlockedRoom> | null
    // A result that was left is not shown again by itself.
    if (!order || (order.endedAt && !isOfTab(shell, order))) return shell.LoadPage('HotelSearch')
    if (!order.startedAt) return payRoom(shell, order)
    const room = roomOf(local, order)
    this.room = room && markRaw(room)
    markShown(local)
    await this.order.arrive(idOf(order))
  }

  back() {
    this.BacktoHotel()
  }

  /** What was paid, with the gateway's charge. */
  get TotalBookingCost() {
    const { TotalAmount, Gateway_Charges } = this.order.payment!.base
    return Number(TotalAmount) + Gateway_Charges
  }

  /** "View ticket" */
  async OpenTicket() {
    const { shell } = this
    const { BookRefNo, CustomerMobile, Header } = this.order.payment!.base
    const voucher = await loadVoucher(shell, BookRefNo, {
      processId: Header.ProcessId,
      headerFields: { CustomerMobileNumber: CustomerMobile },
    })
    if (!voucher) return
    this.voucher = voucher
    this.tickets.show(voucherTickets(voucher))
  }

  /** To the search, for another stay. What is done leaves nothing private behind. */
  BacktoHotel() {
    const { shell, order } = this
    const { local } = shell.platform
    if (order.payment && readOrder(local, idOf(order.payment))?.endedAt) {
      local.remove(HOTEL_KEY)
      unmarkTab(shell)
    }
    shell.LoadPage('HotelSearch')
  }
}
