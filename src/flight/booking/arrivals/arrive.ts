import { flowStep } from '@/shell/page_flow'
import { paymentFlows } from '@/payment/payment_flows'
import { isHandedOver } from '../blocking/hand_over'
import type { BookingEngine } from '../BookingEngine'
import { arrivalOf } from './arrival'

/** Takes the booking that the address leads to. False when there is none, or when it is past this screen. */
export async function arrive(engine: BookingEngine): Promise<boolean> {
  const { shell, ProcessID } = engine
  const arrival = arrivalOf(shell.href)
  // Few come by a link: the others need nothing of it.
  if (arrival !== 'results') return (await import('./link_arrival')).takeLink(engine, arrival)

  if (!engine.load()) {
    await shell.dialogs.tell('This booking is not known on this phone. Please search again.')
    shell.LoadPage('home')
    return false
  }
  const { local } = shell.platform
  const isPaying = isHandedOver(local, engine.booking!)
  if (!isPaying) engine.dropLapsedOrder()
  // Flights that are reserved and not paid are paid from here, whatever has been opened since.
  const step = isPaying ? 'paying' : engine.Booking_RefNo ? 'choosing' : flowStep(local)
  if (step === 'choosing') return true
  shell.LoadPage(step === 'paying' ? paymentFlows.flight.returns(ProcessID) : 'home')
  return false
}
