import { NO_COST_CENTRE } from '@/checkout/cost_centres'
import { OFFER_PATIENCE, PaymentChoice } from '@/payment/payment_choice'
import type { PGInfo } from '@/payment/payment_modes'
import type { Shell } from '@/shell/shell'
import type { OpenBooking } from '../OpenBooking'
import { paymentRule, type AppliedDeal } from '../deals/deal_rules'
import { chosenTrips } from '../reprice_request'
import { chargeBasis, chargeRequest } from './charge_request'

/** How a flight booking is paid: the charge always belongs to what is paid now, and another mode may cost less. */
export class FlightPayment extends PaymentChoice {
  /** On whose account an agent books. */
  SelectedCostCenter = NO_COST_CENTRE
  /** Taken off since the traveller has changed to the mode on offer. */
  PGDiscount = 0
  /** Whether a mode that costs less is looked for. */
  seeksDiscount = true
  /** What the charge of the chosen mode was asked for. */
  private basis = ''
  private discountAsked = Promise.resolve()
  /** Ends once it is known whether another mode costs less. */
  offerKnown = Promise.resolve()

  constructor(
    shell: Shell,
    private readonly booking: OpenBooking,
  ) {
    super(shell)
  }

  override async ChangePGMode(mode: PGInfo) {
    this.PGDiscount = 0
    await this.price(mode)
    if (this.PG_Mode === mode) this.discountAsked = this.askDiscount(mode)
  }

  override ChangePrepaid() {
    this.PGDiscount = 0
    super.ChangePrepaid()
  }

  /** The one mode that the booking can be paid with, where its deal or its price depends on that. */
  get onlyMode(): PGInfo | undefined {
    const { order, deals } = this.booking
    return order?.onlyMode ? this.offered(order.onlyMode) : this.ruledMode(deals.applied)
  }

  ruledMode(deal: AppliedDeal | null): PGInfo | undefined {
    const rule = paymentRule(deal)
    return rule && this.offered(rule.PaymentTypeCode)
  }

  private offered(code: string | undefined): PGInfo | undefined {
    const wanted = code?.toLowerCase()
    return this.AvailablePGMode.find(({ PaymentTypeCode }) => PaymentTypeCode.toLowerCase() === wanted)
  }

  /** Has mode and charge fit what is paid now. False, after saying so, when no answer comes. */
  async settle(): Promise<boolean> {
    const mode = this.onlyMode ?? this.PG_Mode
    if (mode && !this.isPriced(mode)) await this.ChangePGMode(mode)
    return this.isCharged()
  }

  private isPriced(mode: PGInfo) {
    const basis = chargeBasis(chargeRequest(this.booking, mode))
    return mode === this.PG_Mode && !this.chargeLost && basis === this.basis
  }

  private async price(mode: PGInfo) {
    const toPay = chargeRequest(this.booking, mode)
    this.basis = chargeBasis(toPay)
    await super.ChangePGMode(mode, toPay)
  }

  private async askDiscount({ PaymentTypeCode }: PGInfo) {
    const { shell, record, amounts, order } = this.booking
    if (!this.seeksDiscount || !shell.Config.EnablePGDiscount || order) return
    const { Airline_Code, SelectedFare } = chosenTrips(record)[0]!
    const flight = { Airline_Code, ProductClass: SelectedFare.ProductClass ?? '' }
    await this.GetPGDiscount(flight, record.Travel_Type, PaymentTypeCode, amounts.payable)
  }

  /** Asks for the flight at the price of the mode that would cost less. Without an answer nothing is offered. */
  ProcessDiscount() {
    this.offerKnown = this.findOffer()
  }

  private async findOffer() {
    await this.discountAsked
    const { booking, PG_Mode, PGDiscountDetails } = this
    const { ToPaymentMode, DisAmount } = PGDiscountDetails
    if (!DisAmount || !this.offered(ToPaymentMode)) return
    const { record, shell, ProcessID: processId } = booking
    const [trip] = chosenTrips(record)
    const request = {
      InputData: trip!.Flight_Key,
      SearchKey: trip!.Search_Key,
      DiscountRequest: {
        TravelType: record.Travel_Type,
        AirlineCode: trip!.Airline_Code,
        ProductClass: trip!.SelectedFare.ProductClass,
        FromPaymentMode: PG_Mode?.PaymentTypeCode,
        ToPaymentMode,
        Amount: trip!.SelectedFare.FareDetails[0]!.Total_Amount,
        DiscountAmount: DisAmount,
      },
    }
    const answer = await shell.server.post<{ Filler?: string } | null>('FlightBooking/Uncompress', request, {
      processId,
      quiet: true,
      within: OFFER_PATIENCE,
    })
    const DiscountedFlight_Key = answer.kind === 'success' && answer.data?.Filler
    // The answer is about this flight and this offer.
    if (!DiscountedFlight_Key || booking.order || this.PGDiscountDetails !== PGDiscountDetails) return
    booking.keep({
      Trips: booking.record.Trips.map((one) => (one === trip ? { ...trip, DiscountedFlight_Key } : one)),
    })
  }

  /** The mode that costs less, once the flight can be booked at its price. */
  get offer(): { mode: PGInfo; saving: number } | null {
    const { ToPaymentMode, DisAmount } = this.PGDiscountDetails
    const mode = this.offered(ToPaymentMode)
    const isReady = chosenTrips(this.booking.record)[0]!.DiscountedFlight_Key && !this.onlyMode
    return mode && DisAmount && isReady ? { mode, saving: DisAmount } : null
  }

  /** Changes to the mode on offer. False when its charge can't be found. */
  async takeOffer(): Promise<boolean> {
    const { mode, saving } = this.offer!
    await this.price(mode)
    this.PGDiscount = saving
    return this.settle()
  }
}
