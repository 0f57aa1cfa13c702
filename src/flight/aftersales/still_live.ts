import type { CallOptions } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { loadTicket, type TicketSegment } from '../ticket/ticket_record'
import { departuresOf } from './reschedule/reschedule_payment'

/** What of a ticket is paid for. */
interface ChosenOfTicket extends Pick<CallOptions, 'processId' | 'headerFields'> {
  Booking_RefNo: string
  /** Of the chosen flights, as they stood then. */
  departures: readonly string[]
  /** `Pax_Id` of each chosen traveller. */
  travellers: readonly (string | number)[]
  /** Whatever stands so can be chosen. */
  live?: readonly string[]
}

const LIVE: readonly string[] = ['Live']

export const liveDepartures = (flights: readonly { Segments: TicketSegment[] }[], live = LIVE) =>
  departuresOf(
    flights.map(({ Segments }) => ({ Segments: Segments.filter(({ Status }) => live.includes(Status)) })),
  )

/**
 * Asked before anything is paid for a ticket, which may have been moved or cancelled since it was opened. False when it
 * was, after saying so and showing how it stands, or when nobody knows.
 */
export async function isStillLive(shell: Shell, chosen: ChosenOfTicket, show: () => void): Promise<boolean> {
  const { Booking_RefNo, departures, travellers, live = LIVE, ...options } = chosen
  const ticket = await loadTicket(shell, Booking_RefNo, { ...options, Fare_Option: 0 })
  if (!ticket) return false
  const isLive = departures.every((departure) =>
    ticket.AirPNRDetails.some(
      ({ Flights, PAXTicketDetails }) =>
        liveDepartures(Flights, live).includes(departure) &&
        travellers.every((id) =>
          PAXTicketDetails.some(({ Pax_Id, TicketStatus }) => Pax_Id === id && live.includes(TicketStatus)),
        ),
    ),
  )
  if (isLive) return true
  await shell.dialogs.tell('This ticket has changed since you opened it. Nothing has been paid.')
  show()
  return false
}
