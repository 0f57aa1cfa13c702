import { filterText } from '@/components/field_rules'
import { WigzoPushNotify } from '../flight_events'
import { giveGstDetails } from './gst_question'
import type { OpenBooking } from './OpenBooking'
import { FREQUENT_FLYER } from './services/BookingServices'

/** Whether contact, travellers and GST details are complete; marks all that is missing. */
export function checkCustomers(booking: OpenBooking): boolean {
  const { contact, travellers, gst, services } = booking
  // One that was begun for an airline that takes it counts for no other.
  if (!services.tabs.some(({ SSR_TypeName }) => SSR_TypeName === FREQUENT_FLYER))
    travellers.frequentFlyer.clear()
  for (const { passenger } of travellers.PassengerDetail) {
    passenger.First_Name = filterText(passenger.First_Name, 'char')
    passenger.Last_Name = filterText(passenger.Last_Name, 'char')
  }
  const isComplete = [contact, travellers, gst].filter((form) => form.check()).length === 0
  if (isComplete) giveGstDetails(booking)
  return isComplete
}

/** Tells the marketing service who is about to book. */
export function tellWho({ shell, contact, travellers }: OpenBooking) {
  const { First_Name: FirstName, Last_Name: LastName } = travellers.PassengerDetail[0]!.passenger
  const { EmailID, PaxMobileNumber: MobileNo } = contact
  WigzoPushNotify(shell, 'identify', { EmailID, MobileNo, FirstName, LastName })
}
