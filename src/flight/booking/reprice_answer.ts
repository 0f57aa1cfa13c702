import { parseJson } from '@/platform/storage'
import type { ErrorHeader } from '@/shell/dialogs'
import type { Outcome } from '@/shell/server_client'
import type { GstRegistration } from '@/travellers/GstEntry'
import type { RequiredFields } from '@/travellers/passenger_fields'
import type { ChosenTrip } from '../flight_booking'
import type { CardFare, Flight } from '../search/flight_records'
import { readFlight, type ReadFlight } from '../search/read_flight'

/** `Data` of a successful re-price. */
export interface RepriceData {
  Filler1?: string
  /** The new search key. */
  Filler2?: string
  Filler3?: string | null
}

interface AirRepriceResponse {
  Flight: Flight & { Block_Ticket_Allowed?: boolean }
  Required_PAX_Details?: RequiredFields[]
  Frequent_Flyer_Accepted?: boolean
}
type PricedFlight = AirRepriceResponse & { Flight: ReadFlight }

/** The trips as they are priced now. Nothing unless each trip that was asked for has come back. */
export function repricedTrips(asked: readonly ChosenTrip[], data: RepriceData | null): ChosenTrip[] | null {
  const answers = parseJson<{ AirRepriceResponses?: (AirRepriceResponse | null)[] }>(data?.Filler1)
  const trips = asked.flatMap((trip) => {
    const answer = answers?.AirRepriceResponses?.find((one) => one?.Flight?.Flight_Id === trip.Flight_Id)
    const flight = answer && readFlight(answer.Flight)
    return flight ? repriced(trip, { ...answer, Flight: flight }, data?.Filler2 || trip.Search_Key) : []
  })
  return trips.length === asked.length ? trips : null
}

/** Why answers that succeeded lack a trip, if they say so. */
export function incompleteAnswer(answers: readonly (RepriceData | null)[]): Outcome {
  const headers = answers.map(
    (data) => parseJson<{ Response_Header?: ErrorHeader }>(data?.Filler1)?.Response_Header,
  )
  const Error_Desc = headers.find((header) => header?.Error_InnerException)?.Error_InnerException
  return Error_Desc
    ? { kind: 'supplier', data: { Error_Desc }, text: Error_Desc }
    : { kind: 'noAnswer', data: null, text: '' }
}

function repriced(trip: ChosenTrip, answer: PricedFlight, Search_Key: string): ChosenTrip {
  const { Flight, Required_PAX_Details, Frequent_Flyer_Accepted } = answer
  const RePriceBundleFares = BundleFaresJump(Flight.Fares[0]!, trip.RePriceBundleFares)
  const priced = RePriceBundleFares?.find(({ Fare_Id }) => Fare_Id === Flight.Fares[0]!.Fare_Id)
  const SelectedFare = { ...(priced ?? Flight.Fares[0]!) }
  if (Flight.Swap_Allowed) SelectedFare.Flight_Key = Flight.Flight_Key
  return {
    ...flightInTrip(trip, Flight, Search_Key),
    SelectedFare,
    RePriceBundleFares,
    Required_PAX_Details,
    Frequent_Flyer_Accepted,
  }
}

/** A newer record of a trip's flight, with what is known of the trip. */
export const flightInTrip = (trip: ChosenTrip, flight: ReadFlight, Search_Key: string): ChosenTrip => ({
  ...flight,
  TripIndex: trip.TripIndex,
  Pushed: true,
  Search_Key,
  SelectedFare: flight.Fares[0]!,
  Offers: trip.Offers,
  BookingAlertIds: trip.BookingAlertIds,
  Segments_Stops: trip.Segments_Stops,
  OSegments_Stops: trip.OSegments_Stops,
  RSegments_Stops: trip.RSegments_Stops,
})

/** The fare families with the newly priced fare in the place of its family. */
const BundleFaresJump = (fare: CardFare, families: readonly CardFare[] | undefined) =>
  families?.map((family) => {
    if (family.Fare_Id !== fare.Fare_Id) return family
    const { Flight_Id, Flight_Key, InventoryType, Swap_Allowed, ProductClassGroup } = family
    return { ...fare, Flight_Id, Flight_Key, InventoryType, Swap_Allowed, ProductClassGroup }
  })

/** The customer's saved companies. */
export const registrations = (data: RepriceData | null): GstRegistration[] =>
  parseJson<GstRegistration[]>(data?.Filler3)?.filter(Boolean) ?? []
