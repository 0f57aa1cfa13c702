import type { PromoDeal } from '@/checkout/deals/Deals'
import { ReservationDeals } from '@/checkout/deals/ReservationDeals'
import { serverDate } from '@/shell/dates'
import { hundredths } from '@/shell/money'
import type { BusBooking } from '../bus_booking'

/** Promo codes for a journey by bus: what they are worth comes back after it has been paid. */
export class BusDeals extends ReservationDeals {
  /** One that is refused takes the one before with it. */
  override SelectPromoCode(deal: PromoDeal) {
    if (this.refusal(deal)) this.ClosePromoCode()
    super.SelectPromoCode(deal)
  }
}

/** What the deals are asked for. */
export const DealCodeRequest = ({
  Biller_Id,
  PassengerCount,
  JourneyDate,
  SeatFare,
  MarkUpAmount,
}: BusBooking) => ({
  ProductId: '2',
  BillerId: Biller_Id,
  Class_Of_Travel: '0',
  Booking_Type: '0',
  No_Of_Adult: PassengerCount,
  No_Of_Child: '0',
  No_Of_Infant: '0',
  No_Of_Rooms: '0',
  No_Of_Nights: '0',
  StarCategory: '0',
  Operator_Code: '0',
  Travel_Date: serverDate(JourneyDate),
  Amount: hundredths(SeatFare - MarkUpAmount),
})
