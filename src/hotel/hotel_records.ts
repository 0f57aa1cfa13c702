import type { HotelRoomDetail, RoomObj, RoomTotals } from '@/components/rooms'
import type { Platform } from '@/platform/platform'
import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import type { HotelCity } from '@/refdata/hotel_cities'
import { toGiven, toList, toNumber, toText, type Given } from '@/shell/outside_values'
import { privateKeys } from '@/shell/user_record'

/** What a hotel asks for all rooms and nights of the stay, in rupees: one of its rate plans. */
export interface HotelFare {
  RateplanId: Given
  RoomTypeID: Given
  HotelRoomTypeDesc: string
  Basic_Amount: number
  Tax: number
  Service_Fee_Amount: number
  Trade_Markup_Amount: number
  Total_Amount: number
  Gross_Commission: number
  Net_Commission: number
  /** What the rate includes: "Breakfast, Dinner"; empty for the room alone. */
  Inclusion: string
}

/** A hotel as the results have it. */
export interface Hotel {
  HotelId: string
  Hotel_Key: Given
  HotelName: string
  /** 0 to 5; 0 for one that nobody has rated. */
  StarCategoryId: number
  Address: string
  City: string
  /** Of 5, as its travellers rate it; empty without a rating. */
  TripAdRating: string
  HotelImage: string
  HotelFacilities: { FacilityId: number; FacilityName: string }[]
  /** Decimal degrees; nothing for a hotel that no map can show. */
  Latitude: number | null
  Longitude: number | null
  /** "DD/MM/YYYY" */
  CheckInDate: string
  CheckOutDate: string
  /** Of its cheapest rate, for all rooms and nights of the stay, in rupees. */
  Total_Amount: number
  HotelRatePlanDetails: HotelFare[]
  /** Its rate plans come with its details only. */
  GetRatePlanCallMandatory: boolean
  Biller_Id: Given
  Filler1: Given
}

/** The chosen city as hotel requests carry it. */
export interface HotelCitySelection {
  Flag: 2
  image: ''
  originalObject: HotelCity
  title: string
}

/** One provider's search, as the server gets it and as the next screens find it. */
export interface HotelSearchRequest {
  /** The server knows the search by the process id in it. */
  Header: { ProcessId: string }
  /** City, state and country: "Panaji, Goa, India". */
  Origin: string
  /** "MM/DD/YYYY" */
  CheckInDate: string
  CheckOutDate: string
  HotelRoomDetails: HotelRoomDetail[]
  RoomCount: number
  /** "0": within the home market. */
  TravelType: '0' | '1'
  ProviderId: number
  ThreadId: number
  ResultPerPage: number
  FilterParam: string
  From: HotelCitySelection
  RoomArray: RoomObj[]
  NoofNight: number
}

/** What has been chosen: a hotel and one of its rates, with the search that found them. The booking begins with it. */
export interface HotelBooking {
  /** With which the chosen hotel is booked; that of the results is another one. */
  Hotel_Key: Given
  NoofNights: number
  Search_Key: Given
  Filler1: Given
  Rooms_Count: number
  TotalAdult: [RoomTotals]
  SearchRequest: HotelSearchRequest
  SearchDetails: Hotel
  HotelFare: HotelFare
  PolicyDetails: object
  OperatorID: string
}

/**
 * The hotel that was opened last, and its room once one is chosen. When the room has been blocked, the booking's record
 * takes its place.
 */
const HOTEL_KEY = privateKeys.hotelRoom

export type Stores = Pick<Platform, 'local' | 'run'>

/** That of this tab, or else the last one on this phone: another tab may have gone on with another hotel. */
export const readHotelRecord = <Kept>({ run, local }: Stores) =>
  readRecord<Kept>(run, HOTEL_KEY) ?? readRecord<Kept>(local, HOTEL_KEY)

export const isHotelOfTab = ({ run }: Stores) => run.read(HOTEL_KEY) !== null

/** False when the phone has no room for it. */
export const writeHotelRecord = ({ run, local }: Stores, record: object) =>
  [run, local].every((store) => writeRecord(store, HOTEL_KEY, record))

