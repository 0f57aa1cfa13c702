import type { HotelBooking } from '../hotel_records'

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
