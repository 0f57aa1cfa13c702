import { findOrder, unfinishedOrders } from '@/payment/find_orders'
import { isBegun, isOpen, type Order } from '@/payment/orders'
import type { Shell } from '@/shell/shell'

/** The change on record at the agency, which travels with its order. */
export interface TrackedChange {
  ProcessNo: string
  AirTicketReschedulePenaltyResponse_Key: string
  /** Of the new flights, by which the ticket shows that it has changed. */
  departures: string[]
}

/** Number and time of every departure, by which flights are known again. */
export const departuresOf = (
  flights: { Segments: { Flight_Number: unknown; Departure_DateTime: string }[] }[],
): string[] =>
  flights.flatMap(({ Segments }) =>
    Segments.map((segment) => `${segment.Flight_Number} ${segment.Departure_DateTime.slice(0, 16)}`),
  )

/** A change of this booking that may have been paid for, or that still has an end to be told. */
export function openChange(shell: Shell, bookingRef: string): Order | null {
  const order = findOrder(shell, 'reschedule', bookingRef)
  return order && isBegun(order) && isOpen(order, shell.platform.now().getTime()) ? order : null
}

/** References of the bookings whose change has been paid for and has no answer. */
export const unansweredChanges = (shell: Shell) =>
  unfinishedOrders(shell, 'reschedule').map(({ base }) => base.BookRefNo)

/** Where such a change is told of. */
export const changePath = (bookingRef: string) => `flights/Reschedule=2&refno=${bookingRef}`
