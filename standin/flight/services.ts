/*
 * Lists what can be bought beside a flight, with prices and keys. The airline decides between two
 * price lists, and each choice is then offered for each segment, or once for a whole way. The key
 * of a service tells flight, way, segment and choice, so an order needs nothing but the key to be
 * matched with its service again.
 */
import type { Flight, Segment } from '@/flight/search/flight_records'
import type { Service } from '@/flight/services/read_services'
import { carriers } from './carriers'
import { servedAirport } from './served_airports'

/** A kind of service with its choices: what it is, its price before tax, and for whom if not for everybody. */
interface Kind {
  type: number
  name: string
  /** Sold for the whole way out or back. */
  wholeWay?: boolean
  /**
   * Without kinds a choice is for 0 and 1, adults and children. Its position goes into its key, so
   * reordering a list changes what existing keys mean.
   */
  choices: [description: string, price: number, kinds?: number[]][]
}

/**
 * The type number of meals in both lists, and the first digit in the last part of their keys.
 */
export const MEALS = 0

const cheap: Kind[] = [
  {
    type: MEALS,
    name: 'MEALS',
    choices: [
      ['Paneer tikka sandwich', 300],
      ['Chicken junglee sandwich', 350],
      ['Vegetable biryani', 400],
      ['Fruit platter', 250],
      ['Junior snack box', 200, [1]],
    ],
  },
  {
    type: 1,
    name: 'BAGGAGE',
    wholeWay: true,
    choices: [
      ['Extra 5 Kg', 2250],
      ['Extra 10 Kg', 4500],
      ['Extra 15 Kg', 6750],
    ],
  },
  { type: 2, name: 'FASTFORWARD', choices: [['Priority check-in and first bag out', 450]] },
  { type: 3, name: 'SEAT', choices: [['Seat', 0]] },
]

/**
 * Meals cost nothing here, but are still listed so that they can be ordered.
 */
const fullService: Kind[] = [
  {
    type: MEALS,
    name: 'MEALS',
    choices: [
      ['Hindu vegetarian meal', 0],
      ['Jain meal', 0],
      ['Diabetic meal', 0],
      ["Child's meal", 0, [1]],
    ],
  },
  {
    type: 1,
    name: 'BAGGAGE',
    wholeWay: true,
    choices: [
      ['Extra 5 Kg', 2000],
      ['Extra 10 Kg', 3900],
    ],
  },
  { type: 3, name: 'SEAT', choices: [['Seat', 0]] },
  { type: 4, name: 'FREQUENT FLYER', choices: [['Frequent flyer number', 0]] },
]

/** Some suppliers send amounts as text. */
export const sentAmount = ({ Airline_Code }: Pick<Flight, 'Airline_Code'>, amount: number) =>
  (Airline_Code === 'SG' ? amount.toFixed(2) : amount) as number

/** What the airline sells beside the flight, segment by segment. */
export function servicesOf(flight: Flight): (Service & { Flight_ID: string })[] {
  // One destination outside India makes the whole flight dearer, and so does one that the table of
  // airports lacks.
  const abroad = flight.Segments.some(({ Destination }) => servedAirport(Destination)?.country !== 'IN')
  // An airline that is not among the carriers gets the cheap list.
  const kinds = carriers.find(({ code }) => code === flight.Airline_Code)?.fullService ? fullService : cheap
  // Services for a whole way hang on the segments numbered 0. A sandwich at 300 costs 315 with tax
  // at home and 472.5 abroad.
  return kinds.flatMap(({ type, name, wholeWay = false, choices }) =>
    flight.Segments.filter(({ Segment_Id }) => !wholeWay || Segment_Id === 0).flatMap((segment) =>
      choices.map(([SSR_TypeDesc, price, kinds = [0, 1]], index) => ({
        SSR_Key: serviceKey(flight, segment, `${type}${index}`),
        SSR_Type: type,
        SSR_TypeName: name,
        SSR_TypeDesc,
        Currency_Code: 'INR',
        // With tax, and dearer abroad.
        Total_Amount: sentAmount(flight, price * (abroad ? 1.5 : 1) * 1.05),
        ApplicablePaxTypes: kinds,
        Segment_Id: segment.Segment_Id,
        Leg_Index: segment.Leg_Index,
        Segment_Wise: !wholeWay,
        Flight_ID: flight.Flight_Id,
        Flight_Index: 0,
      })),
    ),
  )
}

/**
 * The third choice of meal on the first segment of way 1 ends in "~10~02": way and segment, then
 * type and position. The ticket record reads way and segment back out of the middle part, so its
 * form must stay.
 */
export const serviceKey = ({ Flight_Key }: Flight, { Leg_Index, Segment_Id }: Segment, what: string) =>
  `${Flight_Key}~${Leg_Index}${Segment_Id}~${what}`
