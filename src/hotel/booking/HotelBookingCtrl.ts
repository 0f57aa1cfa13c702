import { ReservationCtrl, stillHeld } from '@/checkout/ReservationCtrl'
import { findOrder } from '@/payment/find_orders'
import { idOf, type Order } from '@/payment/orders'
import type { PaymentBase } from '@/payment/payment_base'
import { newId } from '@/shell/request_header'
import type { Shell } from '@/shell/shell'
import { readBlockedRoom, writeBlockedRoom, type BlockedRoom } from '../booked_room'
import { askForResults, isHotelOfTab, readChosenRoom } from '../hotel_records'
import { blockRoom } from './block_room'
import { RoomBooking } from './RoomBooking'

/** From the chosen room to its payment. */
export class HotelBookingCtrl extends ReservationCtrl<BlockedRoom, RoomBooking> {
  constructor(shell: Shell) {
    super(shell, 'hotel')
  }

  start() {
    const { shell } = this
    const { platform } = shell
    const blocked = readBlockedRoom(platform)
    const order = blocked && (findOrder(shell, 'hotel', blocked.Booking_RefNo) as Order<BlockedRoom> | null)
    if (!this.isToBook(order, 'HotelSearch', isHotelOfTab(platform))) return
    const room = readChosenRoom(platform) ?? blocked?.DomHotelDetails
    if (!room) return this.leave()
    const held = stillHeld(shell, order)
    // The same room chosen once more is for the same guests.
    const { HotelId, CheckInDate } = room.SearchDetails
    const booking = new RoomBooking(shell, held ? idOf(order!) : newId(), room, held)
    this.open(booking, order, `${HotelId} ${CheckInDate}`)
  }

  protected hold(booking: RoomBooking) {
    return blockRoom(booking)
  }

  protected keep(room: BlockedRoom, base: PaymentBase) {
    return writeBlockedRoom(this.shell.platform, room, base)
  }

  protected leave() {
    askForResults(this.shell.platform.local)
    this.shell.LoadPage('HotelSearch')
  }

  /** A tap on the hotel: back to the results for another one. */
  async ChangeHotel() {
    const { contact, travellers, ordered } = this.booking!
    const { CustomerMobile = '', EmailID = '' } = this.shell.root.UserInfo ?? {}
    const isTyped =
      !ordered &&
      (contact.PaxMobileNumber !== CustomerMobile ||
        contact.EmailID !== EmailID ||
        travellers.PassengerDetail.some(({ passenger }) => passenger.First_Name || passenger.Last_Name))
    const text = 'Are you sure want change your selected Hotel?'
    if (!isTyped || (await this.shell.dialogs.ask({ text }))) this.leave()
  }
}
