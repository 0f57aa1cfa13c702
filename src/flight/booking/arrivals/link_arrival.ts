import { forgetUser } from '@/account/logout'
import { loadAirports } from '@/refdata/airports'
import { markChoosing } from '@/shell/page_flow'
import { addressParameter } from '@/shell/address'
import type { Shell } from '@/shell/shell'
import { createFlightBooking, CreateTrips } from '../../flight_booking'
import { PreConverationPixel } from '../../partner_events'
import { OpenBooking } from '../OpenBooking'
import { GoogleMetaSearch, readEngineLink } from './engine_link'
import type { LinkedFlights } from './linked_flights'
import { partnerFlights } from './partner_link'

/** Opens a booking of the flights of a link. Nothing, after saying so, when they can't be had. */
export async function takeLink(
  shell: Shell,
  ProcessID: string,
  kind: 'partner' | 'engine',
): Promise<OpenBooking | null> {
  // Only the airport table can fail to load.
  const record = await shell.hold(() => findLinked(shell, ProcessID, kind).catch(() => null))
  if (!record) {
    // Trying again helps no link that says too little, or that is for a party which no search takes.
    if (kind === 'engine' && !readEngineLink(shell.href)) {
      await shell.dialogs.tell('No flight can be booked with this link. Please search again.')
      shell.LoadPage('home')
      return null
    }
    const searchAgain = await shell.dialogs.ask({
      title: 'Your flight could not be found',
      text: 'It may have been sold since you chose it, or the connection broke.',
      ok: 'Search again',
      cancel: 'Try again',
      kind: 'partner',
    })
    if (searchAgain) shell.LoadPage('home')
    else shell.reload()
    return null
  }
  // Travellers whom a partner sends in book as guests, also on an agent's phone.
  if (kind === 'partner' && shell.isAgent) forgetUser(shell)
  const booking = new OpenBooking(shell, record)
  if (!booking.keep()) return null
  markChoosing(shell.platform.local)
  shell.platform.address.replace(addressOf(shell.href, ProcessID))
  PreConverationPixel(shell, record, booking.amounts.TotalAmount)
  return booking
}

async function findLinked(shell: Shell, ProcessID: string, kind: 'partner' | 'engine') {
  const linked = await (kind === 'partner' ? partnerFlights : GoogleMetaSearch)(shell, ProcessID)
  return linked && isWhole(linked) ? recordOf(shell, linked, ProcessID) : null
}

/** Half a journey is none. Some round trips are one flight with both directions. */
const isWhole = ({ criteria, flights: [onward, back] }: LinkedFlights) =>
  onward &&
  (criteria.tripType !== 'ROUNDTRIP' ||
    back ||
    onward.flight.Segments.some(({ Return_Flight }) => Return_Flight))

async function recordOf(
  shell: Shell,
  { criteria, flights, Search_Key, origin }: LinkedFlights,
  ProcessID: string,
) {
  const trips = CreateTrips(criteria, (trip) => {
    const chosen = flights[trip]
    return chosen && { ...chosen.flight, Search_Key, SelectedFare: chosen.fare }
  })
  const airports = await loadAirports()
  const record = createFlightBooking(ProcessID, criteria, trips, airports, shell.root.CurrencySymbol)
  return { ...record, HostSearch: false, ...origin }
}

/** The address that leads back to the booking, without the link: that would begin another one at each page change. */
function addressOf(href: string, processId: string): string {
  const address = new URL(href)
  const language = addressParameter(href, 'lang')
  address.search = language ? `lang=${encodeURIComponent(language)}` : ''
  address.hash = `FlightBooking/refno=${processId}`
  return address.href
}
