import type { Shell } from '@/shell/shell'
import type { FlightBooking } from '../flight_booking'
import { repriceRequest, type Asker } from './reprice_request'

/** What the booking screen and a quick booking do differently. */
export interface BookingKind {
  /** Asks for the price of a leg, or of all trips together. */
  reprice: (shell: Shell, record: FlightBooking, leg: number, asker: Asker) => object
  /** Special services and seats are sold with it. */
  services: boolean
  /** Whoever is signed in travels alone. */
  alone: boolean
  /** The agency writes to the mobile number by WhatsApp, too. */
  whatsapp: boolean
}

export const fullBooking: BookingKind = {
  reprice: repriceRequest,
  services: true,
  alone: false,
  whatsapp: true,
}
