import type { CardFare, FlightCard, Segment } from '../search/flight_records'

/** "DEL 06:10 BOM 08:20": a flight on 1 March; "+1" behind a time moves it to the next day. */
type Hop = string

interface CardParts {
  airline?: string
  /** The totals of the fares, cheapest first; a negative one is refundable. */
  fares?: number[]
  stopOvers?: Record<number, string[]>
  terminals?: [string, string]
  /** From this segment on it is the way back. */
  wayBack?: number
}

/** A card with what lists, filters and sorts read of it. */
export function cardOf(hops: Hop[], parts: CardParts = {}): FlightCard {
  const { airline = '6E', fares = [5000], stopOvers = {}, terminals = ['', ''], wayBack = 99 } = parts
  const moment = (time: string) => `03/0${time.endsWith('+1') ? 2 : 1}/2027 ${time.slice(0, 5)}`
  const Segments = hops.map((hop, index) => {
    const [from, departure, to, arrival] = hop.split(' ') as [string, string, string, string]
    return {
      Segment_Id: index,
      Return_Flight: index >= wayBack,
      Flight_Number: String(100 + index),
      Origin: from,
      Origin_City: `City ${from} (${from})`,
      Origin_Terminal: index === 0 ? terminals[0] : '',
      Destination: to,
      Destination_City: `City ${to} (${to})`,
      Destination_Terminal: index === hops.length - 1 ? terminals[1] : '',
      Departure_DateTime: moment(departure),
      Arrival_DateTime: moment(arrival),
      Duration: '02:00',
      Stop_Over: stopOvers[index] ?? null,
    } as Segment
  })
  const Fares = fares.map((amount, index) => ({
    Fare_Id: `F${index}`,
    Refundable: amount < 0,
    Hide_Fare: false,
    FareType: 0,
    FareDetails: [
      {
        PAX_Type: 0,
        Total_Amount: Math.abs(amount),
        Gross_Commission: 0,
        OrderFareAmount: Math.abs(amount),
      },
    ],
  })) as unknown as CardFare[]
  return {
    Card_Key: `${airline} ${hops.join()}`,
    Airline_Code: airline,
    Segments,
    Fares,
    FilterShowFare: Fares,
    SelectedFare: Fares[0]!,
    Total_Amount: Math.abs(fares[0]!),
    Departure_DateTime: Segments[0]!.Departure_DateTime.slice(11),
    Arrival_DateTime: Segments.at(-1)!.Arrival_DateTime.slice(11),
    DurationTime: '',
  } as unknown as FlightCard
}
