import { Controller } from '@/shell/screen'
import { countSession } from '@/shell/session_expiry'
import type { Shell } from '@/shell/shell'
import { ContactDetails } from '@/travellers/ContactDetails'
import { GstEntry } from '@/travellers/GstEntry'
import { PassengerForms } from '@/travellers/PassengerForms'
import { SavedTravellers } from '@/travellers/SavedTravellers'
import type { Extras } from '../flight_booking'
import { arrive } from './arrivals/arrive'
import { BlockAndPay } from './blocking/BlockAndPay'
import { noExtras } from './booking_amounts'
import { BookingEngine, type Repriced } from './BookingEngine'
import { FareAlert } from './FareAlert'
import { journeyOf } from './journey'
import { registrations } from './reprice_answer'
import { chosenTrips, repriceRequest } from './reprice_request'
import { BookingReview } from './review/BookingReview'
import { BookingServices } from './services/BookingServices'
import { wayBack } from './way_back'

/** The steps of a booking, each a page of its own, and what the header says of them. */
export const steps = {
  travellers: 'FLIGHT ITINERARY DETAILS',
  addOns: 'Add-ons DETAILS',
  payment: 'Payment DETAILS',
}
export type BookingStep = keyof typeof steps

/** The booking screen: from the chosen flights to their payment, in three steps. */
export class FlightBookingCtrl extends Controller {
  readonly ProcessID: string
  readonly engine: BookingEngine
  readonly fareAlert = new FareAlert()
  readonly contact: ContactDetails
  readonly gst = new GstEntry()
  readonly services: BookingServices
  /** Who travels; nothing until the booking is there. */
  travellers: PassengerForms | null = null
  saved: SavedTravellers | null = null
  readonly review: BookingReview
  step: BookingStep = 'travellers'
  private endCountdown = () => {}

  constructor(private readonly shell: Shell) {
    super()
    this.ProcessID = shell.screenProcessId()
    this.engine = new BookingEngine(shell, this.ProcessID, () => this.extras)
    this.contact = new ContactDetails(shell)
    const blocking = new BlockAndPay(shell, this.engine, this)
    this.review = new BookingReview(shell, this.engine, blocking, () => this.isReady())
    this.services = new BookingServices(shell, this.engine, () => this.travellers!)
  }

  async start() {
    const { shell, engine } = this
    if (!(await arrive(engine))) return
    this.show('travellers')
    this.endCountdown = countSession(shell, shell.Config.MaximumTime, () =>
      shell.LoadPage(`flights/${engine.booking!.QueryString}`),
    )
    this.travellers = new PassengerForms(shell, journeyOf(engine.booking!))
    this.saved = new SavedTravellers(shell, 1, this.travellers)
    void engine.payment.InitPG()
    if (engine.Booking_RefNo) return this.show('payment')
    await engine.GetBookingAlert()
    await this.priceOnArrival()
  }

  stop() {
    this.endCountdown()
  }

  back() {
    this.ChangeFlight(true)
  }

  get extras(): Extras {
    return { ...noExtras, ...this.services.extras }
  }

  show(step: BookingStep) {
    this.step = step
    this.shell.root.ModuleName = steps[step]
    this.shell.root.ModuleDetail = ''
  }

  /** "Proceed" of the first step. */
  async BindPassDetils() {
    if (this.checkPeople() && (await this.services.CheckMandatorySSR())) this.show('payment')
  }

  /** Whether contact, travellers and GST details are complete; says what is missing. */
  private checkPeople(): boolean {
    const fault = this.contact.check() ?? this.travellers!.check() ?? this.gst.check()
    if (fault) this.shell.dialogs.ShowError(fault)
    return !fault
  }

  /** Has the booking checked and priced once more before it is reviewed. */
  private async isReady(): Promise<boolean> {
    const { engine, shell } = this
    if (!engine.payment.PaymentMode) {
      shell.dialogs.ShowError('Please Select Payment Mode')
      return false
    }
    // What is blocked stays as it was agreed.
    if (engine.Booking_RefNo) return engine.settleCharge()
    if (!this.checkPeople()) {
      this.show('travellers')
      return false
    }
    const repriced = await this.RePrice()
    if (repriced?.kind !== 'priced') return false
    if (!(await this.fareAlert.ask(repriced.change))) {
      void this.ChangeFlight(true)
      return false
    }
    // A mandatory service may have been sold out with the old price.
    if (await this.services.CheckMandatorySSR()) return engine.settleCharge()
    this.show('travellers')
    return false
  }

  /** Has the flights priced as soon as the screen opens, and says what has changed since they were chosen. */
  private async priceOnArrival() {
    const repriced = await this.RePrice()
    if (repriced?.kind !== 'priced') return
    if (!(await this.fareAlert.ask(repriced.change))) this.ChangeFlight(true)
  }

  /** The price as it is now, with all that comes with it. Nothing, after saying why, when there is none. */
  private async RePrice(): Promise<Repriced | undefined> {
    const { engine, contact, gst, services } = this
    const repriced = await engine.RePrice((booking, leg) =>
      repriceRequest(this.shell, booking, leg, { ...contact, GSTMandatory: gst.GSTMandatory }),
    )
    if (repriced.kind === 'failed') {
      this.shell.tellProviderError(
        repriced.answer,
        wayBack(this.shell.platform.local, engine.booking!),
        'Search',
      )
      return undefined
    }
    if (repriced.kind === 'priced') {
      this.travellers!.BuildPassengerDetails(
        chosenTrips(engine.booking!).map(({ Required_PAX_Details }) => Required_PAX_Details),
      )
      gst.requireGST(engine.fares.GSTMandatory)
      gst.takeRegistrations(registrations(repriced.data))
      await services.takePrice(repriced.change !== null)
    }
    return repriced
  }

  /** Back to the results for another flight. */
  async ChangeFlight(confirmed = false) {
    const { shell, engine } = this
    const text = 'Are you sure want change your selected flight?'
    if (!confirmed && !(await shell.dialogs.ask({ text }))) return
    shell.LoadPage(engine.booking ? wayBack(shell.platform.local, engine.booking) : 'home')
  }
}
