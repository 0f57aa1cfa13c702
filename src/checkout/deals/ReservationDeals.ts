import type { Shell } from '@/shell/shell'
import { Deals, type PromoDeal } from './Deals'

/** Promo codes for what is held until it is paid. */
export class ReservationDeals extends Deals {
  constructor(
    shell: Shell,
    private readonly total: () => number,
  ) {
    super(shell)
  }

  /** Nobody is paid for travelling. */
  protected override refusal({ value }: PromoDeal) {
    return value < this.total() ? undefined : 'You are Selecting promocode Greater than total cost..'
  }
}
