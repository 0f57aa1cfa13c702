import { readRecord, writeRecord, type KeyStore } from '@/platform/storage'
import { GetTravelType, type City, type SearchCriteria, type SearchLeg } from './search_criteria'

/** A leg of a multi-city search as it is stored beside the results query, and as the results screen lists it. */
interface MultiCityLeg {
  /** Its place among the legs, from 0. */
  Index: number
  /** 1 once the leg's search has answered. */
  Status: 0 | 1
  /** "DELHI (DEL)"; older records hold the whole airport. */
  OriginID: string | { Name: string }
  DestinationID: string | { Name: string }
  /** "DD/MM/YYYY" */
  OngoingDate: string
  FromCode: string
  FType: City['Type']
  ToCode: string
  ToType: City['Type']
  /** The same on every leg. */
  MultiCity_Fare: boolean
}

export const PushMultiCityRequest = ({ legs, multiCityFare }: SearchCriteria): MultiCityLeg[] =>
  legs.map(({ from, to, date }, Index) => ({
    Index,
    Status: 0,
    OriginID: from.Name,
    DestinationID: to.Name,
    OngoingDate: date,
    FromCode: from.Value,
    FType: from.Type,
    ToCode: to.Value,
    ToType: to.Type,
    MultiCity_Fare: multiCityFare,
  }))

const KEY = 'MultiCityRequest'

export const writeMultiCityRequest = (store: KeyStore, criteria: SearchCriteria) =>
  writeRecord(store, KEY, PushMultiCityRequest(criteria))

export const forgetMultiCityRequest = (store: KeyStore) => store.remove(KEY)

/** The legs of the last multi-city search; nothing when none is stored, or none that can be read. */
export function MultiCityRequestData(store: KeyStore): Pick<SearchCriteria, 'legs' | 'multiCityFare'> | null {
  const stored = readRecord<MultiCityLeg[]>(store, KEY)
  if (!Array.isArray(stored) || !stored.every((leg) => leg?.OriginID && leg.DestinationID)) return null
  const name = (place: MultiCityLeg['OriginID']) => (typeof place === 'string' ? place : place.Name)
  const [first, ...others] = stored.map((leg): SearchLeg => ({
    from: { Name: name(leg.OriginID), Value: leg.FromCode, Type: leg.FType },
    to: { Name: name(leg.DestinationID), Value: leg.ToCode, Type: leg.ToType },
    date: leg.OngoingDate,
  }))
  return first ? { legs: [first, ...others], multiCityFare: Boolean(stored[0]!.MultiCity_Fare) } : null
}

/** The whole search in one record, as the home screen leaves it beside the legs. */
export function writeQueryStringRequest(store: KeyStore, criteria: SearchCriteria) {
  const [leg] = criteria.legs
  const cityName = ({ Name }: City) => Name.split('(')[0]!.toLowerCase()
  return writeRecord(store, 'QueryStringRequest', {
    Origin: leg.from.Value,
    Destination: leg.to.Value,
    OnwardDate: leg.date.replaceAll('/', '-'),
    ReturnDate: '',
    TravelType: GetTravelType(leg),
    TravelClass: criteria.cabin,
    AdultCount: criteria.adults,
    ChildCount: criteria.children,
    InfantCount: criteria.infants,
    DirectFlight: criteria.directOnly,
    HostSearch: criteria.noCache,
    Defence: criteria.defence,
    OriginName: cityName(leg.from),
    DestinationName: cityName(leg.to),
    MCFlag: true,
    StudentFare_Search: criteria.student,
    SrCitizen_Search: criteria.senior,
    DoctorNurse_Search: criteria.doctor,
  })
}
