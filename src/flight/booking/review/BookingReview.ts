import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { PushEventMessage } from '../../flight_events'
import type { Customers } from '../blocking/booking_request'
import type { BookingEngine } from '../BookingEngine'
import { PaymentOffer } from './PaymentOffer'

/** What is reviewed. Both say what is wrong. */
interface Reviewed extends Customers {
  /** Has the booking checked and priced once more; false when it can't be made as it is. */
  isReady(): Promise<boolean>
  /** Whether everything is there that the airlines insist on. */
  isComplete(): Promise<boolean>
}

/** The last look at a booking before it is made. */
export class BookingReview extends Controller {
  open = false
  /** Fare rules and terms are accepted. */
  agreed = true
  /** One thing at a time. */
  busy = false
  readonly offer: PaymentOffer

  constructor(
    private readonly shell: Shell,
    private readonly engine: BookingEngine,
    private readonly screen: Reviewed,
  ) {
    super()
    this.offer = new PaymentOffer(engine.payment)
  }

  /** What is blocked stays what it was ordered as. */
  get canBook() {
    return this.engine.order?.BlockFlag !== 1
  }
  get canHold() {
    const { agent, BlockAvailable, order } = this.engine
    return agent && BlockAvailable && order?.BlockFlag !== 0
  }

  /** "Proceed" of the payment page. */
  async BookTicketconfirmation() {
    await this.once(async () => {
      if (await this.screen.isReady()) this.ShowReviewPage()
    })
  }

  /** "Book Ticket" and "Block Ticket": 1 books, 2 only holds the flights. */
  async BookTicket(option: 1 | 2) {
    await this.once(async () => {
      const { engine, shell } = this
      // What is blocked has been agreed.
      if (!engine.order && !(await this.isAgreed())) return
      const loaded = await import('../blocking/BlockAndPay').catch(() => null)
      // For want of a connection.
      if (!loaded) return void shell.dialogs.tell('Please Try Again')
      const blocking = new loaded.BlockAndPay(shell, engine, this.screen)
      const blocked = await blocking.block(option === 2)
      this.open = blocked === 'again'
      if (blocked === 'ready') await blocking.CallPayment()
    })
  }

  /** Services may have been taken out since the booking was checked and priced. */
  private async isAgreed(): Promise<boolean> {
    const { engine, screen, offer } = this
    const isReady = (await screen.isComplete()) && (await engine.payment.settle())
    return isReady && (await engine.acceptAlerts()) && (await offer.ask())
  }

  ShowReviewPage() {
    const { shell, engine } = this
    PushEventMessage(shell, 'ProceedToPay', engine.amounts.payable)
    if (!engine.Booking_RefNo) engine.payment.ProcessDiscount()
    this.agreed = true
    this.open = true
  }

  private async once(task: () => Promise<void>) {
    if (this.busy) return
    this.busy = true
    await task().finally(() => (this.busy = false))
  }
}
