import { Deals, type PromoDeal } from '@/checkout/deals/Deals'
import type { Shell } from '@/shell/shell'
import type { HotelBooking } from '../hotel_records'

/** Promo codes for a room. */
export class HotelDeals extends Deals {
  constructor(
    shell: Shell,
    private readonly total: () => number,
  ) {
    super(shell)
  }

  /** Nobody is paid for staying. */
  protected override refusal({ value }: PromoDeal) {
    return value < this.total() ? undefined : 'You are Selecting promocode Greater than total cost..'
  }
}

/** What the deals are asked for. */
export const DealCodeRequest = ({
  SearchDetails,
  TotalAdult: [guests],
  Rooms_Count,
  NoofNights,
  SearchRequest,
  HotelFare,
}: HotelBooking) => ({
  ProductId: '3',
  BillerId: SearchDetails.Biller_Id,
  Class_Of_Travel: '0',
  Booking_Type: '0',
  No_Of_Adult: guests.TotalAdult,
  No_Of_Child: guests.TotalChild,
  No_Of_Infant: '0',
  No_Of_Rooms: Rooms_Count,
  No_Of_Nights: NoofNights,
  StarCategory: '0',
  Operator_Code: '0',
  Travel_Date: SearchRequest.CheckInDate,
  Amount: HotelFare.Total_Amount - HotelFare.Trade_Markup_Amount,
})
