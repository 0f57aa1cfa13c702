import { watch } from 'vue'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { SavedTravellers } from '@/travellers/SavedTravellers'
import { keepTyped, takeTyped, typedTravellers } from '@/travellers/typed_travellers'
import { checkCustomers, tellWho } from './customer_checks'
import type { OpenBooking } from './OpenBooking'
import { Repricing } from './Repricing'
import { BookingReview } from './review/BookingReview'
import { wayBack } from './way_back'

/** The steps of a booking, each a page of its own, and what the header says of them. */
const headings = {
  travellers: 'FLIGHT ITINERARY DETAILS',
  addOns: 'Add-ons DETAILS',
  payment: 'Payment DETAILS',
}
type BookingStep = keyof typeof headings

/** From the chosen flights to their payment, in three steps. */
export class BookingSteps extends Controller {
  step: BookingStep = 'travellers'
  readonly saved: SavedTravellers
  readonly repricing: Repricing
  readonly review: BookingReview

  constructor(
    private readonly shell: Shell,
    readonly booking: OpenBooking,
  ) {
    super()
    this.saved = new SavedTravellers(shell, 1, {
      forms: booking.travellers.PassengerDetail,
      customerMobile: () => booking.contact.PaxMobileNumber,
      onwardAirline: booking.travellers.journey.airlines?.[0],
    })
    this.repricing = new Repricing(shell, booking, () => this.ChangeFlight(true))
    this.review = new BookingReview(shell, booking, this)
  }

  async start() {
    const { booking } = this
    const { run } = this.shell.platform
    if (booking.record.OwnerTravels) booking.travellers.takeUser()
    takeTyped(run, booking.ProcessID, booking, booking.lapsedTyped)
    void booking.payment.InitPG()
    if (booking.Booking_RefNo) return this.show('payment')
    this.show('travellers')
    watch(
      () => typedTravellers(booking.ProcessID, booking),
      (typed) => booking.order || keepTyped(run, typed),
      { deep: true },
    )
    void booking.vas.FetchVAS()
    void booking.insurance.FetchInsurance()
    await this.repricing.priceOnArrival()
  }

  /** To the step before, where everything stands as it was typed; from the first one to the results. */
  back() {
    // Whoever leaves while flights are ordered does not learn whether they are booked.
    if (this.review.busy) return
    if (this.step === 'travellers' || this.booking.order) void this.ChangeFlight(true)
    else this.show(this.step === 'payment' ? 'addOns' : 'travellers')
  }

  show(step: BookingStep) {
    this.review.open = false
    this.step = step
    this.shell.root.ModuleName = headings[step]
    this.shell.root.ModuleDetail = ''
  }

  /** "Proceed" of the first step. */
  async BindPassDetils() {
    const { repricing, booking } = this
    if (!(await this.TicketBookingValid())) return
    // Only a confirmed price says what the airlines want to know of the travellers.
    const isPriced =
      repricing.priced || ((await repricing.confirmPrice()) && (await this.TicketBookingValid()))
    if (!isPriced) return
    tellWho(booking)
    booking.vas.PreSelectAddons()
    this.show('addOns')
  }

  /** "Proceed" of the second step: not before the chosen services have the details that they need. */
  proceedToPayment() {
    if (!this.booking.vas.check()) this.show('payment')
  }

  /** Has the booking checked and priced once more before it is reviewed. */
  async isReady(): Promise<boolean> {
    const { booking } = this
    const { payment } = booking
    if (!payment.isChosen()) return false
    // What is blocked stays as it was agreed.
    if (!booking.Booking_RefNo) {
      const isComplete = (await this.TicketBookingValid()) && (await this.repricing.confirmPrice())
      // The new price may ask for more than the travellers have told.
      if (!isComplete || !(await this.TicketBookingValid())) return false
      tellWho(booking)
    }
    return (await payment.settle()) && this.step === 'payment'
  }

  /** Whether everything is there that the airlines insist on; says and shows what is missing. */
  async TicketBookingValid(): Promise<boolean> {
    const { booking } = this
    const isComplete = checkCustomers(booking) && (await booking.services.CheckMandatorySSR())
    if (!isComplete) this.show('travellers')
    return isComplete
  }

  /** Back to the results for another flight. */
  async ChangeFlight(confirmed = false) {
    const { shell, booking } = this
    const text = 'Are you sure want change your selected flight?'
    if (confirmed || (await shell.dialogs.ask({ text })))
      shell.LoadPage(wayBack(shell.platform.local, booking.record))
  }
}
