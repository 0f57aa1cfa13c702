import { ReservationDeals } from '@/checkout/deals/ReservationDeals'
import type { Held, Reservation } from '@/checkout/ReservationCtrl'
import { PaymentChoice } from '@/payment/payment_choice'
import { hundredths } from '@/shell/money'
import { toNumber, type Given } from '@/shell/outside_values'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { SavedTravellers } from '@/travellers/SavedTravellers'
import type { BlockedRoom } from '../booked_room'
import type { HotelBooking } from '../hotel_records'
import { HotelContact } from './HotelContact'
import { HotelGuests } from './HotelGuests'
import { DealCodeRequest } from './hotel_deals'
import { dueFor, roomPriceRows, type RoomPrice } from './room_price'

/** The chosen room on its way to the payment: who stays, what it costs, and how that is paid. */
export class RoomBooking extends Controller implements Reservation<BlockedRoom> {
  readonly contact: HotelContact
  readonly travellers: HotelGuests
  readonly saved: SavedTravellers
  readonly deals: ReservationDeals
  readonly payment: PaymentChoice
  /** As the agency gave it: it goes back like that. */
  DomTotal_Amount: Given

  constructor(
    readonly shell: Shell,
    readonly ProcessID: string,
    readonly room: HotelBooking,
    /** Once the hotel holds the room nothing of it can be changed any more. */
    public ordered: Held<BlockedRoom> | null = null,
  ) {
    super()
    this.DomTotal_Amount = room.HotelFare.Total_Amount
    this.contact = new HotelContact(shell)
    this.travellers = new HotelGuests(room, shell.root.SelectedCountry)
    this.saved = new SavedTravellers(shell, 3, {
      forms: this.travellers.PassengerDetail,
      customerMobile: () => this.contact.PaxMobileNumber,
    })
    this.deals = new ReservationDeals(shell, () => toNumber(this.DomTotal_Amount))
    this.payment = new PaymentChoice(shell, () => this.TotalAmount)
    this.payment.biller = { BillerID: room.SearchDetails.Biller_Id, SupplierID: 0, SubBillerCode: 0 }
  }

  findDeals() {
    return this.deals.GeneratePromoCode(DealCodeRequest(this.room))
  }

  private get price(): RoomPrice {
    const { total, deal } = this.ordered?.details ?? {
      total: toNumber(this.DomTotal_Amount),
      deal: this.deals.applied,
    }
    return { total, deal, Gateway_Charges: this.payment.Gateway_Charges }
  }

  /** What the gateway or the wallet pays, without the gateway's charge. */
  get TotalAmount() {
    return dueFor(this.price)
  }

  get payable() {
    return hundredths(this.TotalAmount + this.payment.Gateway_Charges)
  }

  get priceRows() {
    return roomPriceRows(this.room, this.price, this.ordered ? undefined : () => this.deals.ClosePromoCode())
  }

  get guests() {
    return this.ordered?.details.guests ?? this.travellers.PushPassengerDetails()
  }

  /** The room with its guests, by which it is known again when it is booked once more. */
  get purchase() {
    const { HotelId, CheckInDate, CheckOutDate } = this.room.SearchDetails
    const names = this.guests.map(({ Firstname, lastName }) => `${Firstname} ${lastName}`.toUpperCase())
    return [HotelId, CheckInDate, CheckOutDate, ...names].join()
  }
}
