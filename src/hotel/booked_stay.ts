import { readRooms, roomsText } from '@/components/rooms'
import type { Hotel, HotelBooking } from './hotel_records'
import { nightsText } from './search/hotel_stay'

/** A stay as it is shown from the booking to the voucher. */
export interface BookedStay extends Pick<
  Hotel,
  'HotelName' | 'HotelImage' | 'Address' | 'StarCategoryId' | 'CheckInDate' | 'CheckOutDate'
> {
  HotelRoomTypeDesc: string
  /** "2 Nights, 2 Rooms, 5 Guests", where it is known. */
  party?: string
}

export const stayOfRoom = ({
  SearchDetails,
  SearchRequest,
  HotelFare,
  NoofNights,
}: HotelBooking): BookedStay => ({
  ...SearchDetails,
  HotelRoomTypeDesc: [HotelFare.HotelRoomTypeDesc, HotelFare.Inclusion].filter(Boolean).join(', '),
  party: `${nightsText(NoofNights)}, ${roomsText(readRooms(SearchRequest.HotelRoomDetails))}`,
})
