import { watch } from 'vue'
import { openGstDetails } from '@/account/account_dialogs'
import { handOver } from '@/checkout/hand_over'
import { isBegun, isOpen, readOrder, showOrder, type Order } from '@/payment/orders'
import { isNotBought } from '@/payment/payment_road'
import { AwaitedDialog } from '@/shell/AwaitedDialog'
import { longDate } from '@/shell/dates'
import { flowStep } from '@/shell/page_flow'
import { gstNumber } from '@/shell/request_header'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { keepTyped, takeTyped, typedTravellers } from '@/travellers/typed_travellers'
import { readChosenSeats, writeBlockedSeats, type BlockedSeats } from '../bus_booking'
import { openResults } from '../search/kept_search'
import { blockSeats, orderedSeats } from './block_seats'
import type { BusFares } from './bus_fares'
import { DealCodeRequest } from './BusDeals'
import { SeatBooking, type OrderedSeats } from './SeatBooking'

const steps = ['contact', 'passengers', 'payment'] as const
type BookingStep = (typeof steps)[number]

/** From the chosen seats to their payment, in three steps. */
export class BusBookingCtrl extends Controller {
  step: BookingStep = 'contact'
  /** Nothing until it is known what is booked. */
  booking: SeatBooking | null = null
  /** "REVIEW YOUR BOOKING" */
  reviewing = false
  /** "Updated Fare": about the fares that were on show before. */
  readonly fareChange = new AwaitedDialog<BusFares>()
  ApplyGST = false

  constructor(private readonly shell: Shell) {
    super()
  }

  start() {
    const { shell } = this
    const { local, run } = shell.platform
    const chosen = readChosenSeats(shell.platform)
    const order = chosen && this.orderOf(chosen.booking.ProcessID)
    if (order && (isBegun(order) || order.endedAt)) return showOrder(shell, order)
    const step = flowStep(local)
    if (step === 'paying') return shell.LoadPage('BusConfirmation')
    if (step !== 'choosing' || !chosen) return shell.LoadPage('BusSearch')
    const isHeld = order && isOpen(order, shell.platform.now().getTime())
    const booking = new SeatBooking(shell, chosen, isHeld ? orderedAgain(order) : null)
    this.booking = booking
    const { Origin, Destination, JourneyDate } = chosen.booking
    shell.root.ModuleName = `${Origin} - ${Destination}`
    shell.root.ModuleDetail = longDate(JourneyDate)
    void booking.payment.InitPG()
    const { ProcessID } = booking
    takeTyped(run, ProcessID, booking)
    watch(
      () => typedTravellers(ProcessID, booking),
      (typed) => keepTyped(run, typed),
      { deep: true },
    )
    watch(
      () => shell.root.UserInfo,
      () => booking.contact.takeUser(),
    )
    if (isHeld) this.step = 'payment'
    else void booking.deals.GeneratePromoCode(DealCodeRequest(chosen.booking))
  }

  /** To the step before, where everything stands as it was typed; from the first one to the last results. */
  back() {
    const { booking, step } = this
    // Whoever leaves while seats are blocked does not learn of it.
    if (this.busy) return
    if (this.reviewing) this.reviewing = false
    else if (!booking || booking.ordered || step === 'contact') openResults(this.shell)
    else this.step = steps[steps.indexOf(step) - 1]!
  }

  /** "CONTINUE" and "CONTINUE FOR PAYMENT" */
  BookingContinue() {
    const { contact, travellers } = this.booking!
    if (this.step === 'contact' ? contact.check() : travellers.check()) return
    this.step = steps[steps.indexOf(this.step) + 1]!
  }

  /** "Change Contact.!?" */
  ChangeContact() {
    this.step = 'contact'
  }

  /** Offers to complete the profile: the invoice is made out to what stands there. */
  async changeGST(applied: boolean) {
    const { shell } = this
    this.ApplyGST = applied
    if (!applied || gstNumber(shell.root.UserInfo?.GSTINNumber)) return
    const text = 'GST Details not available for the customer . Do you want to update?'
    if (await shell.dialogs.ask({ text })) openGstDetails(shell)
  }

  /** "Proceed" of the last step: everything once more, before the seats are booked. */
  BookTicket() {
    if (this.booking!.payment.isChosen() && this.isComplete()) this.reviewing = true
  }

  /** Whether the seats are held, or could be: shows what is missing for that. */
  private isComplete(): boolean {
    const booking = this.booking!
    const { contact, travellers, ProcessID } = booking
    const order = this.orderOf(ProcessID)
    // What nobody has paid for in time is blocked anew.
    if (booking.ordered && !(order && isOpen(order, this.shell.platform.now().getTime())))
      booking.ordered = null
    if (booking.ordered) return true
    const missing = contact.check() ? 'contact' : travellers.check() ? 'passengers' : null
    if (missing) Object.assign(this, { step: missing, reviewing: false })
    return !missing
  }

  /** "Book Ticket": has the operator hold the seats, unless it does, and hands them to their payment. */
  async BusTempBooking() {
    await this.doOnce(async () => {
      const { shell } = this
      const booking = this.booking!
      const { payment, purchase, ProcessID: processId } = booking
      const order = this.orderOf(processId)
      // Another tab has gone further with it.
      if (order && (isBegun(order) || order.endedAt)) return showOrder(shell, order)
      if (!this.isComplete() || !(await isNotBought(shell, { flow: 'bus', purchase, processId }))) return
      if (!(await payment.settle())) return
      booking.ordered ??= await this.order(booking)
      const { ordered } = booking
      if (!ordered) return
      this.reviewing = false
      await handOver(shell, 'bus', payment, ordered, (base) => {
        const isKept = writeBlockedSeats(shell.platform, ordered.details, base)
        if (!isKept) void shell.dialogs.tellNoRoom('booking')
        return isKept
      })
    })
  }

  /** Has the seats held. An operator that tells its fares anew is paid only once they have been seen and accepted. */
  private async order(booking: SeatBooking): Promise<OrderedSeats | null> {
    const held = await blockSeats(booking)
    if (!held) return null
    if (held.fares || booking.chosen.booking.RTCFlag) {
      const before = booking.fares
      booking.fares = held.fares ?? before
      // The charge is that of the new fares.
      if (!(await booking.payment.settle())) return null
      const isAccepted = await this.fareChange.ask(before)
      if (!isAccepted) {
        if (isAccepted === false) openResults(this.shell)
        return null
      }
    }
    return orderedSeats(booking, held.Booking_RefNo)
  }

  /** A tap on the bus: back to the results for another one. */
  async ChangeBus() {
    const text = 'Are you sure want change your selected bus?'
    if (await this.shell.dialogs.ask({ text })) openResults(this.shell)
  }

  private orderOf(processId: string) {
    return readOrder<BlockedSeats>(this.shell.platform.local, processId)
  }
}

/** Seats that were ordered before, to be paid for. */
function orderedAgain({ base, title, purchase, details, orderedAt }: Order<BlockedSeats>): OrderedSeats {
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
