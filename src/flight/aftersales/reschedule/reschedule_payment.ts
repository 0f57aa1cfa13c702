import { findOrder, unfinishedOrders } from '@/payment/find_orders'
import { idOf, isBegun, isOpen, type Order } from '@/payment/orders'
import type { Shell } from '@/shell/shell'

/** The change on record at the agency, which travels with its order. */
export interface TrackedChange {
  ProcessNo: string
  AirTicketReschedulePenaltyResponse_Key: string
  /** Of the new flights, by which the ticket shows that it has changed. */
  departures: string[]
  /** Names of whoever moves to them. */
  travellers: string[]
}

/** Number and time of every departure, by which flights are known again. */
export const departuresOf = (
  flights: { Segments: { Flight_Number: unknown; Departure_DateTime: string }[] }[],
): string[] =>
  flights.flatMap(({ Segments }) =>
    Segments.map((segment) => `${segment.Flight_Number} ${segment.Departure_DateTime.slice(0, 16)}`),
  )

/** "MM/DD/YYYY" */
export const dayOfDeparture = (departure: string) => departure.split(' ').at(-2) ?? ''

/** A change of this booking that may have been paid for, or that still has an end to be told. */
export function openChange(shell: Shell, bookingRef: string): Order | null {
  const order = findOrder(shell, 'reschedule', bookingRef)
  return order && isBegun(order) && isOpen(order, shell.platform.now().getTime()) ? order : null
}

/** Changes that have been paid for and have no answer. */
export const unansweredChanges = (shell: Shell) => unfinishedOrders(shell, 'reschedule')

/** Where such a change is told of: its booking may have changed more than once. */
export const changePath = (change: Order) => `flights/Reschedule=2&refno=${idOf(change)}`
