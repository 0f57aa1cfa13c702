import type { PromoDeal } from '@/checkout/deals/Deals'
import type { Order } from '@/payment/orders'
import type { PaymentBase } from '@/payment/payment_base'
import { createPaymentDetails, type PaymentDetails } from '@/payment/payment_details'
import type { GuestRecord } from './booking/HotelGuests'
import {
  changeHotelRecord,
  readHotelRecord,
  writeHotelRecord,
  type HotelBooking,
  type Stores,
} from './hotel_records'

/** A room that the hotel holds until it is paid. */
export interface BlockedRoom {
  DomHotelDetails: HotelBooking & { NoOfDays: string }
  Booking_RefNo: string
  /** By which the agency's server knows the booking. */
  ProcessID: string
  TicketString: 'PENDING'
  CustomerInfo: { Name: string; City: string; State: string; MobileNo: string; EmailID: string }
  Remarks: string
  HotelName: string
  HotelAddress: string
  City: string
  state: string
  Country: string
  /** As they were agreed: the total before the deal, and who stays. */
  total: number
  deal: Pick<PromoDeal, 'DealCode' | 'value'> | null
  guests: GuestRecord[]
}

/** What the agency answers once the hotel has confirmed. */
export interface HotelTicketData {
  /** The hotel's own reference. */
  Supplier_Refno?: unknown
  Booking_RefNo?: unknown
  Response_Header?: { Error_Desc?: unknown } | null
}

/** The record that takes the place of the chosen room, with how its booking stands. */
interface HotelBlockedBooking extends BlockedRoom {
  PaymentDetails: PaymentDetails & { ProductID: '3' }
  PaymentMode: PaymentDetails['PaymentMode']
  /** "0" blocked, 1 booked, 2 not confirmed yet. */
  Status: '0' | 1 | 2
  TicketData?: HotelTicketData
}

/** The record of the room that was blocked last; nothing once another hotel has been opened. */
export function readBlockedRoom(stores: Stores): HotelBlockedBooking | null {
  const record = readHotelRecord<HotelBlockedBooking>(stores)
  return record?.Booking_RefNo && record.DomHotelDetails ? record : null
}

export function writeBlockedRoom(stores: Stores, room: BlockedRoom, base: PaymentBase): boolean {
  const PaymentDetails = createPaymentDetails(base)
  return writeHotelRecord(stores, {
    PaymentDetails: { ...PaymentDetails, ProductID: '3' },
    ...room,
    PaymentMode: PaymentDetails.PaymentMode,
    Status: '0',
  } satisfies HotelBlockedBooking)
}

/** Notes in a booking's record how it stands, if it is still there. */
export const noteRoom = (stores: Stores, reference: string, change: Partial<HotelBlockedBooking>) =>
  changeHotelRecord(stores, reference, change)

/** The room of an order. When that has ended, only the record knows it, until another hotel is opened. */
export function roomOf(stores: Stores, { base, details }: Order<BlockedRoom>): BlockedRoom | null {
  const record = readBlockedRoom(stores)
  return details ?? (record?.Booking_RefNo === base.BookRefNo ? record : null)
}
