import { watch } from 'vue'
import { UpdateUserInfo } from '@/account/save_user'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { screenAddress } from '@/shell/site_base'
import type { Passenger } from '@/travellers/passenger'
import { checkCustomers, tellWho } from '../booking/customer_checks'
import { OpenBooking } from '../booking/OpenBooking'
import { Repricing } from '../booking/Repricing'
import { chosenTrips } from '../booking/reprice_request'
import { BookingReview } from '../booking/review/BookingReview'
import { wayBack } from '../booking/way_back'
import { readFlightBooking } from '../flight_booking'
import { quickBooking } from './quick_requests'
import { isEnough } from './signed_in_traveller'

/**
 * The booking of one flight for whoever is signed in, over the results: one page from the price to the payment. While it
 * is open, the address is that of the booking screen, which goes on with it after a fresh start.
 */
export class QuickBookingCtrl extends Controller {
  readonly booking: OpenBooking
  readonly repricing: Repricing
  readonly review: BookingReview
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
    // It has just been chosen.
    const record = readFlightBooking(shell.platform.local, ProcessID)!
    this.booking = new OpenBooking(shell, record, quickBooking)
    this.repricing = new Repricing(shell, this.booking, () => this.ChangeFlight())
    this.review = new BookingReview(shell, this.booking, this)
  }

  async start() {
    const { shell, booking } = this
    booking.keep({ OwnerTravels: true })
    // A code is for those who have one.
    booking.deals.Promoinput = ''
    booking.travellers.takeUser()
    watch(
      () => shell.root.UserInfo,
      () => booking.contact.takeUser(),
    )
    shell.platform.address.replace(screenAddress(shell, this.path))
    this.searchFromResults()
    void booking.payment.InitPG()
    this.priced = await this.isReady()
    if (this.priced) this.review.ShowReviewPage()
  }

  get form() {
    return this.booking.travellers.PassengerDetail[0]!
  }

  back() {
    this.ChangeFlight()
  }

  /** Finds out what the flight costs now, and whether all that its airline asks for can be told here. */
  async isReady(): Promise<boolean> {
    const { shell, booking, repricing, form } = this
    const before = booking.onShow
    await booking.GetBookingAlert()
    if (!this.open) return false
    if (!(await repricing.confirmPrice(before))) {
      this.ChangeFlight()
      return false
    }
    const isQuick = isEnough(chosenTrips(booking.record), form) && !booking.contact.check()
    if (!isQuick) shell.LoadPage(this.path)
    return isQuick
  }

  /** Whether the booking can be made; says and shows what is missing. */
  async TicketBookingValid(): Promise<boolean> {
    const { booking } = this
    const isComplete = checkCustomers(booking)
    if (booking.travellers.faults.length) void this.QuickBookEditPax(0)
    if (!isComplete || !booking.payment.isChosen()) return false
    tellWho(booking)
    return true
  }

  async BookTicket() {
    const { review, booking } = this
    await review.BookTicket(1)
    // What has been refused is no longer there to be reviewed; what has been ordered is still to be paid.
    if (!review.open && !booking.record.Order) this.ChangeFlight()
  }

  /** 0 opens the passenger dialog, 1 takes what was entered there, into the profile as well. */
  async QuickBookEditPax(option: 0 | 1) {
    const { shell, booking, form } = this
    if (option === 0) this.known = { ...form.passenger }
    this.editing = option === 0 || booking.travellers.check() !== undefined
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
    const { shell, booking, review } = this
    if (review.busy || !this.open) return
    if (booking.record.Order) return shell.LoadPage(wayBack(shell.platform.local, booking.record))
    booking.stopPricing()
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
