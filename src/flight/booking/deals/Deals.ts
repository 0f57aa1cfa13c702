import { Controller } from '@/shell/screen'
import { readDeal } from '../../search/read_flight'
import type { Deal } from '../../search/flight_records'
import type { OpenBooking } from '../OpenBooking'
import {
  advertisedDeal,
  appliedDeal,
  fareDeals,
  hasDeals,
  paymentRule,
  promoRequest,
  UniquePromoCode,
  type AppliedDeal,
} from './deal_rules'

/** The deal of a booking: the one that its fare was advertised with, or what the traveller has chosen in its place. */
export class Deals extends Controller {
  /** As it is typed. */
  Promoinput = ''
  searching = false
  /** A code of the fare, or deals that only the agency knows. */
  private choice: { code: string } | { deals: readonly Deal[] } | 'advertised' | 'none' = 'advertised'

  constructor(private readonly booking: OpenBooking) {
    super()
  }

  /** What is taken off now; nothing whose payment mode is not on offer. */
  get applied(): AppliedDeal | null {
    const { order } = this.booking
    if (order) return order.deal
    const deal = this.chosen
    return this.isPayable(deal) ? deal : null
  }

  private get chosen(): AppliedDeal | null {
    const { choice } = this
    const booking = this.booking.record
    if (choice === 'none') return null
    if (choice === 'advertised') return advertisedDeal(booking)
    if ('deals' in choice) return appliedDeal(choice.deals)
    const listed = fareDeals(booking).find(({ DealCode }) => DealCode === choice.code)
    return appliedDeal(listed ? [listed] : [])
  }

  /** Codes can be entered and chosen. */
  get isOffered() {
    return hasDeals(this.booking.record)
  }

  /** The deals of the fare, to choose from. */
  get listed() {
    return UniquePromoCode(fareDeals(this.booking.record))
  }

  private isPayable(deal: AppliedDeal | null) {
    return !paymentRule(deal) || this.booking.payment.ruledMode(deal) !== undefined
  }

  /** "Apply": a code of the fare is taken as it is, any other is looked up. */
  async ApplyDeal() {
    const { booking, choice } = this
    const typed = this.Promoinput.trim()
    if (!typed) return booking.shell.dialogs.ShowError('Please Enter Valid Promo Code')
    const known = fareDeals(booking.record).filter(
      ({ DealCode, DealValuePerTransaction }) =>
        DealValuePerTransaction > 0 && DealCode.toUpperCase() === typed.toUpperCase(),
    )
    if (known.length === 1) return this.choose({ code: known[0]!.DealCode })
    this.searching = true
    await booking.payment.GetPromoCode(promoRequest(booking.record, booking.party, typed))
    this.searching = false
    const deals = (booking.payment.DealData as unknown as Deal[]).map(readDeal)
    // Another choice has been made since.
    if (deals.length && this.choice === choice) this.choose({ deals })
  }

  /** A deal of the list. */
  SelectPromoCode({ DealCode }: Deal) {
    this.choose({ code: DealCode })
  }

  ClosePromoCode() {
    this.choose('none')
  }

  /** Another fare: it brings its own deal. */
  reset() {
    this.Promoinput = ''
    this.choice = 'advertised'
  }

  private choose(choice: Deals['choice']) {
    const before = this.choice
    this.choice = choice
    if (!this.isPayable(this.chosen)) {
      this.choice = before
      return this.booking.shell.dialogs.ShowError('Please Enter Valid Promo Code')
    }
    this.Promoinput = ''
    void this.booking.payment.settle()
  }
}
