import { serverDate } from '@/shell/dates'
import type { PromoDeal } from '@/checkout/deals/Deals'
import { partySum } from '../../fare_sums'
import type { FlightBooking } from '../../flight_booking'
import type { Party } from '../../party'
import type { Deal } from '../../search/flight_records'
import { chosenTrips } from '../reprice_request'

/** On a round trip each flight may have a deal of its own. */
export type AppliedDeal = PromoDeal<Deal>

/** Codes that have to be paid in one way, at one bank or lender. */
const lobjCustPGMode = [
  { Code: 'BRELLZEST', PaymentType: 'CardLess EMI', Banks: 'zestmoney', PaymentTypeCode: 'cardless_emi' },
]

export const paymentRule = (deal: AppliedDeal | null) =>
  lobjCustPGMode.find(({ Code }) => Code === deal?.DealCode)

export const appliedDeal = (deals: readonly Deal[]): AppliedDeal | null =>
  deals[0] ? { DealCode: deals[0].DealCode, value: deals[0].DealValuePerTransaction, deals } : null

/** The deals of the chosen fare; on a round trip those of the way out. */
export const fareDeals = (booking: FlightBooking) =>
  hasDeals(booking) ? (chosenTrips(booking)[0]!.SelectedFare.DealDetails ?? []) : []

/** Flight-search engines link to a price that no deal lowers. */
export const hasDeals = ({ IsGoogleMeta }: FlightBooking) => !IsGoogleMeta

/** The deal that a fare was advertised with. The two fares of a round trip wait for a choice. */
export function advertisedDeal(booking: FlightBooking): AppliedDeal | null {
  const [deal] = booking.BookingType === 'ROUNDTRIP' ? [] : fareDeals(booking)
  if (!deal?.DisplayInSearch) return null
  return { ...appliedDeal([deal])!, deals: deal.DealValuePerTransaction > 0 ? [deal] : [] }
}

/** The first deal of a fare that was not advertised with it: one tap from being applied. */
export function suggestedCode(booking: FlightBooking): string {
  const [deal] = booking.BookingType === 'ROUNDTRIP' ? [] : fareDeals(booking)
  return deal && !deal.DisplayInSearch ? deal.DealCode : ''
}

/** The keys by which each flight claims its deal. */
export function dealKeys(
  deal: AppliedDeal | null,
  { BookingType }: Pick<FlightBooking, 'BookingType'>,
): (index: number) => string | undefined {
  if (!deal) return () => ''
  const [first, second] = deal.deals
  if (BookingType !== 'ROUNDTRIP') return () => first?.Deal_Key
  const better = second && second.DealValuePerTransaction > first!.DealValuePerTransaction ? second : first
  return (index) => (index ? second?.Deal_Key : (better?.Deal_Key ?? ''))
}

/** The request for the deals of a typed code. */
export function promoRequest(booking: FlightBooking, party: Party, PromoCode: string) {
  const trips = chosenTrips(booking)
  const rows = trips.flatMap(({ SelectedFare }) => SelectedFare.FareDetails)
  const fareOf = (kind: number) =>
    partySum(
      rows.filter(({ PAX_Type }) => PAX_Type === kind),
      party,
      ({ Total_Amount }) => Total_Amount,
    )
  return {
    ProductId: '1',
    BillerId: booking.Travel_Type === 'DOMESTIC' ? '13' : '14',
    Travel_Type: booking.Travel_Type,
    Booking_Type: booking.BookingType === 'ONE_WAY' ? 0 : 1,
    Class_Of_Travel: booking.Travel_Class,
    No_Of_Adult: party.adults,
    No_Of_Child: party.children,
    No_Of_Infant: party.infants,
    No_Of_Rooms: '0',
    No_Of_Nights: '0',
    StarCategory: '',
    Operator_Code: '',
    Travel_Date: serverDate(booking.OngoingDate),
    AdultFare: fareOf(0),
    ChildFare: fareOf(1),
    InfantFare: fareOf(2),
    PromoCode,
    AirlineCode: trips[0]!.Airline_Code,
    ClassCode: trips[0]!.SelectedFare.ProductClass || 0,
  }
}
