import { watch } from 'vue'
import { handOver } from '@/checkout/hand_over'
import { findOrder, idOf, isBegun, isOpen, readOrder, showOrder, type Order } from '@/payment/orders'
import { isNotBought } from '@/payment/payment_road'
import { flowStep } from '@/shell/page_flow'
import { newId } from '@/shell/request_header'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { keepTyped, takeTyped, typedTravellers } from '@/travellers/typed_travellers'
import { readBlockedRoom, writeBlockedRoom, type BlockedRoom } from '../booked_room'
import { askForResults, readChosenRoom, type HotelBooking } from '../hotel_records'
import { blockRoom } from './block_room'
import { DealCodeRequest } from './HotelDeals'
import { RoomBooking, type OrderedRoom } from './RoomBooking'

const steps = ['contact', 'travellers', 'payment'] as const
type BookingStep = (typeof steps)[number]

/** From the chosen room to its payment, in three steps. */
export class HotelBookingCtrl extends Controller {
  step: BookingStep = 'contact'
  /** Nothing until it is known which room is booked. */
  booking: RoomBooking | null = null
  /** "REVIEW YOUR BOOKING" */
  reviewing = false

  constructor(private readonly shell: Shell) {
    super()
  }

  start() {
    const { shell } = this
    const { local } = shell.platform
    const step = flowStep(local)
    const blocked = readBlockedRoom(local)
    const order = blocked && (findOrder(shell, 'hotel', blocked.Booking_RefNo) as Order<BlockedRoom> | null)
    if (order && (isBegun(order) || order.endedAt)) return showOrder(shell, order)
    if (step === 'paying') return shell.LoadPage('HotelConfirmation')
    if (step !== 'choosing') return shell.LoadPage('HotelSearch')
    const room = readChosenRoom(local) ?? blocked?.DomHotelDetails
    if (!room) return this.leave()
    const isHeld = order && isOpen(order, shell.platform.now().getTime())
    this.open(room, isHeld ? order : null)
  }

  private open(room: HotelBooking, order: Order<BlockedRoom> | null) {
    const { shell } = this
    const { run } = shell.platform
    const booking = new RoomBooking(shell, order ? idOf(order) : newId(), room, order && orderedAgain(order))
    this.booking = booking
    void booking.payment.InitPG()
    // What was typed is there again after a reload, and when the same room is chosen once more.
    const { HotelId, CheckInDate } = room.SearchDetails
    const typedFor = `${HotelId} ${CheckInDate}`
    takeTyped(run, typedFor, booking)
    watch(
      () => typedTravellers(typedFor, booking),
      (typed) => keepTyped(run, typed),
      { deep: true },
    )
    watch(
      () => shell.root.UserInfo,
      () => booking.contact.takeUser(),
    )
    if (order) this.step = 'payment'
    else void booking.deals.GeneratePromoCode(DealCodeRequest(room))
  }

  /** To the step before, where everything stands as it was typed; from the first one to the results. */
  back() {
    const { booking, step } = this
    // Whoever leaves while a room is blocked does not learn of it.
    if (this.busy) return
    if (this.reviewing) this.reviewing = false
    else if (!booking || booking.ordered || step === 'contact') this.leave()
    else this.step = steps[steps.indexOf(step) - 1]!
  }

  /** "CONTINUE" and "Proceed to book" */
  BookingContinue() {
    const { contact, travellers } = this.booking!
    if (this.step === 'contact' ? contact.check() : travellers.check()) return
    this.step = steps[steps.indexOf(this.step) + 1]!
  }

  /** "Proceed" of the last step: everything once more, before the room is booked. */
  BookHotelConfirmation() {
    const { payment } = this.booking!
    if (payment.isChosen() && this.isComplete()) this.reviewing = true
  }

  /** Whether the hotel holds the room, or could: shows what is missing for that. */
  private isComplete(): boolean {
    const booking = this.booking!
    const order = this.readOrder()
    // What nobody has paid for in time is blocked anew, at the price of then.
    if (booking.ordered && !(order && isOpen(order, this.shell.platform.now().getTime())))
      booking.ordered = null
    if (booking.ordered) return true
    const missing = booking.contact.check() ? 'contact' : booking.travellers.check() ? 'travellers' : null
    if (missing) Object.assign(this, { step: missing, reviewing: false })
    return !missing
  }

  /** "Book Ticket": has the hotel hold the room, unless it does, and hands it to its payment. */
  async HotelTempBooking() {
    await this.doOnce(async () => {
      const { shell } = this
      const { local } = shell.platform
      const booking = this.booking!
      const { payment, purchase, ProcessID: processId } = booking
      const order = this.readOrder()
      // Another tab has gone further with it.
      if (order && (isBegun(order) || order.endedAt)) return showOrder(shell, order)
      if (!this.isComplete() || !(await isNotBought(shell, { flow: 'hotel', purchase, processId }))) return
      if (!(await payment.settle())) return
      booking.ordered ??= await blockRoom(booking)
      const { ordered } = booking
      if (!ordered) return
      this.reviewing = false
      await handOver(shell, 'hotel', payment, ordered, (base) => {
        const isKept = writeBlockedRoom(local, ordered.details, base)
        if (!isKept) void shell.dialogs.tellNoRoom('booking')
        return isKept
      })
    })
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

  private leave() {
    askForResults(this.shell.platform.local)
    this.shell.LoadPage('HotelSearch')
  }

  private readOrder() {
    return readOrder<BlockedRoom>(this.shell.platform.local, this.booking!.ProcessID)
  }
}

/** A room that was ordered before, to be paid for. */
function orderedAgain({ base, title, purchase, details, orderedAt }: Order<BlockedRoom>): OrderedRoom {
  const { Header, CustomerMobile, CustomerName, CustomerEmail, BookRefNo, TotalAmount } = base
  return {
    title,
    purchase,
    details: details!,
    orderedAt,
    Header,
    CustomerMobile,
    CustomerName,
    CustomerEmail,
    BookRefNo,
    TotalAmount,
  }
}
