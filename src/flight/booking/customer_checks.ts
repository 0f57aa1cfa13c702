import { filterText } from '@/components/field_rules'
import type { Shell } from '@/shell/shell'
import { WigzoPushNotify } from '../flight_events'
import type { Customers } from './blocking/booking_request'

/** Whether contact, travellers and GST details are complete; marks all that is missing. */
export function checkCustomers({ contact, travellers, gst }: Customers): boolean {
  for (const { passenger } of travellers!.PassengerDetail) {
    passenger.First_Name = filterText(passenger.First_Name, 'char')
    passenger.Last_Name = filterText(passenger.Last_Name, 'char')
  }
  return [contact, travellers!, gst].filter((form) => form.check()).length === 0
}

/** Tells the marketing service who is about to book. */
export function tellWho(shell: Shell, { contact, travellers }: Customers) {
  const { First_Name: FirstName, Last_Name: LastName } = travellers!.PassengerDetail[0]!.passenger
  const { EmailID, PaxMobileNumber: MobileNo } = contact
  WigzoPushNotify(shell, 'identify', { EmailID, MobileNo, FirstName, LastName })
}

/** Whether a payment mode is chosen; asks for one otherwise. */
export function hasPaymentMode({ dialogs }: Shell, { PaymentMode }: { PaymentMode: string }): boolean {
  if (!PaymentMode) dialogs.ShowError('Please Select Payment Mode')
  return Boolean(PaymentMode)
}
