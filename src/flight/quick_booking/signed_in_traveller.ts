import type { UserRecord } from '@/shell/user_record'
import { titleFor, type Passenger, type PassengerForm } from '@/travellers/passenger'
import type { PassengerField } from '@/travellers/passenger_fields'
import { dayText, nameText } from '@/travellers/saved_traveller'
import { hasMandatoryServices } from '../booking/services/mandatory_services'
import type { ChosenTrip } from '../flight_booking'

/** What the profile knows of its owner as a passenger. */
export const profilePassenger = ({
  Title,
  FirstName,
  LastName,
  DOB,
}: UserRecord): Pick<Passenger, 'Title' | 'First_Name' | 'Last_Name' | 'DOB'> => ({
  Title: titleFor('ADT', Title ?? ''),
  First_Name: nameText(FirstName),
  Last_Name: nameText(LastName),
  DOB: dayText(DOB),
})

/** What the passenger dialog asks for beside the name. */
const entered: readonly PassengerField[] = ['Title', 'First_Name', 'Last_Name', 'DOB', 'Age']

/** Whether that is all that the airlines want of the traveller; documents and services have their place on the booking screen. */
export const isEnough = (trips: readonly ChosenTrip[], form: PassengerForm) =>
  form.fields.every((field) => entered.includes(field)) && !hasMandatoryServices(trips, [form])
