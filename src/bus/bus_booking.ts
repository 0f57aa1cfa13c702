import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import type { PaymentDetails } from '@/payment/payment_details'
import type { Platform } from '@/platform/platform'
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

const { busBooking: BOOKING_KEY, busSeats: SEATS_KEY } = privateKeys

type Stores = Pick<Platform, 'local' | 'run'>

/** That of this tab, or else the last one on this phone: another tab may have gone on with another bus. */
export const readChosenSeats = ({ run, local }: Stores) => readFrom(run) ?? readFrom(local)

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

/** Forgets a booking that is over; a newer one stays. */
export function removeChosenSeats({ run, local }: Stores, processId: string) {
  for (const store of [run, local])
    if (readFrom(store)?.booking.ProcessID === processId)
      for (const key of [BOOKING_KEY, SEATS_KEY]) store.remove(key)
}
