import type { KeyStore } from '@/platform/storage'
import type { FlightBooking } from '../flight_booking'
import { hasChangeFlight } from '../search/change_flight'
import { readBookingRef } from './booking_reference'

/**
 * The path of the results to which a booking screen leads back: those of its own search, asked for anew. A booking
 * that came from outside has none here, and one that is blocked begins afresh: both get the search as a new one.
 */
export function wayBack(local: KeyStore, { ProcessID, QueryString }: FlightBooking): string {
  if (hasChangeFlight(local, ProcessID) && !readBookingRef(local, ProcessID)) {
    const names = QueryString.split('&').filter((field) => /^(origin|destination)Name=/.test(field))
    return `flights/${[...names, 'ReSearch=2', `refno=${ProcessID}`].join('&')}`
  }
  return `flights/${QueryString.replace(/(^|&)nocache=[^&]*/, '$1nocache=true')}`
}
