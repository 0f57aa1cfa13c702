import { CL } from '@/localisation/localisation'
import { parseJson } from '@/platform/storage'
import type { Config } from '@/shell/config'
import type { ChosenTrip, FlightBooking } from '../../flight_booking'
import { CalculateCancalResAmount } from '../../fare_policy/penalty_tables'
import { fareName } from '../../flight_texts'
import { FindLowestFare, type Pricing } from '../../search/fare_pricing'
import type { CardFare, Flight } from '../../search/flight_records'
import { readFlight } from '../../search/read_flight'
import { flightInTrip, type RepriceData } from '../reprice_answer'

/** The families in which an airline sells a flight, each with its price, baggage and terms. */

/** The family that the agency itself insures against changes of mind. */
const RECOMMENDED = 'BRELL FARE (EASY REFUND)'
const isRecommended = (fare: CardFare) => fareName(fare).toUpperCase() === RECOMMENDED

/** Whether the fare is for certain people only: it has no families. */
const CheckBundlefareCall = (booking: FlightBooking) =>
  booking.StudentFare || booking.SeniorCitizenFare || booking.DoctorNurseFare || booking.Defence

/** Families are sold on the home storefront, for simple journeys at home. */
export const offersFamilies = (
  { EnableRepriceBundle, PrimaryRetailerId, B2CRetailer }: Config,
  booking: FlightBooking,
) =>
  EnableRepriceBundle &&
  booking.Travel_Type === 'DOMESTIC' &&
  booking.BookingType === 'ONE_WAY' &&
  B2CRetailer.RetailerID === PrimaryRetailerId &&
  !CheckBundlefareCall(booking)

/** What it costs at best to give the journey up or to move it to another day. */
export function familyTerms(fare: CardFare, currencySymbol: string): { label: string; text: string }[] {
  if (isRecommended(fare))
    return [
      { label: 'Zero Cancellation -', text: CL('Full Fare Refund (Cancel till 24hrs before departure)') },
      { label: 'Free Date Change -', text: CL('Reschedule till 24hrs before departure') },
    ]
  const { CancellationCharges, RescheduleCharges } = fare.FareDetails[0]!
  return [
    {
      label: 'Cancellation Starting from',
      text: CalculateCancalResAmount(CancellationCharges, false, currencySymbol),
    },
    {
      label: 'Date Change Starting from',
      text: CalculateCancalResAmount(RescheduleCharges, true, currencySymbol),
    },
  ].filter(({ text }) => text)
}

interface AirRepriceBundleResponse {
  /** The flight that was asked about, and its fare as the server priced it. */
  SelectedFlightId: string
  SelectedFareId: string
  /** That flight first, then others that carry further families. */
  Flights?: (Flight | null)[]
}

/** The trip with its families, as "FlightBooking/RepriceBundle" knows them. Nothing when the answer has none for it. */
export function bundledTrip(trip: ChosenTrip, data: RepriceData | null, pricing: Pricing): ChosenTrip | null {
  const answers = parseJson<{ AirRepriceBundleResponses?: (AirRepriceBundleResponse | null)[] }>(
    data?.Filler1,
  )
  const answer = answers?.AirRepriceBundleResponses?.find((one) => one?.SelectedFlightId === trip.Flight_Id)
  const flights = (answer?.Flights ?? []).flatMap((flight) => readFlight(flight) ?? [])
  const fares = flights.flatMap(({ Fares }) => FindLowestFare(Fares, pricing).Fares)
  const chosen = fares.find(({ Fare_Id }) => Fare_Id === answer?.SelectedFareId)
  if (!chosen) return null
  const flight = flightInTrip(trip, flights[0]!, data?.Filler2 || trip.Search_Key)
  return takeFamily({ ...flight, RePriceBundleFares: ClubBundleFares(fares, chosen) }, chosen)
}

/** One fare of each product group, the first one that comes up, and the chosen fare in any case. */
export function ClubBundleFares(fares: readonly CardFare[], chosen: CardFare): CardFare[] {
  const groups = new Set<string | undefined>()
  return fares.filter((fare) => {
    const isFirst = !groups.has(fare.ProductClassGroup)
    groups.add(fare.ProductClassGroup)
    return isFirst || fare === chosen
  })
}

/** The trip in another family, which may be sold with another offer of the same flight. */
export function takeFamily(trip: ChosenTrip, family: CardFare): ChosenTrip {
  const { Flight_Id, Flight_Key, InventoryType, Swap_Allowed } = family
  const Fares = [family, ...trip.Fares.slice(1)]
  return { ...trip, Flight_Id, Flight_Key, InventoryType, Swap_Allowed, SelectedFare: family, Fares }
}

/** The families on offer, cheapest first. */
export const familiesOnOffer = ({ RePriceBundleFares = [] }: ChosenTrip, pricing: Pricing) =>
  FindLowestFare(RePriceBundleFares, pricing).FilterShowFare

/** The chosen family and the one to upgrade to: the recommended one, or else the next one in price. */
export function familiesToCompare(offered: readonly CardFare[], chosen: string): CardFare[] {
  const isOther = ({ Fare_Id }: CardFare) => Fare_Id !== chosen
  const recommended = offered.find(isRecommended)
  const upgrade = recommended && isOther(recommended) ? recommended : offered.slice(1).find(isOther)
  return offered.filter((fare) => fare === upgrade || !isOther(fare))
}
