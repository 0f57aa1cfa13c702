import { CL } from '@/localisation/localisation'
import { AwaitedDialog } from '@/shell/AwaitedDialog'
import { Controller } from '@/shell/screen'
import type { Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import type { CardFare } from '../search/flight_records'
import { fareChange, isQuestion, type FamilySwitch, type FareChange, type PriceOnShow } from './fare_change'
import { FareFamilies } from './families/FareFamilies'
import { askGstDetails } from './gst_question'
import type { OpenBooking } from './OpenBooking'
import { registrations } from './reprice_answer'
import { chosenTrips, type Asker } from './reprice_request'
import { wayBack } from './way_back'

/** Keeps the price of a booking true: on arrival, after a change of the fare family and before the review. */
export class Repricing extends Controller {
  readonly families: FareFamilies
  /** Whether the booking goes on although its price, its times or its cabin have changed. */
  readonly fareAlert = new AwaitedDialog<FareChange>()
  /** The airlines have confirmed the price once. */
  priced = false

  constructor(
    private readonly shell: Shell,
    readonly booking: OpenBooking,
    /** Back to the results. */
    private readonly leave: () => unknown,
  ) {
    super()
    this.families = new FareFamilies(shell, booking)
  }

  /** Finds out, as soon as the screen opens, what the chosen flights cost now. */
  async priceOnArrival() {
    const { booking, families } = this
    const before = booking.onShow
    booking.pricing = true
    await families.GetRepriceBundle(this.asker)
    await booking.GetBookingAlert()
    await this.confirmPrice(before)
  }

  /** Takes another fare family of the flight. */
  async UpgradeFares(family: CardFare) {
    const { booking, families } = this
    if (booking.pricing || family.Fare_Id === families.chosen) return
    await this.priceFamily(families.take(family))
  }

  /** Prices a family just taken. Services, seats and deals belong to the one before. */
  private async priceFamily(family: FamilySwitch, known = this.booking.onShow) {
    const { booking } = this
    this.priced = false
    const dropped = [...(family.dropped ?? []), ...booking.services.dropOffer()]
    const deal = booking.deals.reset()
    if (deal) dropped.push({ text: `${CL('Promo Code:')} ${deal.DealCode}`, amount: -deal.value })
    await booking.GetBookingAlert()
    return this.confirmPrice(known, { ...family, dropped })
  }

  /**
   * Has the flights priced and, when something is not as the traveller knows it, asks whether the booking goes on. False
   * when it doesn't: the traveller knows why.
   */
  async confirmPrice(known = this.booking.onShow, family?: FamilySwitch): Promise<boolean> {
    const { booking, asker } = this
    const { travellers, gst, services, payment } = booking
    const repriced = await booking.RePrice(asker)
    if (repriced.kind === 'late') return false
    if (repriced.kind === 'failed') return this.takeNoPrice(repriced.answer, known, family)
    this.priced = true
    travellers.BuildPassengerDetails(
      chosenTrips(booking.record).map(({ Required_PAX_Details }) => Required_PAX_Details),
    )
    gst.GSTMandatory = booking.fares.GSTMandatory
    gst.takeRegistrations(registrations(repriced.data))
    const hasChanged = fareChange(known, booking.onShow, family) !== null
    const gone = booking.kind.quick ? [] : await services.takePrice(hasChanged)
    // The traveller accepts what will be paid, with the fee for that.
    if (hasChanged) await payment.follow()
    const isAccepted = await this.isAccepted(fareChange(known, booking.onShow, family, gone))
    if (!isAccepted) this.leave()
    return isAccepted && booking.keep()
  }

  /** What is only told can't be declined. */
  private async isAccepted(change: FareChange | null): Promise<boolean> {
    this.fareAlert.close()
    return !change || ((await this.fareAlert.ask(change)) ?? !isQuestion(change))
  }

  private async takeNoPrice(answer: Outcome, known: PriceOnShow, family?: FamilySwitch): Promise<boolean> {
    const { shell, booking } = this
    const other = answer.kind === 'supplier' && this.families.RepriceErrorCallFares()
    if (other) return this.priceFamily({ ...other, dropped: family?.dropped }, known)
    if (answer.kind === 'noAnswer') {
      const text = 'Error occured while processing your request. Please Search Again.'
      if (!(await shell.dialogs.ask({ text, ok: 'Search', cancel: 'Try again' })))
        return this.confirmPrice(known, family)
      this.leave()
    } else if (answer.kind === 'refused' && answer.status === '5') void askGstDetails(booking)
    else shell.tellProviderError(answer, wayBack(shell.platform.local, booking.record), 'Search')
    return false
  }

  private get asker(): Asker {
    const { booking, priced } = this
    return { ...booking.contact, GSTMandatory: booking.fares.GSTMandatory, priced }
  }
}
