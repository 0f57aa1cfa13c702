import { Deals, type PromoDeal } from '@/checkout/deals/Deals'
import { toList } from '@/shell/outside_values'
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
  suggestedCode,
  type AppliedDeal,
} from './deal_rules'

/** The deal of a flight booking: the one that its fare was advertised with, or what has been chosen in its place. */
export class FlightDeals extends Deals<Deal> {
  override readonly anyCase = true

  constructor(private readonly booking: OpenBooking) {
    super(booking.shell)
  }

  /** What has been ordered keeps its deal. */
  override get applied(): AppliedDeal | null {
    const { order } = this.booking
    return order ? order.deal : super.applied
  }

  /** Codes can be entered and chosen. */
  get isOffered() {
    return hasDeals(this.booking.record)
  }

  protected override get offered() {
    return fareDeals(this.booking.record).map((deal) => ({
      ...appliedDeal([deal])!,
      hidden: deal.HiddenDealCode,
    }))
  }

  protected override get own() {
    return advertisedDeal(this.booking.record)
  }

  protected override get suggested() {
    return suggestedCode(this.booking.record)
  }

  /** Nothing is taken off whose payment mode is not on offer. */
  protected override refusal(deal: PromoDeal<Deal>) {
    const isPayable = !paymentRule(deal) || this.booking.payment.ruledMode(deal)
    return isPayable ? undefined : 'Please Enter Valid Promo Code'
  }

  /** A code of the fare that saves something is taken as it is, any other is looked up. */
  protected override match(typed: string) {
    const code = typed.trim().toUpperCase()
    const known = this.offered.filter(({ DealCode, value }) => value > 0 && DealCode.toUpperCase() === code)
    return known.length === 1 ? known[0] : undefined
  }

  protected override async lookUp(typed: string) {
    const { booking, shell } = this
    const code = typed.trim()
    if (!code) return 'Please Enter Valid Promo Code'
    const answer = await this.GetPromoCode(promoRequest(booking.record, booking.party, code))
    if (answer.kind === 'success')
      return appliedDeal(toList(answer.data?.DealDetails).map(readDeal)) ?? 'Please Enter Valid Promo Code'
    shell.tellAnswer(answer, answer.kind === 'noAnswer' ? '' : 'Please Enter Valid Promo')
    return ''
  }

  /** The deal may ask for a payment mode, and change what that costs. */
  protected override changed() {
    void this.booking.payment.follow()
  }
}
