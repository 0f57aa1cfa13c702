import { unfinishedOrders } from '@/payment/find_orders'
import { idOf, type Order } from '@/payment/orders'
import type { Shell } from '@/shell/shell'
import type { ChosenFlights } from '../chosen_flights'
import { mayChange, type TicketPurchase } from '../ticket_change'
import { forgetReschedule } from './reschedule_record'

/** The change on record at the agency, which travels with its order. */
export interface TrackedChange {
  ProcessNo: string
  AirTicketReschedulePenaltyResponse_Key: string
  /** What changes. */
  chosen?: ChosenFlights
  /** Of the new flights, by which the ticket shows that it has changed. */
  departures: string[]
  /** Names of whoever moves to them. */
  travellers: string[]
}

/** "MM/DD/YYYY" */
export const dayOfDeparture = (departure: string) => departure.split(' ').at(-2) ?? ''

/** Changes that have been paid for and have no answer. */
export const unansweredChanges = (shell: Shell) => unfinishedOrders(shell, 'reschedule')

/** Where such a change is told of: its booking may have changed more than once. */
export const changePath = (change: Order) => `flights/Reschedule=2&refno=${idOf(change)}`

/** Asked before a change is paid, at every try. Where its ticket does not stand as it was chosen, that is shown. */
export const isStillChangeable = (shell: Shell, change: Omit<TicketPurchase, 'flow' | 'show'>) =>
  mayChange(shell, {
    ...change,
    flow: 'reschedule',
    show: () => {
      forgetReschedule(shell.platform.local)
      shell.LoadPage(`History?ticket=${change.Booking_RefNo}`)
    },
  })
