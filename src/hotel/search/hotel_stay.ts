import { PushHotelRoomDetail, readRooms, RoomSplitArr, newRoom, type Room } from '@/components/rooms'
import { CL } from '@/localisation/localisation'
import type { HotelCity } from '@/refdata/hotel_cities'
import {
  daysAfter,
  daysBetween,
  FormatDate,
  isEarlier,
  SCREEN_DATE,
  SERVER_DATE,
  serverDate,
  shownDate,
} from '@/shell/dates'
import type { Deployment } from '@/shell/deployment'
import type { HotelCitySelection, HotelSearchRequest } from '../hotel_records'
import { PAGE_SIZE } from './hotel_query'

/** What a hotel search asks for. */
export interface HotelStay {
  city: HotelCity
  /** "DD/MM/YYYY" */
  CheckInDate: string
  CheckOutDate: string
  rooms: Room[]
}

/** The form starts with it. */
const defaultCity: HotelCity = {
  CityId: 50045,
  CityName: 'Chennai, Tamil Nadu, India',
  CountryCode: 'IN',
  OrderId: 1,
  PopCity: '0',
  StateId: 78,
  StateName: 'INDIA',
  Type: 'H',
}

export const newStay = (today: string): HotelStay => ({
  city: defaultCity,
  CheckInDate: today,
  CheckOutDate: daysAfter(today, 1),
  rooms: [newRoom()],
})

/** A copy to change. */
export const copyStay = (stay: HotelStay): HotelStay => ({
  ...stay,
  rooms: stay.rooms.map((room) => ({ ...room, ages: [...room.ages] })),
})

/** Another first night makes it a stay of one. */
export const setCheckIn = (stay: HotelStay, day: string) =>
  void Object.assign(stay, { CheckInDate: day, CheckOutDate: daysAfter(day, 1) })

export const nightsOf = ({ CheckInDate, CheckOutDate }: HotelStay) => daysBetween(CheckInDate, CheckOutDate)

/** A stay that would have begun on a day that has passed begins today, with as many nights. */
export const stayFromToday = (stay: HotelStay, today: string): HotelStay =>
  isEarlier(stay.CheckInDate, today)
    ? { ...stay, CheckInDate: today, CheckOutDate: daysAfter(today, nightsOf(stay)) }
    : stay

/** The same nights a day later or earlier; nothing when they would begin before today. */
export function moveStay(
  stay: HotelStay,
  direction: 'increase' | 'decrease',
  today: string,
): HotelStay | undefined {
  const days = direction === 'increase' ? 1 : -1
  const CheckInDate = daysAfter(stay.CheckInDate, days)
  if (isEarlier(CheckInDate, today)) return undefined
  return { ...stay, CheckInDate, CheckOutDate: daysAfter(stay.CheckOutDate, days) }
}

/** "Panaji, Goa, India" → "Panaji" */
export const cityName = ({ CityName }: HotelCity) => CityName.split(',')[0]!

/** "20/01/2027" → "Wed, 20 Jan" */
export const dayText = (date: string) => shownDate(date, SCREEN_DATE, 'ddd, DD MMM')

export const nightsText = (nights: number) => `${nights} ${CL(nights === 1 ? 'Night' : 'Nights')}`

/** "2 Rooms / 3 Nights", beside a price for all of them */
export const stayText = (rooms: number, nights: number) =>
  `${rooms} ${CL(rooms === 1 ? 'Room' : 'Rooms')} / ${nightsText(nights)}`

export const GetTravelType = ({ Type }: HotelCity) => (Type === 'H' ? '0' : '1')

/** The providers that a search in the city asks, in their order. */
export const providersFor = (city: HotelCity, { B2C }: Deployment['ThreadList']) =>
  Object.values(GetTravelType(city) === '0' ? B2C.Domestic : B2C.International).flat()

export const citySelection = (city: HotelCity): HotelCitySelection => ({
  Flag: 2,
  image: '',
  originalObject: city,
  title: city.CityName,
})

const everyStar = '0^1^2^3^4^5'

/** One provider's search. `ThreadId` is its number among them, from 1. */
export const hotelSearchRequest = (
  stay: HotelStay,
  ProviderId: number,
  ThreadId: number,
): Omit<HotelSearchRequest, 'Header'> => ({
  Origin: stay.city.CityName,
  CheckInDate: serverDate(stay.CheckInDate),
  CheckOutDate: serverDate(stay.CheckOutDate),
  HotelRoomDetails: PushHotelRoomDetail(stay.rooms),
  RoomCount: stay.rooms.length,
  TravelType: GetTravelType(stay.city),
  ProviderId,
  ThreadId,
  ResultPerPage: PAGE_SIZE,
  FilterParam: `${everyStar}$${everyStar}$`,
  From: citySelection(stay.city),
  RoomArray: RoomSplitArr(stay.rooms),
  NoofNight: nightsOf(stay),
})

/** The stay that a kept request was made for. */
export const stayOf = (request: HotelSearchRequest): HotelStay => ({
  city: request.From.originalObject,
  CheckInDate: FormatDate(request.CheckInDate, SERVER_DATE, SCREEN_DATE),
  CheckOutDate: FormatDate(request.CheckOutDate, SERVER_DATE, SCREEN_DATE),
  rooms: readRooms(request.RoomArray),
})
