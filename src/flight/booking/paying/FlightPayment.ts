import { PaymentChoice } from '@/payment/payment_choice'
import type { PGInfo } from '@/payment/payment_modes'
import type { Shell } from '@/shell/shell'
import type { OpenBooking } from '../OpenBooking'
import { paymentRule, type AppliedDeal } from '../deals/deal_rules'
import { chosenTrips } from '../reprice_request'

/** Nobody who wants to pay waits longer for an offer to save. */
const OFFER_PATIENCE = 5000

/** A discount for changing to another payment mode. */
interface PGDiscount {
  ToPaymentMode?: string
  DisAmount?: number
}

/** How a flight booking is paid: its deal may ask for one mode, and another mode may cost less. */
export class FlightPayment extends PaymentChoice {
  /** Taken off since the traveller has changed to the mode on offer. */
  PGDiscount = 0
  PGDiscountDetails: PGDiscount = {}
  private discountAsked = Promise.resolve()
  /** Ends once it is known whether another mode costs less, or the one that does still has its discount. */
  private offerKnown = Promise.resolve()

  constructor(
    shell: Shell,
    private readonly booking: OpenBooking,
  ) {
    super(shell, (mode) => booking.kind.charge(booking, mode))
  }

  override async ChangePGMode(mode: PGInfo) {
    // Only the charge is asked for again.
    if (this.hasTakenOffer && this.isOnOffer(mode)) return super.ChangePGMode(mode)
    this.PGDiscount = 0
    this.PGDiscountDetails = {}
    await super.ChangePGMode(mode)
    if (this.PG_Mode === mode) this.discountAsked = this.askDiscount(mode)
  }

  override ChangePrepaid() {
    this.PGDiscount = 0
    this.PGDiscountDetails = {}
    super.ChangePrepaid()
  }

  /** The one mode that the booking can be paid with, where its deal or its price depends on that. */
  override get onlyMode(): PGInfo | undefined {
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

  private async askDiscount({ PaymentTypeCode }: PGInfo) {
    const { shell, record, amounts, order, kind } = this.booking
    if (kind.quick || !shell.Config.EnablePGDiscount || order) return
    const asked = this.PGDiscountDetails
    const { Airline_Code, SelectedFare } = chosenTrips(record)[0]!
    const answer = await shell.server.post<PGDiscount[]>(
      'Trading/GetPGDiscountDetails',
      {
        TravelType: record.Travel_Type,
        AirlineCode: Airline_Code,
        ProductClass: SelectedFare.ProductClass ?? '',
        FromPaymentMode: PaymentTypeCode,
        ToPyamentMode: '',
        Amount: amounts.payable,
      },
      { within: OFFER_PATIENCE },
    )
    if (this.PGDiscountDetails === asked && answer.kind === 'success')
      this.PGDiscountDetails = answer.data?.[0] ?? {}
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
    // The flights have been priced anew since.
    if (this.hasTakenOffer) this.PGDiscount = DisAmount
  }

  private isOnOffer(mode: PGInfo) {
    return mode === this.offered(this.PGDiscountDetails.ToPaymentMode)
  }

  /** The traveller has changed to the mode that costs less, and keeps to it. */
  private get hasTakenOffer() {
    return this.PG_Mode !== null && this.isOnOffer(this.PG_Mode)
  }

  /** The mode that costs less, once the flight can be booked at its price. */
  get offer(): { mode: PGInfo; saving: number } | null {
    if (this.hasTakenOffer) return null
    const { ToPaymentMode, DisAmount } = this.PGDiscountDetails
    const mode = this.offered(ToPaymentMode)
    const isReady = chosenTrips(this.booking.record)[0]!.DiscountedFlight_Key && !this.onlyMode
    return mode && DisAmount && isReady ? { mode, saving: DisAmount } : null
  }

  override async settle() {
    await this.offerKnown
    return super.settle()
  }

  /** Changes to the mode on offer. False when its charge can't be found. */
  async takeOffer(): Promise<boolean> {
    const { mode, saving } = this.offer!
    await super.ChangePGMode(mode)
    this.PGDiscount = saving
    return this.settle()
  }
}
