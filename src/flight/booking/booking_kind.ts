import type { PGInfo } from '@/payment/payment_modes'
import type { Shell } from '@/shell/shell'
import type { FlightBooking } from '../flight_booking'
import type { OpenBooking } from './OpenBooking'
import { chargeRequest } from './paying/charge_request'
import { repriceRequest, type Asker } from './reprice_request'

/** What the booking screen and a quick booking do differently. */
export interface BookingKind {
  /** For whoever is signed in, alone, and without anything beside the flight. */
  quick: boolean
  /** Asks for the price of a leg, or of all trips together. */
  reprice: (shell: Shell, record: FlightBooking, leg: number, asker: Asker) => object
  /** What the charge of a payment mode is asked for. */
  charge: (booking: OpenBooking, mode: PGInfo) => object
  /** The travellers of the booking request. */
  passengers: (booking: OpenBooking) => Named[]
}

interface Named {
  First_Name: string
  Last_Name: string
}

export const fullBooking: BookingKind = {
  quick: false,
  reprice: repriceRequest,
  charge: chargeRequest,
  passengers: ({ travellers }) => travellers.PushPassengerDetails(),
}
