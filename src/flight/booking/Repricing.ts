import { Controller } from '@/shell/screen'
import type { Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import type { CardFare } from '../search/flight_records'
import type { Customers } from './blocking/booking_request'
import type { BookingEngine } from './BookingEngine'
import type { FareAlert } from './FareAlert'
import type { FamilySwitch, PriceOnShow } from './fare_change'
import { FareFamilies } from './families/FareFamilies'
import { askGstDetails } from './gst_question'
import { registrations } from './reprice_answer'
import { chosenTrips, repriceRequest, type Asker } from './reprice_request'
import type { BookingServices } from './services/BookingServices'
import { wayBack } from './way_back'

/** What a new price concerns beside the flights. */
interface Concerned extends Customers {
  /** Where they are sold. */
  services?: BookingServices
  fareAlert: FareAlert
  /** Back to the results. */
  ChangeFlight(confirmed: true): unknown
}

/** Keeps the price of a booking true: on arrival, after a change of the fare family and before the review. */
export class Repricing extends Controller {
  readonly families: FareFamilies
  /** The airlines have confirmed the price once. */
  priced = false

  constructor(
    private readonly shell: Shell,
    readonly engine: BookingEngine,
    private readonly concerned: Concerned,
    /** The request for the price of a leg. */
    private readonly request: (...about: Parameters<typeof repriceRequest>) => object = repriceRequest,
  ) {
    super()
    this.families = new FareFamilies(shell, engine)
  }

  /** Finds out, as soon as the screen opens, what the chosen flights cost now. */
  async priceOnArrival() {
    const { engine, families } = this
    const before = engine.onShow
    engine.pricing = true
    await families.GetRepriceBundle(this.asker)
    await engine.GetBookingAlert()
    await this.confirmPrice(before)
  }

  /** Takes another fare family of the flight. */
  async UpgradeFares(family: CardFare) {
    const { engine, families } = this
    if (engine.pricing || family.Fare_Id === families.chosen) return
    await this.priceFamily(families.take(family))
  }

  /** Prices a family just taken. Services, seats and deals belong to the one before. */
  private async priceFamily(family: FamilySwitch, before?: PriceOnShow) {
    const { engine, concerned } = this
    this.priced = false
    concerned.services?.dropOffer()
    engine.deals.reset()
    const known = before ?? engine.onShow
    await engine.GetBookingAlert()
    return this.confirmPrice(known, family)
  }

  /**
   * Has the flights priced and, when something is not as the traveller knows it, asks whether the booking goes on. False
   * when it doesn't: the traveller knows why.
   */
  async confirmPrice(known = this.engine.onShow, family?: FamilySwitch): Promise<boolean> {
    const { shell, engine, concerned, asker } = this
    const { travellers, gst, services, fareAlert } = concerned
    const repriced = await engine.RePrice(
      (booking, leg) => this.request(shell, booking, leg, asker),
      known,
      family,
    )
    if (repriced.kind === 'late') return false
    if (repriced.kind === 'failed') return this.takeNoPrice(repriced.answer, known, family)
    this.priced = true
    travellers!.BuildPassengerDetails(
      chosenTrips(engine.booking!).map(({ Required_PAX_Details }) => Required_PAX_Details),
    )
    gst.GSTMandatory = engine.fares.GSTMandatory
    gst.takeRegistrations(registrations(repriced.data))
    await services?.takePrice(repriced.change !== null)
    const isAccepted = await fareAlert.ask(repriced.change)
    if (!isAccepted) concerned.ChangeFlight(true)
    return isAccepted
  }

  private async takeNoPrice(answer: Outcome, known: PriceOnShow, family?: FamilySwitch): Promise<boolean> {
    const { shell, engine, concerned } = this
    const other = answer.kind === 'supplier' && this.families.RepriceErrorCallFares()
    if (other) return this.priceFamily(other, known)
    if (answer.kind === 'noAnswer') {
      const text = 'Error occured while processing your request. Please Search Again.'
      if (!(await shell.dialogs.ask({ text, ok: 'Search', cancel: 'Try again' })))
        return this.confirmPrice(known, family)
      concerned.ChangeFlight(true)
    } else if (answer.kind === 'refused' && answer.status === '5') void askGstDetails(shell, concerned.gst)
    else shell.tellProviderError(answer, wayBack(shell.platform.local, engine.booking!), 'Search')
    return false
  }

  private get asker(): Asker {
    const { engine, concerned, priced } = this
    return { ...concerned.contact, GSTMandatory: engine.fares.GSTMandatory, priced }
  }
}
