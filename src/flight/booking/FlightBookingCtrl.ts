import { watch } from 'vue'
import { Controller } from '@/shell/screen'
import { countSession } from '@/shell/session_expiry'
import type { Shell } from '@/shell/shell'
import { ContactDetails } from '@/travellers/ContactDetails'
import { GstEntry } from '@/travellers/GstEntry'
import { PassengerForms } from '@/travellers/PassengerForms'
import { SavedTravellers } from '@/travellers/SavedTravellers'
import type { Extras } from '../flight_booking'
import { WigzoPushNotify } from '../flight_events'
import { arrive } from './arrivals/arrive'
import { BookingEngine } from './BookingEngine'
import { checkCustomers, hasPaymentMode, tellWho } from './customer_checks'
import { FareAlert } from './FareAlert'
import { TravelInsurance } from './insurance/TravelInsurance'
import { journeyOf } from './journey'
import { Repricing } from './Repricing'
import { BookingReview } from './review/BookingReview'
import { BookingServices } from './services/BookingServices'
import { BookingVas } from './vas/BookingVas'
import { wayBack } from './way_back'

/** The steps of a booking, each a page of its own, and what the header says of them. */
export const steps = {
  travellers: 'FLIGHT ITINERARY DETAILS',
  addOns: 'Add-ons DETAILS',
  payment: 'Payment DETAILS',
}
type BookingStep = keyof typeof steps

/** The booking screen: from the chosen flights to their payment, in three steps. */
export class FlightBookingCtrl extends Controller {
  readonly ProcessID: string
  readonly engine: BookingEngine
  readonly fareAlert = new FareAlert()
  readonly contact: ContactDetails
  readonly gst = new GstEntry()
  readonly whatsapp = true
  readonly services: BookingServices
  readonly vas: BookingVas
  readonly insurance: TravelInsurance
  readonly repricing: Repricing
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
    this.review = new BookingReview(shell, this.engine, this)
    const travellers = () => this.travellers!
    this.services = new BookingServices(shell, this.engine, travellers)
    this.vas = new BookingVas(shell, this.engine, travellers)
    this.insurance = new TravelInsurance(shell, this.engine, travellers)
    this.repricing = new Repricing(shell, this.engine, this)
  }

  async start() {
    const { shell, engine } = this
    watch(
      () => shell.root.UserInfo,
      () => this.contact.takeUser(),
    )
    if (!(await arrive(engine))) return
    WigzoPushNotify(shell, 'index', engine.booking!)
    this.show('travellers')
    this.endCountdown = countSession(shell, shell.Config.MaximumTime, () =>
      shell.LoadPage(`flights/${engine.booking!.QueryString}`),
    )
    this.travellers = new PassengerForms(shell, journeyOf(engine.booking!))
    if (engine.booking!.OwnerTravels) this.travellers.takeUser()
    this.saved = new SavedTravellers(shell, 1, {
      forms: this.travellers.PassengerDetail,
      customerMobile: () => this.contact.PaxMobileNumber,
      onwardAirline: this.travellers.journey.airlines?.[0],
    })
    void engine.payment.InitPG()
    if (engine.Booking_RefNo) return this.show('payment')
    void this.vas.FetchVAS()
    void this.insurance.FetchInsurance()
    await this.repricing.priceOnArrival()
  }

  stop() {
    this.endCountdown()
  }

  back() {
    // Whoever leaves while flights are ordered does not learn whether they are booked.
    if (!this.review.busy) void this.ChangeFlight(true)
  }

  get extras(): Extras {
    return { ...this.services.extras, ...this.vas.extras, ...this.insurance.extras }
  }

  show(step: BookingStep) {
    this.review.open = false
    this.step = step
    this.shell.root.ModuleName = steps[step]
    this.shell.root.ModuleDetail = ''
    if (step === 'payment') void this.engine.payment.settle()
  }

  /** "Proceed" of the first step. */
  async BindPassDetils() {
    const { repricing } = this
    if (!(await this.isComplete())) return
    // Only a confirmed price says what the airlines want to know of the travellers.
    const isPriced = repricing.priced || ((await repricing.confirmPrice()) && (await this.isComplete()))
    if (!isPriced) return
    tellWho(this.shell, this)
    this.vas.PreSelectAddons()
    this.show('addOns')
  }

  /** "Proceed" of the second step: not before the chosen services have the details that they need. */
  proceedToPayment() {
    if (!this.vas.check()) this.show('payment')
  }

  /** Has the booking checked and priced once more before it is reviewed. */
  async isReady(): Promise<boolean> {
    const { engine, shell } = this
    const { payment } = engine
    if (!hasPaymentMode(shell, payment)) return false
    // What is blocked stays as it was agreed.
    if (!engine.Booking_RefNo) {
      const isComplete = (await this.isComplete()) && (await this.repricing.confirmPrice())
      // The new price may ask for more than the travellers have told.
      if (!isComplete || !(await this.isComplete())) return false
      tellWho(shell, this)
    }
    return (await payment.settle()) && this.step === 'payment'
  }

  /** Whether everything is there that the airlines insist on; says and shows what is missing. */
  async isComplete(): Promise<boolean> {
    const isComplete = checkCustomers(this) && (await this.services.CheckMandatorySSR())
    if (!isComplete) this.show('travellers')
    return isComplete
  }

  /** Back to the results for another flight. */
  async ChangeFlight(confirmed = false) {
    const { shell, engine } = this
    const text = 'Are you sure want change your selected flight?'
    if (!confirmed && !(await shell.dialogs.ask({ text }))) return
    shell.LoadPage(engine.booking ? wayBack(shell.platform.local, engine.booking) : 'home')
  }
}
