import { toList, toNumber, toText } from '@/shell/outside_values'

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
