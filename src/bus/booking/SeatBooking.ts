import type { Held, Reservation } from '@/checkout/ReservationCtrl'
import { PaymentChoice } from '@/payment/payment_choice'
import { hundredths } from '@/shell/money'
import { gstNumber } from '@/shell/request_header'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { ContactDetails } from '@/travellers/ContactDetails'
import { SavedTravellers } from '@/travellers/SavedTravellers'
import type { BlockedSeats, ChosenSeats } from '../bus_booking'
import { fareRows, type BusFares } from './bus_fares'
import { BusDeals, DealCodeRequest } from './BusDeals'
import { BusPassengers } from './BusPassengers'

export const LONGEST_REMARK = 50

/** The chosen seats on their way to the payment: who travels, what it costs, and how that is paid. */
export class SeatBooking extends Controller implements Reservation<BlockedSeats> {
  readonly contact: ContactDetails
  readonly travellers: BusPassengers
  readonly saved: SavedTravellers
  readonly deals: BusDeals
  readonly payment: PaymentChoice
  Remarks: string
  /** As the operator told them last. */
  fares: BusFares
  /** As it was known when the booking was opened; guests have none. */
  readonly GSTINNumber?: string

  constructor(
    readonly shell: Shell,
    readonly chosen: ChosenSeats,
    /** Once the seats are held nothing of them can be changed any more. */
    public ordered: Held<BlockedSeats> | null = null,
  ) {
    super()
    const { booking, seats } = chosen
    this.fares = ordered?.details.booking ?? booking
    this.GSTINNumber = gstNumber(shell.root.UserInfo?.GSTINNumber) || undefined
    const { Origin, Destination, DepartureTime, ArrivalTime } = booking
    this.Remarks = `${Origin}-${Destination}(${DepartureTime}-${ArrivalTime})`.slice(0, LONGEST_REMARK)
    this.contact = new ContactDetails(shell)
    this.travellers = new BusPassengers(seats)
    this.saved = new SavedTravellers(shell, 2, {
      forms: this.travellers.PassengerDetail,
      customerMobile: () => this.contact.PaxMobileNumber,
    })
    this.deals = new BusDeals(shell, () => this.fares.SeatFare)
    this.payment = new PaymentChoice(shell, () => this.fares.SeatFare)
  }

  findDeals() {
    return this.deals.GeneratePromoCode(DealCodeRequest(this.chosen.booking))
  }

  get ProcessID() {
    return this.chosen.booking.ProcessID
  }

  get passengers() {
    return this.ordered?.details.passengers ?? this.travellers.PushPassengerDetails()
  }

  /** What a deal is worth: it comes back after the payment. */
  get cashback(): number {
    const { ordered, deals } = this
    return (ordered ? ordered.details.booking.DealDetails?.DealValue : deals.applied?.value) ?? 0
  }

  /** What is debited now. */
  get payable() {
    return hundredths(this.fares.SeatFare + this.payment.Gateway_Charges)
  }

  /** "Total Booking Cost": what is left once that has come. */
  get TotalBookingCost() {
    return hundredths(this.payable - this.cashback)
  }

  get priceRows() {
    return fareRows(this.fares, this.payment.Gateway_Charges)
  }

  /** The bus with its passengers, by which it is known again when it is booked once more. */
  get purchase() {
    const { JourneyDate, Origin, Destination, OperatorName, DepartureTime } = this.chosen.booking
    const names = this.passengers.map(({ PAX_Name }) => PAX_Name.toUpperCase())
    return [JourneyDate, Origin, Destination, OperatorName, DepartureTime, ...names].join()
  }
}
