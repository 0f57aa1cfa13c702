import { isTotalAgreed } from '@/checkout/hand_over'
import { AwaitedDialog } from '@/shell/AwaitedDialog'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { PushEventMessage } from '../../flight_events'
import type { OpenBooking } from '../OpenBooking'

/** What the screen knows of a booking that is to be made. Both say what is wrong. */
interface Reviewed {
  /** Has the booking checked and priced once more; false when it can't be made as it is. */
  isReady(): Promise<boolean>
  /** Whether everything is there that the airlines insist on. */
  TicketBookingValid(): Promise<boolean>
}

/** Another payment mode that costs less. */
export interface PaymentOffer {
  /** The mode that was chosen before. */
  chosen: string
  cheaper: string
  saving: number
}

/** The last look at a booking before it is made. */
export class BookingReview extends Controller {
  open = false
  /** Fare rules and terms are accepted. */
  agreed = true
  /** True takes the other payment mode, false keeps the chosen one. */
  readonly offer = new AwaitedDialog<PaymentOffer>()

  constructor(
    private readonly shell: Shell,
    private readonly booking: OpenBooking,
    private readonly screen: Reviewed,
  ) {
    super()
  }

  /** What is blocked stays what it was ordered as. */
  get canBook() {
    return this.booking.order?.BlockFlag !== 1
  }
  get canHold() {
    const { agent, BlockAvailable, order } = this.booking
    return agent && BlockAvailable && order?.BlockFlag !== 0
  }

  /** "Proceed" of the payment page. */
  async BookTicketconfirmation() {
    await this.doOnce(async () => {
      if (await this.screen.isReady()) this.ShowReviewPage()
    })
  }

  /** "Book Ticket" and "Block Ticket": 1 books, 2 only holds the flights. */
  async BookTicket(option: 1 | 2) {
    await this.doOnce(async () => {
      const { booking, shell } = this
      // What is blocked has been agreed.
      if (!booking.order && !(await this.isAgreed())) return
      const loaded = await Promise.all([
        import('../blocking/block_flights'),
        import('../blocking/hand_over'),
      ]).catch(() => null)
      // For want of a connection.
      if (!loaded) return void shell.dialogs.tell('Please Try Again')
      const [{ blockFlights }, { CallPayment }] = loaded
      const blocked = await blockFlights(booking, option === 2)
      this.open = blocked === 'again'
      if (blocked === 'ready') await CallPayment(booking)
    })
  }

  /** Services may have been taken out since the booking was checked and priced. */
  private async isAgreed(): Promise<boolean> {
    const { shell, booking, screen } = this
    const payable = () => booking.amounts.payable
    const isReady =
      (await screen.TicketBookingValid()) &&
      (await isTotalAgreed(shell, booking.payment, payable, booking.currency))
    return isReady && (await booking.acceptAlerts()) && (await this.isModeChosen())
  }

  /** Offers the mode that costs less. The booking goes on with the one or the other. */
  private async isModeChosen(): Promise<boolean> {
    const { payment } = this.booking
    if (!payment.offer) return true
    const { mode, saving } = payment.offer
    const chosen = payment.PG_Mode!.PaymentType
    const taken = await this.offer.ask({ chosen, cheaper: mode.PaymentType, saving })
    return taken ? payment.takeOffer() : taken === false
  }

  ShowReviewPage() {
    const { shell, booking } = this
    PushEventMessage(shell, 'ProceedToPay', booking.amounts.payable)
    if (!booking.Booking_RefNo) booking.payment.ProcessDiscount()
    this.agreed = true
    this.open = true
  }
}
