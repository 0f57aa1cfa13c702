import { faultsOf } from '@/components/CheckedForm'
import { adultsIn, guestsIn, newRoom, RoomSplitArr, type Room } from '@/components/rooms'
import type { HotelCity } from '@/refdata/hotel_cities'
import { daysAfter, hourText, serverDate } from '@/shell/dates'

/** A hotel stay that employees may book, and the rules for it. Dates are "DD/MM/YYYY". */
export interface HotelStay {
  From: HotelCity | null
  CheckInDate: string
  CheckOutDate: string
  /** "14:00", or empty. */
  ttimefrom: string
  isrefund: boolean
  suppid: string
  roomtype: string
  prefhotel: string
  /** "0" for any. */
  starrating: string
  rooms: Room[]
}

/** An empty stay; further ones take place at the same time unless said otherwise. */
export const nextHotelStay = (today: string, last?: HotelStay): HotelStay => ({
  From: null,
  CheckInDate: last?.CheckInDate ?? today,
  CheckOutDate: last?.CheckOutDate ?? daysAfter(today, 1),
  ttimefrom: last?.ttimefrom ?? '',
  isrefund: false,
  suppid: '',
  roomtype: '',
  prefhotel: '',
  starrating: '0',
  rooms: [newRoom()],
})

export const hotelStayFaults = ({ From }: HotelStay) => faultsOf({ From: !From && 'Please Enter City' })

/** Everybody stays at the fullest one, so that each adult can be named. */
export const adultsToName = (stays: readonly HotelStay[]) =>
  Math.max(...stays.map(({ rooms }) => adultsIn(rooms)))

/** The agency's record of a stay. */
export const hotelStayRecord = (stay: HotelStay) => ({
  City: stay.From?.CityName ?? '',
  cityArray: { Flag: 2, image: '', originalObject: stay.From, title: stay.From?.CityName ?? '' },
  CheckInDate: serverDate(stay.CheckInDate),
  CheckOutDate: serverDate(stay.CheckOutDate),
  CheckInTime: hourText(stay.ttimefrom),
  Refundable: stay.isrefund,
  SupplierId: stay.suppid,
  RoomType: stay.roomtype,
  Prefered_HotelName: stay.prefhotel,
  No_Of_Rooms: stay.rooms.length,
  No_Of_Guests: guestsIn(stay.rooms),
  Star_Rating: Number(stay.starrating),
  CheckInTimeArray: stay.ttimefrom,
  GuestDetails: RoomSplitArr(stay.rooms).map(({ Rooms, Adult_Count, Child_Count, ...children }, index) => ({
    Rooms,
    Adult_Count,
    Child_Count,
    No_Of_Adult: Adult_Count,
    No_of_Child: Child_Count,
    ...children,
    // None for a single guest, with whom the picker starts.
    Child_Age: guestsIn(stay.rooms) > 1 ? stay.rooms[index]!.ages.join(',') : undefined,
  })),
})
export type TravelRequestHotelTrip = ReturnType<typeof hotelStayRecord>
