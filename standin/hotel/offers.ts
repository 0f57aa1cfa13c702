import dayjs from 'dayjs'
import { daysBetween, SERVER_DATE } from '@/shell/dates'
import { agencyTime } from '../agency_time'
import { seeded } from '../seeded'
import { facilityName, NO_PLANS, picturesOf, type Hotel } from './hotels'

/** What a search asks a provider for. */
export interface Stay {
  /** "MM/DD/YYYY" */
  CheckInDate: string
  CheckOutDate: string
  HotelRoomDetails: { Adult_Count: number; Child_Count: number }[]
}

/** A hotel for a stay. */
export interface Offer {
  hotel: Hotel
  stay: Stay
  plans: Plan[]
}

/** Amounts are for all rooms and nights. */
export interface Plan {
  RateplanId: number
  RoomTypeID: string
  HotelRoomTypeDesc: string
  Basic_Amount: number
  Tax: number
  Service_Fee_Amount: number
  Trade_Markup_Amount: number
  Total_Amount: number
  Gross_Commission: number
  Net_Commission: number
  Inclusion: string
}

/** What the agency notes of a booked room. */
export interface BookedHotel extends Pick<Offer, 'hotel' | 'stay'> {
  plan: Plan
  guests: { RoomNo: number; Passengertyp: string; Title: string; Firstname: string; lastName: string }[]
  /** The agency was asked to book it. */
  isAsked?: boolean
  /** The hotel's own reference, once it has confirmed. */
  supplier: string
}

const hundredths = (amount: number) => Math.round(amount * 100) / 100
export const recordDate = (date: string) => dayjs(date, SERVER_DATE).format('DD/MM/YYYY')
export const nightsOf = ({ CheckInDate, CheckOutDate }: Stay) =>
  daysBetween(recordDate(CheckInDate), recordDate(CheckOutDate))

const roomTypes = ['Standard Room', 'Deluxe Room with Balcony', 'Family Suite, 2 Bedrooms']
const meals: [text: string, perGuest: number][] = [
  ['', 0],
  ['Breakfast', 240],
  ['Breakfast, Dinner, Welcome Drink', 790],
]
/** Nothing comes back for these. */
export const isFinal = ({ RateplanId }: Plan) => RateplanId % 10 === 0

export function offerOf(hotel: Hotel, stay: Stay): Offer {
  const nights = nightsOf(stay)
  const rooms = stay.HotelRoomDetails
  const guests = rooms.reduce((sum, room) => sum + room.Adult_Count + room.Child_Count, 0)
  const plans = roomTypes.slice(0, 1 + Math.ceil(hotel.stars / 2)).flatMap((type, level) =>
    meals.slice(0, hotel.stars > 2 ? 3 : 2).flatMap(([Inclusion, meal], index): Plan | [] => {
      if (level && seeded(`${hotel.id} ${level} ${index}`) < 0.3) return []
      const extra = guests > 2 * rooms.length ? (guests - 2 * rooms.length) * hotel.price * 0.25 : 0
      const night = hotel.price * (1 + level * 0.35) * rooms.length + extra + meal * guests
      const Basic_Amount = hundredths(night * nights)
      const Tax = hundredths(Basic_Amount * (hotel.price < 7500 ? 0.05 : 0.18))
      const Trade_Markup_Amount = 50 * rooms.length
      return {
        RateplanId: 1000 + level * 100 + index * 10 + (index ? 1 : 0),
        RoomTypeID: `${hotel.id}-${'ABC'[level]}`,
        HotelRoomTypeDesc: type,
        Basic_Amount,
        Tax,
        Service_Fee_Amount: 99,
        Trade_Markup_Amount,
        Total_Amount: hundredths(Basic_Amount + Tax + 99 + Trade_Markup_Amount),
        Gross_Commission: hundredths(Basic_Amount * 0.04),
        Net_Commission: hundredths(Basic_Amount * 0.036),
        Inclusion,
      }
    }),
  )
  return { hotel, stay, plans }
}

/** Some suppliers tell their rate plans only with the details of the hotel. */
export const plansComeLater = ({ id, name }: Hotel) => name === NO_PLANS || Number(id) % 3 === 0
export const totalOf = ({ plans }: Offer) => plans[0]!.Total_Amount
export const keyOf = ({ id }: Hotel) => `H${id}`
/** The key with which a hotel is booked once its details have been seen. */
export const bookingKeyOf = (hotel: Hotel) => `${keyOf(hotel)}-B`

/** A hotel as the results have it, with the oddities of several suppliers. */
export function recordOf(offer: Offer) {
  const { hotel, stay, plans } = offer
  const odd = Number(hotel.id) % 10
  return {
    HotelId: hotel.id,
    Hotel_Key: keyOf(hotel),
    HotelName: hotel.name,
    StarCategoryId: odd === 1 ? String(hotel.stars) : hotel.stars,
    Address: hotel.address,
    City: hotel.city.name,
    TripAdRating: hotel.rating,
    HotelImage: picturesOf(hotel)[0],
    HotelFacilities: hotel.facilities.length
      ? hotel.facilities.map((FacilityId) => ({ FacilityId, FacilityName: facilityName(FacilityId) }))
      : null,
    Latitude: odd === 9 ? '' : odd === 2 ? hotel.latitude : String(hotel.latitude),
    Longitude: odd === 9 ? '' : odd === 2 ? hotel.longitude : String(hotel.longitude),
    CheckInDate: recordDate(stay.CheckInDate),
    CheckOutDate: recordDate(stay.CheckOutDate),
    Total_Amount: totalOf(offer),
    Gross_Commission: plans[0]!.Gross_Commission,
    Trade_Markup_Amount: plans[0]!.Trade_Markup_Amount,
    HotelRatePlanDetails: plansComeLater(hotel) ? [] : plans,
    GetRatePlanCallMandatory: plansComeLater(hotel),
    Biller_Id: '31',
    Filler1: `S${hotel.provider}`,
  }
}

/** Nobody arrives on a day that is over. */
export const isTooLate = ({ stay }: Offer, now: Date) => agencyTime(stay.CheckInDate, 24 * 60) <= now

/** The hotel that a key of a search means. */
export function findOffer(
  { hotelSearches }: { hotelSearches: ReadonlyMap<string, Offer[]> },
  searchKey: unknown,
  hotelKey: unknown,
): Offer | undefined {
  const [, search = ''] = String(searchKey).split('~')
  return hotelSearches
    .get(search)
    ?.find(({ hotel }) => [keyOf(hotel), bookingKeyOf(hotel)].includes(String(hotelKey)))
}
