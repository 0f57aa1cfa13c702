import type { PassengerForm } from '@/travellers/passenger'
import type { PassengerField } from '@/travellers/passenger_fields'
import { hasMandatoryServices } from '../booking/services/mandatory_services'
import type { ChosenTrip } from '../flight_booking'

/** What the passenger dialog asks for beside the name. */
const entered: readonly PassengerField[] = ['Title', 'First_Name', 'Last_Name', 'DOB', 'Age']

/** Whether that is all that the airlines want of the traveller; documents and services have their place on the booking screen. */
export const isEnough = (trips: readonly ChosenTrip[], form: PassengerForm) =>
  form.fields.every((field) => entered.includes(field)) && !hasMandatoryServices(trips, [form])
