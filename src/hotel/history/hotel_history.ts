import dayjs from 'dayjs'
import { SERVER_DATE } from '@/shell/dates'
import { toList, toNumber, toText } from '@/shell/outside_values'

/** The lists of stays, as the agency's server knows them. */
export const histories = [
  { caption: 'Up Coming', Type: 'BOOKING_DATE_LIVE' },
  { caption: 'Cancelled Booking', Type: 'BOOKING_DATE_CANCELLED' },
  { caption: 'Completed Booking', Type: '' },
] as const

export type HistoryType = (typeof histories)[number]['Type']

/** A stay in a list. */
export interface HistoryStay {
  Booking_RefNo: string
  /** The hotel's own reference. */
  Supplier_Refno: string
  HotelName: string
  /** City */
  Origin: string
  /** "DD/MM/YYYY" */
  CheckInDate: string
  CheckOutDate: string
  /** What was paid, with the gateway's charge. */
  amount: number
}

/** The stays that were booked in the last six months. */
export const HotelHistoryRequest = (Type: HistoryType, CustomerMobile: string, now: Date) => ({
  Month: dayjs(now).format('MM'),
  Year: dayjs(now).format('YYYY'),
  Type,
  FromDate: dayjs(now).subtract(6, 'month').format(SERVER_DATE),
  ToDate: dayjs(now).format(SERVER_DATE),
  CustomerMobile,
})

/** A time may stand behind the day. */
const dayOf = (date: unknown) => toText(date).split(' ')[0]!

export function readStays(data: unknown): HistoryStay[] {
  const { HotelAvailableBookings } = (data ?? {}) as { HotelAvailableBookings?: Record<string, unknown>[] }
  return toList(HotelAvailableBookings).flatMap((sent) => {
    const Booking_RefNo = toText(sent.Booking_RefNo)
    if (!Booking_RefNo) return []
    return {
      Booking_RefNo,
      Supplier_Refno: toText(sent.Supplier_Refno),
      HotelName: toText(sent.HotelName),
      Origin: toText(sent.Origin),
      CheckInDate: dayOf(sent.CheckInDate),
      CheckOutDate: dayOf(sent.CheckOutDate),
      amount: toNumber(sent.Total_Amount) + toNumber(sent.GatewayCharges),
    }
  })
}
