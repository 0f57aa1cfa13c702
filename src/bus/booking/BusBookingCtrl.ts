import { openGstDetails } from '@/account/account_dialogs'
import { ReservationCtrl, stillHeld, type Held } from '@/checkout/ReservationCtrl'
import { readOrder } from '@/payment/orders'
import type { PaymentBase } from '@/payment/payment_base'
import { AwaitedDialog } from '@/shell/AwaitedDialog'
import { longDate } from '@/shell/dates'
import { gstNumber } from '@/shell/request_header'
import type { Shell } from '@/shell/shell'
import { isChosenHere, readChosenSeats, writeBlockedSeats, type BlockedSeats } from '../bus_booking'
import { openResults } from '../search/kept_search'
import { blockSeats, orderedSeats } from './block_seats'
import type { BusFares } from './bus_fares'
import { SeatBooking } from './SeatBooking'

/** From the chosen seats to their payment, in three steps. */
export class BusBookingCtrl extends ReservationCtrl<BlockedSeats, SeatBooking> {
  /** "Updated Fare": about the fares that were on show before. */
  readonly fareChange = new AwaitedDialog<BusFares>()
  ApplyGST = false

  constructor(shell: Shell) {
    super(shell, 'bus')
  }

  start() {
    const { shell } = this
    const chosen = readChosenSeats(shell.platform)
    const order = chosen && readOrder<BlockedSeats>(shell.platform.local, chosen.booking.ProcessID)
    if (!this.isToBook(order, 'BusSearch', isChosenHere(shell.platform))) return
    if (!chosen) return shell.LoadPage('BusSearch')
    const booking = new SeatBooking(shell, chosen, stillHeld(shell, order))
    const { Origin, Destination, JourneyDate, OperatorName, DepartureTime } = chosen.booking
    shell.root.ModuleName = `${Origin} - ${Destination}`
    shell.root.ModuleDetail = longDate(JourneyDate)
    // Other seats in the same bus are for the same passengers.
    this.open(booking, order, [Origin, Destination, JourneyDate, OperatorName, DepartureTime].join())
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

  /** Has the seats held. An operator that tells its fares anew is paid only once they have been seen and accepted. */
  protected async hold(booking: SeatBooking): Promise<Held<BlockedSeats> | null> {
    const held = await blockSeats(booking)
    if (!held) return null
    if (held.fares || booking.chosen.booking.RTCFlag) {
      const before = booking.fares
      booking.fares = held.fares ?? before
      // The charge is that of the new fares.
      if (!(await booking.payment.settle())) return null
      const isAccepted = await this.fareChange.ask(before)
      if (!isAccepted) {
        if (isAccepted === false) this.leave()
        return null
      }
    }
    return orderedSeats(booking, held)
  }

  /** A tap on the bus: back to the results for another one. */
  async ChangeBus() {
    const text = 'Are you sure want change your selected bus?'
    if (await this.shell.dialogs.ask({ text })) this.leave()
  }

  protected keep(seats: BlockedSeats, base: PaymentBase) {
    return writeBlockedSeats(this.shell.platform, seats, base)
  }

  protected leave() {
    openResults(this.shell)
  }
}
