import dayjs from 'dayjs'
import { bookedUntil, screenDate, SERVER_DATE, serverDate } from '@/shell/dates'

/** The lists of bookings, as the agency's server knows them. */
export const bookingLists = [
  { caption: 'Up Coming', Type: 'BOOKING_DATE_LIVE' },
  { caption: 'Cancelled Booking', Type: 'BOOKING_DATE_CANCELLED' },
  { caption: 'Completed Booking', Type: '' },
] as const

export type BookingList = (typeof bookingLists)[number]['Type']

/** What was booked in the last six months. */
export const listRequest = (Type: BookingList, CustomerMobile: string, now: Date) => ({
  Month: dayjs(now).format('MM'),
  Year: dayjs(now).format('YYYY'),
  Type,
  FromDate: dayjs(now).subtract(6, 'month').format(SERVER_DATE),
  ToDate: serverDate(bookedUntil(screenDate(now), now)),
  CustomerMobile,
})
