import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { PushEventMessage } from '../../flight_events'
import type { BlockAndPay } from '../blocking/BlockAndPay'
import type { BookingEngine } from '../BookingEngine'

/** The last look at a booking before it is made. */
export class BookingReview extends Controller {
  open = false
  /** Fare rules and terms are accepted. */
  agreed = true
  busy = false

  constructor(
    private readonly shell: Shell,
    private readonly engine: BookingEngine,
    private readonly blocking: BlockAndPay,
    /** Has the booking checked and priced once more; false when it can't be made as it is. */
    private readonly isReady: () => Promise<boolean>,
  ) {
    super()
  }

  /** "Proceed" of the payment page. */
  async BookTicketconfirmation() {
    if (this.busy) return
    this.busy = true
    if (await this.isReady()) this.ShowReviewPage()
    this.busy = false
  }

  /** "Book Ticket" and "Block Ticket": 1 books, 2 holds the flights. */
  async BookTicket(option: 1 | 2) {
    if (this.busy) return
    this.busy = true
    const blocked = await this.blocking.block(option === 2)
    this.open = blocked === 'again'
    if (blocked === 'ready') await this.blocking.CallPayment()
    this.busy = false
  }

  private ShowReviewPage() {
    PushEventMessage(this.shell, 'ProceedToPay', this.engine.amounts.payable)
    this.agreed = true
    this.open = true
  }
}
