/*
 * Keeps the latest hotel searches in a cookie and turns them back into stays. Both directions go
 * through readEntries: a push reads the stored list, appends one entry and writes the list back,
 * while a read maps each entry to a stay and reverses the order. The cookie therefore holds the
 * oldest first, and repeats are dropped only on reading.
 */
import { guestsIn, readRooms, RoomSplitArr } from '@/components/rooms'
import type { CookieJar } from '@/platform/cookies'
import { parseJson } from '@/platform/storage'
import { getCCookie, readCookieText, writeCookieText } from '@/shell/cookies'
import { getDayNameMonth, isEarlier, isScreenDate } from '@/shell/dates'
import { toList } from '@/shell/outside_values'
import type { HotelCitySelection } from '../hotel_records'
import { citySelection, newStay, type HotelStay } from './hotel_stay'

interface HotelRecentSearch {
  From: HotelCitySelection
  CheckInDate: string
  CheckOutDate: string
  CheckINdaynameMonth: string
  CheckOutdaynameMonth: string
  Roomscount: number
  GuestCount: number
  RoomDetails: ReturnType<typeof RoomSplitArr>
  PersonalBooking: boolean
}

const COOKIE = 'SearchString'
const KEPT = 3
const DAYS = 5

/** The last searches, newest first and each once; one whose stay has begun is for tonight. */
export function readRecentStays(cookies: CookieJar, today: string): HotelStay[] {
  const stays = readEntries(cookies).map((entry) => {
    // A three-night stay that starts today is not later than today, so it too shrinks to newStay's
    // single night, today to tomorrow.
    const { CheckInDate, CheckOutDate } = isEarlier(today, entry.CheckInDate) ? entry : newStay(today)
    const rooms = readRooms(entry.RoomDetails)
    return { city: entry.From.originalObject, CheckInDate, CheckOutDate, rooms }
  })
  // The keys are made after the dates were replaced, so two past searches with the same city and
  // rooms become one. A Map keeps a key at its first position, which after the reverse is the
  // newest.
  return [...new Map(stays.reverse().map((stay) => [JSON.stringify(stay), stay])).values()]
}

export function pushRecentStay(cookies: CookieJar, stay: HotelStay) {
  const entry: HotelRecentSearch = {
    From: citySelection(stay.city),
    CheckInDate: stay.CheckInDate,
    CheckOutDate: stay.CheckOutDate,
    CheckINdaynameMonth: getDayNameMonth(stay.CheckInDate),
    CheckOutdaynameMonth: getDayNameMonth(stay.CheckOutDate),
    Roomscount: stay.rooms.length,
    GuestCount: guestsIn(stay.rooms),
    RoomDetails: RoomSplitArr(stay.rooms),
    PersonalBooking: false,
  }
  // Repeats use up places: pushing A, B, B, B leaves three entries of B, and A is gone.
  const text = JSON.stringify([...readEntries(cookies), entry].slice(-KEPT))
  writeCookieText(cookies, COOKIE, text, DAYS)
}

/** Oldest first. Earlier clients wrote them as they are; what is damaged is forgotten. */
function readEntries(cookies: CookieJar): HotelRecentSearch[] {
  const entries =
    parseJson<HotelRecentSearch[]>(readCookieText(cookies, COOKIE)) ??
    parseJson<HotelRecentSearch[]>(getCCookie(cookies, COOKIE))
  // readRecentStays uses the city, dates and rooms without checking them again, so an entry
  // lacking one must drop out here.
  return toList(entries).filter(
    (entry) =>
      entry.From?.originalObject?.CityName &&
      isScreenDate(entry.CheckInDate) &&
      isScreenDate(entry.CheckOutDate) &&
      readRooms(entry.RoomDetails).length > 0,
  )
}
