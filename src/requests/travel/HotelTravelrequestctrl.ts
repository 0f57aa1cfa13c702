/*
 * Binds the shared request form to hotel stays. A new stay takes its dates and check-in time from
 * the last draft, the number of employees is measured against the adults in the rooms, and the
 * stays taken so far become the agency's records when the base class sends the request.
 */
import { CL } from '@/localisation/localisation'
import { EntryList } from './EntryList'
import { adultsToName, hotelStayFaults, hotelStayRecord, nextHotelStay, type HotelStay } from './hotel_stay'
import { TravelRequest } from './TravelRequest'

/** A company's request for hotel stays. */
export class HotelTravelrequestctrl extends TravelRequest<HotelStay> {
  protected readonly action = 'Trading/AddHotelTravelRequest'
  readonly policies = {
    Employee_To_Book: 'The employees themselves',
    Personal_Booking: 'Personal booking',
    Travel_Desk_To_Book: 'The travel desk',
  }
  protected readonly policiesWithoutDesk = ['Employee_To_Book', 'Personal_Booking']
  readonly TripDetails = new EntryList<HotelStay>(
    (_, last) => nextHotelStay(this.today(), last),
    hotelStayFaults,
  )

  protected employeesFault(count: number) {
    const { entries, draft } = this.TripDetails
    // Before a stay is taken the draft counts, so the maximum never runs over an empty list. With
    // 4 adults, one employee gives 3, five give -1.
    const missing = adultsToName(entries.length ? entries : [draft]) - count
    if (missing > 0) return CL('Please enter remaining {count} Employee Details', { count: missing })
    return missing < 0 && CL('Please remove {count} Employee Details', { count: -missing })
  }

  protected tripRecords() {
    return {
      TravelDetails: this.TripDetails.entries.map(hotelStayRecord),
      // Hotels have no such services; the agency knows the field from the second request on.
      Allowed_SSR: this.isCleared ? [] : undefined,
    }
  }
}
