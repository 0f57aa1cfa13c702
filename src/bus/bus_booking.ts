import type { PaymentBase } from '@/payment/payment_base'
import { createPaymentDetails, type PaymentDetails } from '@/payment/payment_details'
import type { Platform } from '@/platform/platform'
import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import type { Given } from '@/shell/outside_values'
import { privateKeys } from '@/shell/user_record'
import type { BoardingRow, BusCitySelection, DroppingRow } from './bus_records'

/**
 * A booking on its way from the chosen seats to the payment. Every page change restarts the client: this record carries
 * it from screen to screen.
 */
export interface BusBooking {
  Origin: string
  Destination: string
  /** The month's name alone. */
  TravelDate: string
  /** "DD/MM/YYYY" */
  JourneyDate: string
  PassengerCount: number
  SearchKey: string
  BusKey: Given
  SeatMapKey: Given
  BoardingPointID: Given
  DroppingPointID: Given
  BoardingDetails: BoardingRow
  DroppingDetails: DroppingRow
  BusType: string
  BaseFare: number
  SeatTax: number
  ServiceFee: number
  MarkUpAmount: number
  Commission: number
  /** What all seats cost. */
  SeatFare: number
  OperatorName: string
  DepartureTime: string
  ArrivalTime: string
  TravelTime: string
  /** The operator tells the fare anew when the seats are blocked. */
  RTCFlag: boolean
  From: BusCitySelection
  To: BusCitySelection
  Gross_Commission: Given
  ProcessID: string
  Biller_Id: Given

  /** From here on: what is known once the seats are blocked. */
  CustomerInfo?: { MobileNumber: string; EmailID: string }
  CustomerMobileNumber?: string
  Book_RefNo?: string
  /** 0 blocked, 2 the ticket has been asked for. */
  Status?: 0 | 2
  PaymentDetails?: PaymentDetails & { ProcessID: string }
  DealDetails?: {
    DealApplied: boolean
    DealCode?: string
    DealValue?: number
    DealKey?: string
    DealRemark?: string
  }
}

/** A chosen seat as it is stored. */
export interface SelectedSeat {
  SeatNo: string
  Total_SeatFare: string
  BaseFare: string
  SeatTax: string
  ServiceFee: string
  MarkUpAmount: string
  Commission: string
  /** "true": only women may sit there. */
  LadiesSeat: string
}

export interface ChosenSeats {
  booking: BusBooking
  seats: SelectedSeat[]
}

/** Somebody who travels, as the agency is told. */
export interface BusPassenger {
  PAX_Id: number
  Title: string
  /** First and last name. */
  PAX_Name: string
  Gender?: string
  Age: string
  DOB: string
  Seat_Number: string
  Ladies_Seat: string
}

/** Seats that are held until they are paid for, as they were agreed on. */
export interface BlockedSeats extends ChosenSeats {
  passengers: BusPassenger[]
}

const { busBooking: BOOKING_KEY, busSeats: SEATS_KEY } = privateKeys

type Stores = Pick<Platform, 'local' | 'run'>

/** That of this tab, or else the last one on this phone: another tab may have gone on with another bus. */
export const readChosenSeats = ({ run, local }: Stores) => readFrom(run) ?? readFrom(local)

export const isChosenHere = ({ run }: Stores) => Boolean(readFrom(run))

function readFrom(store: KeyStore): ChosenSeats | null {
  const booking = readRecord<BusBooking>(store, BOOKING_KEY)
  const seats = readRecord<SelectedSeat[]>(store, SEATS_KEY)
  return booking?.BusKey && seats?.length ? { booking, seats } : null
}

/** False when the phone has no room for it. */
export const writeChosenSeats = ({ run, local }: Stores, { booking, seats }: ChosenSeats) =>
  [run, local].every(
    (store) => writeRecord(store, BOOKING_KEY, booking) && writeRecord(store, SEATS_KEY, seats),
  )

/** The same once they are held, with how they are to be paid. */
export function writeBlockedSeats(
  stores: Stores,
  { booking, seats }: BlockedSeats,
  base: PaymentBase,
): boolean {
  const { BookRefNo, CustomerMobile, CustomerEmail, Header } = base
  return writeChosenSeats(stores, {
    seats,
    booking: {
      ...booking,
      CustomerInfo: { MobileNumber: CustomerMobile, EmailID: CustomerEmail },
      CustomerMobileNumber: CustomerMobile,
      Book_RefNo: BookRefNo,
      Status: 0,
      PaymentDetails: { ProcessID: Header.ProcessId, ...createPaymentDetails(base) },
    },
  })
}

/** The ticket has been asked for. */
export function markTicketing(stores: Stores, processId: string) {
  for (const store of [stores.run, stores.local]) {
    const booking = readFrom(store)?.booking
    if (booking?.ProcessID === processId) writeRecord(store, BOOKING_KEY, { ...booking, Status: 2 })
  }
}

/** Forgets a booking that is over; a newer one stays. */
export function removeChosenSeats({ run, local }: Stores, processId: string) {
  for (const store of [run, local])
    if (readFrom(store)?.booking.ProcessID === processId)
      for (const key of [BOOKING_KEY, SEATS_KEY]) store.remove(key)
}
