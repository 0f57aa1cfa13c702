/*
 * Keeps the people of a request as entries with a passenger form inside, and turns them into the
 * agency's records. The sheet has a second small form for frequent flyer numbers, which works on
 * the same draft; take() settles that form before the person goes into the list.
 */
import dayjs from 'dayjs'
import { faultsOf } from '@/components/CheckedForm'
import { SCREEN_DATE, screenDate, serverDate } from '@/shell/dates'
import type { DateRange } from '@/travellers/ages'
import { FrequentFlyerEntry } from '@/travellers/FrequentFlyerEntry'
import { newForms, type PassengerForm } from '@/travellers/passenger'
import type { PaxType } from '@/travellers/ages'
import type { PassengerField } from '@/travellers/passenger_fields'
import { EntryList } from './EntryList'

/** Somebody who travels, or who books for those who do. */
export interface Employee extends PassengerForm {
  EmployeeId: string
  MobileNumber: string
  EmailId: string
  Gender: string
  passenger_Type: PaxType
}

const FIELDS: PassengerField[] = [
  'First_Name',
  'Last_Name',
  'DOB',
  'Nationality',
  'Passport_Number',
  'Passport_Expiry',
  'Passport_Issuing_Country',
]

/**
 * Asks for the forms of a single adult, so the first one is there. It returns a new record on each
 * call, as EntryList needs for its first draft.
 */
const newEmployee = (): Employee => ({
  ...newForms({ adults: 1, children: 0, infants: 0 }, '')[0]!,
  fields: FIELDS,
  EmployeeId: '',
  MobileNumber: '',
  EmailId: '',
  Gender: '',
  passenger_Type: 'ADT',
})

/** The employees of a request, or its travel desk. */
export class People extends EntryList<Employee> {
  readonly frequentFlyer: EmployeeNumbers

  constructor() {
    super(newEmployee)
    // The draft is only ever assigned into, never replaced, so this one link holds for each person
    // the sheet shows.
    this.frequentFlyer = new EmployeeNumbers([this.draft])
  }

  /**
   * A number typed without its airline stops here, with the sheet open and the list unchanged. A
   * complete one joins the draft first, so that super.take() copies it along.
   */
  take() {
    if (!this.frequentFlyer.finish()) super.take()
  }

  /**
   * Runs for add() and edit() alike, so that a number left half typed for one person doesn't pass
   * to the next.
   */
  protected show(entry: Employee, edited?: number) {
    super.show(entry, edited)
    this.frequentFlyer.clear()
  }
}

/** Here an airline may have several numbers of one traveller. */
class EmployeeNumbers extends FrequentFlyerEntry {
  protected findFaults() {
    return faultsOf({
      AirLine_Code: !this.AirLine_Code && 'Please enter the airline',
      FrequentFlyerNumber: !this.FrequentFlyerNumber && 'Please enter the Frequent flyer number',
    })
  }
}

/** When the passport of somebody who is to travel may expire. */
export function passportDates(today: string): DateRange {
  // 31/01/2027 allows 31/01/2028 to 31/01/2037; from 29 February, a year without that day gives
  // the 28th.
  const day = dayjs(today, SCREEN_DATE)
  return { first: screenDate(day.add(1, 'year')), last: screenDate(day.add(10, 'year')) }
}

/** The agency's record of a person; dates that were never picked are empty. */
export const employeeRecord = (employee: Employee, airlineName: (code: string) => string) => ({
  EmployeeId: employee.EmployeeId,
  MobileNumber: employee.MobileNumber,
  EmailId: employee.EmailId,
  FirstName: employee.passenger.First_Name,
  LastName: employee.passenger.Last_Name,
  Gender: employee.Gender,
  DOB: serverDate(employee.passenger.DOB),
  Nationality: employee.passenger.Nationality,
  Passport_Number: employee.passenger.Passport_Number,
  Passport_Expiry: serverDate(employee.passenger.Passport_Expiry),
  Passport_Issuing_Country: employee.passenger.Passport_Issuing_Country,
  FrequentFlyer_Numbers: employee.passenger.FrequentFlyerDetails.map((number) => ({
    Airline_Code: number.AirLine_Code,
    FF_Number: number.FrequentFlyerNumber,
    Airline_Name: airlineName(number.AirLine_Code),
  })),
  passenger_Type: employee.passenger_Type,
})
export type TravelRequestEmployee = ReturnType<typeof employeeRecord>
