import { watch } from 'vue'
import { UpdateUserInfo } from '@/account/save_user'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { screenAddress } from '@/shell/site_base'
import { ContactDetails } from '@/travellers/ContactDetails'
import { GstEntry } from '@/travellers/GstEntry'
import type { Passenger } from '@/travellers/passenger'
import { PassengerForms } from '@/travellers/PassengerForms'
import { BookingEngine } from '../booking/BookingEngine'
import { noExtras } from '../booking/booking_amounts'
import { checkCustomers, hasPaymentMode, tellWho } from '../booking/customer_checks'
import { FareAlert } from '../booking/FareAlert'
import { journeyOf } from '../booking/journey'
import { Repricing } from '../booking/Repricing'
import { chosenTrips } from '../booking/reprice_request'
import { BookingReview } from '../booking/review/BookingReview'
import { wayBack } from '../booking/way_back'
import { quickRepriceRequest } from './quick_reprice_request'
import { isEnough } from './signed_in_traveller'

/**
 * The booking of one flight for whoever is signed in, over the results: one page from the price to the payment. While it
 * is open, the address is that of the booking screen, which goes on with it after a fresh start.
 */
export class QuickBookingCtrl extends Controller {
  readonly engine: BookingEngine
  readonly fareAlert = new FareAlert()
  readonly contact: ContactDetails
  readonly gst = new GstEntry()
  readonly repricing: Repricing
  readonly review: BookingReview
  /** Who is signed in, alone. */
  travellers: PassengerForms | null = null
  open = true
  /** The price is known and accepted: the booking can be reviewed and made. */
  priced = false
  /** The passenger dialog is open. */
  editing = false
  /** The traveller as the dialog was opened. */
  private known: Passenger | null = null
  private readonly results: string
  private readonly path: string

  constructor(
    private readonly shell: Shell,
    ProcessID: string,
  ) {
    super()
    this.results = shell.href
    this.path = `FlightBooking/refno=${ProcessID}`
    this.engine = new BookingEngine(shell, ProcessID, () => noExtras)
    this.engine.payment.seeksDiscount = false
    this.contact = new ContactDetails(shell)
    this.repricing = new Repricing(shell, this.engine, this, quickRepriceRequest)
    this.review = new BookingReview(shell, this.engine, this)
  }

  async start() {
    const { shell, engine } = this
    // It has just been chosen.
    engine.load()
    engine.keep({ OwnerTravels: true })
    this.travellers = new PassengerForms(shell, journeyOf(engine.booking!))
    this.travellers.takeUser()
    watch(
      () => shell.root.UserInfo,
      () => this.contact.takeUser(),
    )
    shell.root.ShowPreLoader = false
    shell.platform.address.replace(screenAddress(shell, this.path))
    this.searchFromResults()
    void engine.payment.InitPG()
    this.priced = await this.isReady()
    if (this.priced) this.review.ShowReviewPage()
  }

  get form() {
    return this.travellers!.PassengerDetail[0]!
  }

  back() {
    this.ChangeFlight()
  }

  /** Finds out what the flight costs now, and whether all that its airline asks for can be told here. */
  async isReady(): Promise<boolean> {
    const { shell, engine, repricing, contact, form } = this
    const before = engine.onShow
    await engine.GetBookingAlert()
    if (!this.open) return false
    if (!(await repricing.confirmPrice(before))) {
      this.ChangeFlight()
      return false
    }
    const isQuick = isEnough(chosenTrips(engine.booking!), form) && !contact.check()
    if (!isQuick) shell.LoadPage(this.path)
    return isQuick
  }

  /** Whether the booking can be made; says and shows what is missing. */
  async isComplete(): Promise<boolean> {
    const { shell, engine, travellers } = this
    const isComplete = checkCustomers(this)
    if (travellers!.faults.length) void this.QuickBookEditPax(0)
    if (!isComplete || !hasPaymentMode(shell, engine.payment)) return false
    tellWho(shell, this)
    return true
  }

  async BookTicket() {
    const { review, engine } = this
    await review.BookTicket(1)
    // What has been refused is no longer there to be reviewed; what has been ordered is still to be paid.
    if (!review.open && !engine.booking!.Order) this.ChangeFlight()
  }

  /** 0 opens the passenger dialog, 1 takes what was entered there, into the profile as well. */
  async QuickBookEditPax(option: 0 | 1) {
    const { shell, travellers, form } = this
    if (option === 0) this.known = { ...form.passenger }
    this.editing = option === 0 || travellers!.check() !== undefined
    if (this.editing) return
    const { Title, First_Name: FirstName, Last_Name: LastName } = form.passenger
    const user = shell.root.UserInfo
    const isKnown = user?.Title === Title && user.FirstName === FirstName && user.LastName === LastName
    if (user && !isKnown) await UpdateUserInfo(shell, { ...user, Title, FirstName, LastName })
  }

  /** Closes the passenger dialog. What was typed there and not confirmed is not booked. */
  leavePassenger() {
    Object.assign(this.form.passenger, this.known)
    this.editing = false
  }

  /** Back to the results. Those of a flight that has been ordered are out of date. */
  ChangeFlight() {
    const { shell, engine, review } = this
    if (review.busy || !this.open) return
    if (engine.booking!.Order) return shell.LoadPage(wayBack(shell.platform.local, engine.booking!))
    engine.stopPricing()
    this.open = false
    shell.platform.address.replace(this.results)
  }

  /** Fresh results are searched by their own address. */
  private searchFromResults() {
    const { shell } = this
    const { searchAgain } = shell
    shell.searchAgain = () => {
      this.ChangeFlight()
      searchAgain?.()
    }
  }
}
