import { openOwnersLogin } from '@/checkout/owners_login'
import { flowStep } from '@/shell/page_flow'
import type { Shell } from '@/shell/shell'
import { paymentFlows } from '@/payment/payment_flows'
import { isOfUser } from '@/payment/find_orders'
import { isPastChanging, readOrder } from '@/payment/orders'
import { readFlightBooking } from '../../flight_booking'
import { OpenBooking } from '../OpenBooking'
import { chosenTrips } from '../reprice_request'
import { arrivalOf } from './arrival'

/** Opens the booking that the address leads to. Nothing when there is none, or when it is past this screen. */
export async function arrive(shell: Shell, ProcessID: string): Promise<OpenBooking | null> {
  const arrival = arrivalOf(shell.href)
  // Few come by a link: the others need nothing of it.
  if (arrival !== 'results') return (await import('./link_arrival')).takeLink(shell, ProcessID, arrival)

  const { local } = shell.platform
  const record = readFlightBooking(local, ProcessID)
  if (!record || !chosenTrips(record).length) {
    await shell.dialogs.tell('This booking is not known on this phone. Please search again.')
    shell.LoadPage('home')
    return null
  }
  const booking = new OpenBooking(shell, record)
  // From the payment on the confirmation tells how it stands.
  const order = readOrder(local, ProcessID)
  const isPaying = order !== null && isPastChanging(order)
  if (!isPaying) booking.dropLapsedOrder(order)
  // Who travels is nobody else's business.
  if (order && booking.order && !isOfUser(shell, order)) {
    shell.root.othersOrder = { state: null, login: () => openOwnersLogin(shell, order) }
    return null
  }
  // Flights that are reserved and not paid are paid from here, whatever has been opened since.
  const step = isPaying ? 'paying' : booking.Booking_RefNo ? 'choosing' : flowStep(local)
  if (step === 'choosing') return booking
  shell.LoadPage(step === 'paying' ? paymentFlows.flight.returns(ProcessID) : 'home')
  return null
}
