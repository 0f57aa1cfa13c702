/*
 * Keeps a stated search in a key store under its process id, and turns the kept record back into
 * search criteria. Writing spreads the criteria over a server request, a few flags beside it and,
 * for a multi-city trip, a list of legs; reading gathers them from those same places, so a field
 * moved on one side has to move on the other. Dates are stored in the request as the server writes
 * them and come back in the format of the screen.
 */
import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import { FormatDate, SCREEN_DATE, SERVER_DATE } from '@/shell/dates'
import { legRecordOf, readLegRecord, type LegRecord } from '../search_form/leg_record'
import type { CabinClass, City, SearchCriteria, SearchLeg } from '../search_form/search_criteria'
import { airSearchRequest, type AirSearchRequest } from './air_search_request'

/** A search as stated, kept for the way back to its results and for searching again. */
interface ChangeFlightRecord extends Stated {
  /** The same fields once more, or the legs of a multi-city trip. */
  ChangeFlight: Stated | StatedLeg[]
  BookingType: SearchCriteria['tripType']
  MultiCity_Fare: boolean
}

/**
 * Written twice for trips that are not multi-city: at the top of the record and under
 * `ChangeFlight`. Only the top copy is read back.
 */
interface Stated {
  /**
   * Also the only source of the passenger counts, the cabin and `noCache` on reading.
   */
  AirlineSearchDetails: AirSearchRequest
  From: { originalObject: City }
  To: { originalObject: City }
  DirectFlight: boolean
  Defence: boolean
  StudentFare_Search: boolean
  SrCitizen_Search: boolean
  DoctorNurse_Search: boolean
}

interface StatedLeg extends LegRecord {
  AdultCount: number
  ChildCount: number
  InfantCount: number
  /** Direct flights only. */
  ChangeFlight: boolean
  Defence: boolean
}

const key = (processId: string) => `ChangeFlight_Request_${processId}`

export function writeChangeFlight(store: KeyStore, processId: string, criteria: SearchCriteria): boolean {
  // Only the first leg's cities go here; the further cities of a multi-city trip survive through
  // `ChangeFlight`.
  const [{ from, to }] = criteria.legs
  // The request is built for leg 0, so a multi-city trip with a fare for each leg has just its
  // first leg in `TripInfo`. That is why the legs are stored separately below.
  const stated: Stated = {
    AirlineSearchDetails: airSearchRequest(criteria, { ThreadIndex: 0, InventoryType: 0, airlines: [''] }),
    From: { originalObject: from },
    To: { originalObject: to },
    DirectFlight: criteria.directOnly,
    Defence: criteria.defence,
    StudentFare_Search: criteria.student,
    SrCitizen_Search: criteria.senior,
    DoctorNurse_Search: criteria.doctor,
  }
  const record: ChangeFlightRecord = {
    ...stated,
    ChangeFlight:
      criteria.tripType === 'MULTICITY' ? criteria.legs.map((leg) => statedLeg(criteria, leg)) : stated,
    BookingType: criteria.tripType,
    MultiCity_Fare: criteria.multiCityFare,
  }
  return writeRecord(store, key(processId), record)
}

/** Whether the search of this process id can be repeated. */
export const hasChangeFlight = (store: KeyStore, processId: string) => Boolean(store.read(key(processId)))

/** The search has led to a booking: nobody comes back to it. */
export const forgetChangeFlight = (store: KeyStore, processId: string) => store.remove(key(processId))

/** Nothing when no search of this process id is kept. */
export function readChangeFlight(store: KeyStore, processId: string): SearchCriteria | null {
  const record = readRecord<ChangeFlightRecord>(store, key(processId))
  const request = record?.AirlineSearchDetails
  // A record without its request counts as no record, since the counts, cabin and dates could not
  // be restored.
  if (!record || !request) return null
  const { ChangeFlight } = record
  // A one-way trip has one entry in `TripInfo`, which leaves `back` undefined and the return date
  // empty. For a multi-city trip the second entry is another leg, not a way back, so neither date
  // is used.
  const [onward, back] = request.TripInfo.map(({ TravelDate }) =>
    FormatDate(TravelDate, SERVER_DATE, SCREEN_DATE),
  )
  // Undoes `travelClass`: PREMIUM is sent as PREMIUM_ECONOMY, and the other cabins have one name
  // on both sides.
  const cabin = request.Class_Of_Travel
  return {
    tripType: record.BookingType,
    legs: Array.isArray(ChangeFlight)
      ? (ChangeFlight.map(readLegRecord) as unknown as SearchCriteria['legs'])
      : [{ from: record.From.originalObject, to: record.To.originalObject, date: onward! }],
    returnDate: Array.isArray(ChangeFlight) ? '' : (back ?? ''),
    adults: request.Adult_Count,
    children: request.Child_Count,
    infants: request.Infant_Count,
    cabin: (cabin === 'PREMIUM_ECONOMY' ? 'PREMIUM' : cabin) satisfies CabinClass,
    directOnly: record.DirectFlight,
    noCache: request.Host_Search,
    defence: record.Defence,
    student: record.StudentFare_Search,
    senior: record.SrCitizen_Search,
    doctor: record.DoctorNurse_Search,
    multiCityFare: record.MultiCity_Fare,
  }
}

/**
 * The last two fields stand after the spread, so they win over fields of the same name in the
 * leg's own record.
 */
const statedLeg = (criteria: SearchCriteria, leg: SearchLeg): StatedLeg => ({
  AdultCount: criteria.adults,
  ChildCount: criteria.children,
  InfantCount: criteria.infants,
  ...legRecordOf(leg),
  ChangeFlight: criteria.directOnly,
  Defence: criteria.defence,
})
