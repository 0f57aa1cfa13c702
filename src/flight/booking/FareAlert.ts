import { markRaw } from 'vue'
import { Controller } from '@/shell/screen'
import { isQuestion, type FareChange } from './fare_change'

/** The question whether a booking goes on although its price, its times or its cabin have changed. */
export class FareAlert extends Controller {
  /** Stays to be seen while the dialog closes. */
  change: FareChange | null = null
  open = false
  private answer: (accepted: boolean) => void = () => {}

  /** True once the traveller accepts, and at once when there is nothing to accept. */
  async ask(change: FareChange | null): Promise<boolean> {
    this.close(false)
    if (!change) return true
    this.change = markRaw(change)
    this.open = true
    return new Promise((resolve) => (this.answer = resolve))
  }

  close(accepted: boolean) {
    this.open = false
    this.answer(accepted || !this.asks)
  }

  /** Otherwise there is nothing to decline. */
  get asks() {
    return this.change !== null && isQuestion(this.change)
  }
}
