import { Controller } from '@/shell/screen'
import type { FlightPayment } from '../paying/FlightPayment'

/** The offer to pay with another mode and save. */
export class PaymentOffer extends Controller {
  open = false
  private answer: (taken: boolean | null) => void = () => {}

  constructor(private readonly payment: FlightPayment) {
    super()
  }

  /** What is offered, and what it saves. */
  get details() {
    return this.payment.offer
  }

  /** The mode that was chosen before. */
  get chosen() {
    return this.payment.PG_Mode?.PaymentType
  }

  /** True once the booking can go on, with the one mode or the other; at once when there is nothing to offer. */
  async ask(): Promise<boolean> {
    await this.payment.offerKnown
    if (!this.payment.offer) return true
    this.open = true
    const taken = await new Promise<boolean | null>((resolve) => (this.answer = resolve))
    return taken === null ? false : !taken || this.payment.takeOffer()
  }

  /** True takes the other mode, false keeps the chosen one, nothing leaves it open. */
  GetSelectedPGOptions(taken: boolean | null) {
    this.open = false
    this.answer(taken)
  }
}
