import { toList, toNumber, toText } from '@/shell/outside_values'
import type { CardFare, Deal, Fare, FareDetail, Flight, Segment } from './flight_records'

/** An offer whose fares know where they come from. */
export interface ReadFlight extends Flight {
  Fares: CardFare[]
}

/** Suppliers are many and odd: what they send is read here once, so that nobody else has to mind it. */

/**
 * An offer as the client works with it: amounts are numbers, texts and lists are there. Nothing when it could not
 * be flown, for lack of a time or of a fare; the flights beside it stay.
 */
export function readFlight(flight: Flight | null): ReadFlight | null {
  const Segments = toList(flight?.Segments).map(readSegment)
  const fares = toList(flight?.Fares).filter(({ FareDetails }) => FareDetails?.length)
  const timed = Segments.every((one) => isMoment(one.Departure_DateTime) && isMoment(one.Arrival_DateTime))
  if (!flight || !timed || !Segments.length || !fares.length) return null
  const Flight_Numbers = toText(flight.Flight_Numbers) || Segments.map((one) => one.Flight_Number).join('-')
  return { ...flight, Flight_Numbers, Segments, Fares: fares.map((fare) => readFare(fare, flight)) }
}

const isMoment = (dateTime: unknown) => /^\d\d\/\d\d\/\d{4} \d\d:\d\d/.test(toText(dateTime))

const readSegment = (segment: Segment): Segment => ({
  ...segment,
  Flight_Number: toText(segment.Flight_Number),
  Airline_Name: toText(segment.Airline_Name) || toText(segment.Airline_Code),
  Origin_City: toText(segment.Origin_City) || toText(segment.Origin),
  Origin_Terminal: toText(segment.Origin_Terminal),
  Destination_City: toText(segment.Destination_City) || toText(segment.Destination),
  Destination_Terminal: toText(segment.Destination_Terminal),
  Duration: toText(segment.Duration),
  Stop_Over: toList(segment.Stop_Over),
})

/** New fields stand first: an object that grows afterwards costs many times as much. */
export function readFare(
  fare: Fare,
  { Flight_Id, Flight_Key, InventoryType, Swap_Allowed }: Flight,
): CardFare {
  const read: CardFare = {
    Flight_Id,
    Flight_Key,
    InventoryType,
    Swap_Allowed,
    PromoFareDiscount: 0,
    PromoFareMessage: '',
    FareDiff: 0,
    Seats_Available: '',
    DealDetails: null,
    ...fare,
  }
  read.Flight_Key = Flight_Key
  read.Seats_Available = toText(fare.Seats_Available)
  read.DealDetails = toList(fare.DealDetails).map(readDeal)
  read.FareDetails = fare.FareDetails.map(readAmounts)
  return read
}

export const readDeal = (deal: Deal): Deal => ({
  ...deal,
  DealCode: toText(deal.DealCode),
  DealValuePerTransaction: toNumber(deal.DealValuePerTransaction),
  DealValuePerPax: toNumber(deal.DealValuePerPax),
})

const noAmounts = {
  Total_Amount: 0,
  Basic_Amount: 0,
  AirportTax_Amount: 0,
  YQ_Amount: 0,
  GST: 0,
  Trade_Markup_Amount: 0,
  Service_Fee_Amount: 0,
  ServiceFee_Markup_Amount: 0,
  Gross_Commission: 0,
  Net_Commission: 0,
  TDS: 0,
}
const amounts = Object.keys(noAmounts) as (keyof typeof noAmounts)[]

/** The amounts for one kind of passenger as numbers; some suppliers send texts, which sums would string together. */
export function readAmounts(row: FareDetail): FareDetail {
  if (amounts.every((amount) => typeof row[amount] === 'number') && row.FareClasses) return row
  const read = { ...noAmounts, ...row, FareClasses: toList(row.FareClasses) }
  for (const amount of amounts) read[amount] = toNumber(read[amount])
  return read
}
