import { Controller } from '@/shell/screen'
import { countSession } from '@/shell/session_expiry'
import type { Shell } from '@/shell/shell'
import { ContactDetails } from '@/travellers/ContactDetails'
import { GstEntry } from '@/travellers/GstEntry'
import { PassengerForms } from '@/travellers/PassengerForms'
import { noExtras, type Extras } from './booking_amounts'
import { BookingEngine, type Repriced } from './BookingEngine'
import { FareAlert } from './FareAlert'
import { journeyOf } from './journey'
import { registrations } from './reprice_answer'
import { chosenTrips, repriceRequest } from './reprice_request'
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
  /** Who travels; nothing until the booking is there. */
  travellers: PassengerForms | null = null
  step: BookingStep = 'travellers'
  private endCountdown = () => {}

  constructor(private readonly shell: Shell) {
    super()
    this.ProcessID = shell.screenProcessId()
    this.engine = new BookingEngine(shell, this.ProcessID, () => this.extras)
    this.contact = new ContactDetails(shell)
  }

  async start() {
    const { shell, engine } = this
    this.show('travellers')
    if (!engine.load()) {
      await shell.dialogs.tell('This booking is not known on this phone. Please search again.')
      return shell.LoadPage('home')
    }
    this.endCountdown = countSession(shell, shell.Config.MaximumTime, () =>
      shell.LoadPage(`flights/${engine.booking!.QueryString}`),
    )
    this.travellers = new PassengerForms(shell, journeyOf(engine.booking!))
    void engine.payment.InitPG()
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
    return noExtras
  }

  show(step: BookingStep) {
    this.step = step
    this.shell.root.ModuleName = steps[step]
  }

  /** Has the flights priced as soon as the screen opens, and says what has changed since they were chosen. */
  private async priceOnArrival() {
    const repriced = await this.RePrice()
    if (repriced?.kind !== 'priced') return
    if (!(await this.fareAlert.ask(repriced.change))) this.ChangeFlight(true)
  }

  /** The price as it is now, with all that comes with it. Nothing, after saying why, when there is none. */
  private async RePrice(): Promise<Repriced | undefined> {
    const { engine, contact, gst } = this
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
