import { toList, toNumber, toText } from '@/shell/outside_values'
import type { CardFare, Deal, Fare, FareDetail, Flight, Segment } from './flight_records'

/** An offer whose fares know where they come from. */
export interface ReadFlight extends Flight {
  Fares: CardFare[]
}

/**
 * Suppliers are many and odd: what they send is read here once, so that nobody else has to mind it. The records are
 * mended in place, for a busy search has too many to copy each.
 */

/** A list without gaps; nearly all of them are sound and stay as they are. */
const listOf = <T>(sent: (T | null)[] | null | undefined): T[] =>
  Array.isArray(sent) && !sent.includes(null) ? (sent as T[]) : toList(sent)

/**
 * An offer as the client works with it: amounts are numbers, texts and lists are there. Nothing when it could not
 * be flown, for lack of a time or of a fare; the flights beside it stay.
 */
export function readFlight(flight: Flight | null): ReadFlight | null {
  const segments = listOf(flight?.Segments)
  // The first row is the adults', by which a fare is shown.
  const fares = listOf(flight?.Fares).filter(({ FareDetails }) => FareDetails?.[0])
  const timed = segments.every((one) => isMoment(one.Departure_DateTime) && isMoment(one.Arrival_DateTime))
  if (!flight || !timed || !segments.length || !fares.length) return null
  for (const segment of segments) readSegment(segment)
  flight.Flight_Numbers = toText(flight.Flight_Numbers) || segments.map((one) => one.Flight_Number).join('-')
  flight.Segments = segments
  flight.Fares = fares.map((fare) => readFare(fare, flight))
  return flight as ReadFlight
}

const isMoment = (dateTime: unknown) => /^\d\d\/\d\d\/\d{4} \d\d:\d\d/.test(toText(dateTime))

function readSegment(segment: Segment) {
  segment.Flight_Number = toText(segment.Flight_Number)
  segment.Airline_Name = toText(segment.Airline_Name) || toText(segment.Airline_Code)
  segment.Origin_City = toText(segment.Origin_City) || toText(segment.Origin)
  segment.Origin_Terminal = toText(segment.Origin_Terminal)
  segment.Destination_City = toText(segment.Destination_City) || toText(segment.Destination)
  segment.Destination_Terminal = toText(segment.Destination_Terminal)
  segment.Duration = toText(segment.Duration)
  segment.Stop_Over = listOf(segment.Stop_Over)
}

/** The fare knows from now on which offer brought it. */
export function readFare(sent: Fare, offer: Flight): CardFare {
  const fare = sent as CardFare
  fare.Flight_Id ??= offer.Flight_Id
  fare.Flight_Key = offer.Flight_Key
  fare.InventoryType ??= offer.InventoryType
  fare.Swap_Allowed ??= offer.Swap_Allowed
  fare.PromoFareDiscount ??= 0
  fare.PromoFareMessage ??= ''
  fare.FareDiff ??= 0
  fare.Seats_Available = toText(fare.Seats_Available)
  fare.DealDetails = listOf(fare.DealDetails).map(readDeal)
  fare.Privileges = listOf(fare.Privileges)
  fare.FareDetails = listOf(fare.FareDetails)
  for (const row of fare.FareDetails) readAmounts(row)
  return fare
}

export const readDeal = (deal: Deal): Deal => ({
  ...deal,
  DealCode: toText(deal.DealCode),
  DealValuePerTransaction: toNumber(deal.DealValuePerTransaction),
  DealValuePerPax: toNumber(deal.DealValuePerPax),
})

const amounts = [
  'Total_Amount',
  'Basic_Amount',
  'AirportTax_Amount',
  'YQ_Amount',
  'GST',
  'Trade_Markup_Amount',
  'Service_Fee_Amount',
  'ServiceFee_Markup_Amount',
  'Gross_Commission',
  'Net_Commission',
  'TDS',
] as const

/** Some suppliers send amounts as texts, which sums would string together. */
function readAmounts(row: FareDetail) {
  for (const amount of amounts) if (typeof row[amount] !== 'number') row[amount] = toNumber(row[amount])
  row.FareClasses = listOf(row.FareClasses)
  row.AirportTaxes = listOf(row.AirportTaxes)
  // An empty list is not the same as none.
  if (row.CancellationCharges) row.CancellationCharges = listOf(row.CancellationCharges)
  if (row.RescheduleCharges) row.RescheduleCharges = listOf(row.RescheduleCharges)
}
