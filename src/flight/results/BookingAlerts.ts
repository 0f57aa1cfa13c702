import { AwaitedDialog } from '@/shell/AwaitedDialog'
import type { BookingAlert, FlightBooking } from '../flight_booking'
import type { TripType } from '../search_form/search_criteria'

/** What airlines want to be acknowledged before a booking goes on. */
export class BookingAlerts extends AwaitedDialog<readonly BookingAlert[]> {
  /** The alert on show. */
  shown = 0
  /** The traveller has read the alerts: asked anew each time. */
  AlertAgree = false

  /** True once the traveller accepts the alerts, and at once when there are none; false when they are closed. */
  async ShowBookingAlert({ BookingConfirmationAlerts = [] }: Partial<FlightBooking>): Promise<boolean> {
    this.shown = 0
    this.AlertAgree = false
    return !BookingConfirmationAlerts.length || (await this.ask(BookingConfirmationAlerts)) === true
  }
}

/**
 * The accepted alerts of a trip as the server wants them: the first alert's id, on the way back that of its own
 * alert, "0" for none. The one trip of a special round trip names both.
 */
export function bookingAlertIds(alerts: readonly BookingAlert[], tripType: TripType, trip: number): string {
  const [first, second] = alerts
  const onward = first && !first.Return_Flight ? first.AlertId : '0'
  const back = [first, second].find((alert) => alert?.Return_Flight)?.AlertId ?? '0'
  if (tripType === 'SPECIALROUNDTRIP') return `${onward},${back}`
  if (trip === 0) return onward
  return tripType === 'ROUNDTRIP' ? back : '0'
}