/** Changes the record of a booking wherever it is kept, or removes it; that of another one stays. */
export function changeHotelRecord({ run, local }: Stores, Booking_RefNo: string, change: object | null) {
  for (const store of [run, local]) {
    const record = readRecord<{ Booking_RefNo?: string }>(store, HOTEL_KEY)
    if (record?.Booking_RefNo !== Booking_RefNo) continue
    if (change) writeRecord(store, HOTEL_KEY, { ...record, ...change })
    else store.remove(HOTEL_KEY)
  }
}

/** The chosen room; nothing while none is chosen. */
export function readChosenRoom(stores: Stores): HotelBooking | null {
  const record = readHotelRecord<HotelBooking>(stores)
  return record?.HotelFare && record.SearchDetails && record.SearchRequest ? record : null
}

/** Has the hotel search show its last results again instead of the form. */
const AGAIN_KEY = 'ReSearch'
export const askForResults = (store: KeyStore) => store.write(AGAIN_KEY, '1')
/** Whether the last results are wanted. They are shown once. */
export function takeResultsWish(store: KeyStore): boolean {
  const wanted = store.read(AGAIN_KEY) === '1'
  store.remove(AGAIN_KEY)
  return wanted
}

type Sent<T> = { [K in keyof T]?: unknown }

export const readFare = (sent: Sent<HotelFare>): HotelFare => ({
  ...sent,
  RateplanId: toGiven(sent.RateplanId),
  RoomTypeID: toGiven(sent.RoomTypeID),
  HotelRoomTypeDesc: toText(sent.HotelRoomTypeDesc),
  Basic_Amount: toNumber(sent.Basic_Amount),
  Tax: toNumber(sent.Tax),
  Service_Fee_Amount: toNumber(sent.Service_Fee_Amount),
  Trade_Markup_Amount: toNumber(sent.Trade_Markup_Amount),
  Total_Amount: toNumber(sent.Total_Amount),
  Gross_Commission: toNumber(sent.Gross_Commission),
  Net_Commission: toNumber(sent.Net_Commission),
  Inclusion: toText(sent.Inclusion),
})

/** Rate plans from outside. One without a price cannot be booked. */
export const readFares = (sent: unknown) =>
  toList(sent as Sent<HotelFare>[])
    .map(readFare)
    .filter(({ Total_Amount }) => Total_Amount > 0)

/** A hotel from outside; nothing for one that could not be opened. */
export function readHotel(sent: Sent<Hotel>): Hotel | null {
  const HotelId = toText(sent.HotelId)
  if (!HotelId) return null
  return {
    ...sent,
    HotelId,
    Hotel_Key: toGiven(sent.Hotel_Key),
    HotelName: toText(sent.HotelName),
    StarCategoryId: toNumber(sent.StarCategoryId),
    Address: toText(sent.Address),
    City: toText(sent.City),
    TripAdRating: toText(sent.TripAdRating),
    HotelImage: toText(sent.HotelImage),
    HotelFacilities: toList(sent.HotelFacilities as Sent<Hotel['HotelFacilities'][number]>[]).map(
      ({ FacilityId, FacilityName }) => ({
        FacilityId: toNumber(FacilityId),
        FacilityName: toText(FacilityName),
      }),
    ),
    ...readPosition(sent),
    CheckInDate: toText(sent.CheckInDate),
    CheckOutDate: toText(sent.CheckOutDate),
    Total_Amount: toNumber(sent.Total_Amount),
    HotelRatePlanDetails: readFares(sent.HotelRatePlanDetails),
    GetRatePlanCallMandatory: sent.GetRatePlanCallMandatory === true,
    Biller_Id: toGiven(sent.Biller_Id),
    Filler1: toGiven(sent.Filler1),
  }
}

/** Both or neither: half a position is none. */
export function readPosition(sent: { Latitude?: unknown; Longitude?: unknown }) {
  const [Latitude, Longitude] = [sent.Latitude, sent.Longitude].map((value) => parseFloat(toText(value)))
  return Number.isFinite(Latitude) && Number.isFinite(Longitude)
    ? { Latitude: Latitude!, Longitude: Longitude! }
    : { Latitude: null, Longitude: null }
}
