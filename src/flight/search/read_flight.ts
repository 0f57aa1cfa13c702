import type { CardFare, Deal, Fare, FareDetail, Flight, Segment } from './flight_records'

/** An offer whose fares know where they come from. */
export type ReadFlight = Flight & { Fares: CardFare[] }

/** Suppliers are many and odd: what they send is read here once, so that nobody else has to mind it. */

/**
 * An offer as the client works with it: amounts are numbers, texts and lists are there. Nothing when it could not
 * be flown, for lack of a time or of a fare; the flights beside it stay.
 */
export function readFlight(flight: Flight | null): ReadFlight | null {
  const Segments = list(flight?.Segments).map(readSegment)
  const fares = list(flight?.Fares).filter(({ FareDetails }) => FareDetails?.length)
  const timed = Segments.every((one) => isMoment(one.Departure_DateTime) && isMoment(one.Arrival_DateTime))
  if (!flight || !timed || !Segments.length || !fares.length) return null
  const Flight_Numbers = text(flight.Flight_Numbers) || Segments.map((one) => one.Flight_Number).join('-')
  return { ...flight, Flight_Numbers, Segments, Fares: fares.map((fare) => readFare(fare, flight)) }
}

const isMoment = (dateTime: unknown) => /^\d\d\/\d\d\/\d{4} \d\d:\d\d/.test(text(dateTime))

const readSegment = (segment: Segment): Segment => ({
  ...segment,
  Flight_Number: text(segment.Flight_Number),
  Airline_Name: text(segment.Airline_Name) || text(segment.Airline_Code),
  Origin_City: text(segment.Origin_City) || text(segment.Origin),
  Origin_Terminal: text(segment.Origin_Terminal),
  Destination_City: text(segment.Destination_City) || text(segment.Destination),
  Destination_Terminal: text(segment.Destination_Terminal),
  Duration: text(segment.Duration),
  Stop_Over: list(segment.Stop_Over),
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
  read.Seats_Available = text(fare.Seats_Available)
  read.DealDetails = list(fare.DealDetails).map(readDeal)
  read.FareDetails = fare.FareDetails.map(readAmounts)
  return read
}

const readDeal = (deal: Deal): Deal => ({
  ...deal,
  DealValuePerTransaction: number(deal.DealValuePerTransaction),
  DealValuePerPax: number(deal.DealValuePerPax),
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
  const read = { ...noAmounts, ...row, FareClasses: list(row.FareClasses) }
  for (const amount of amounts) read[amount] = number(read[amount])
  return read
}

const number = (value: unknown) => Number(value) || 0
const text = (value: unknown) => (value === null || value === undefined ? '' : String(value))
/** What is no list, or no entry of one, counts for nothing. */
const list = <T>(value: readonly T[] | null | undefined): T[] =>
  Array.isArray(value) ? value.filter((entry) => entry !== null) : []
