import dayjs from 'dayjs'
import busCities from '../../public/Content/Source/BusCity?raw'
import { distance, servedAirports } from '../flight/served_airports'
import { agencyTime } from '../agency_time'
import { seeded } from '../seeded'
import { layouts, type LayoutName } from './seat_layouts'

interface BusCity {
  Value: string
  Name: string
}
const cities = new Map(
  (JSON.parse(busCities) as { list: BusCity[] }).list.map((city) => [city.Value, city.Name]),
)
export const cityName = (id: string) => cities.get(id) ?? ''

/** Some of them have ways of their own; the README tells them. */
const operators = {
  'Southern Star Travels': 'requotes',
  'Kaveri Roadways': 'points first',
  'Deccan Night Lines': '',
  'Blue Mountain Coaches': '',
  'Highway Queen': 'no seat map',
  'Coastal Cruiser': '',
  'Silver Wheel Travels': '',
  'State Road Transport': 'final',
} as const
type Operator = keyof typeof operators

const types: [text: string, layout: LayoutName, level: number][] = [
  ['A/C Sleeper (2+1)', 'sleeper', 1.3],
  ['A/C Seater / Sleeper (2+1)', 'mixed', 1.05],
  ['Non A/C Seater (2+2)', 'seater', 0.7],
  ['Volvo Multi-Axle A/C Semi Sleeper (2+2)', 'seater', 1.1],
  ['Non A/C Sleeper (2+1)', 'sleeperLeft', 0.9],
]

export interface Point {
  id: string
  name: string
  /** Minutes from the first midnight of the journey. */
  at: number
}

export interface Bus {
  key: string
  from: string
  to: string
  /** "MM/DD/YYYY" */
  date: string
  operator: Operator
  way: (typeof operators)[Operator]
  type: string
  layout: LayoutName
  /** Of the cheapest seat, without taxes. */
  price: number
  /** The first one is where it sets out, the last one where it ends. */
  boarding: Point[]
  dropping: Point[]
}

export interface BusPassenger {
  Title: string
  PAX_Name: string
  Gender: string
  Age: number | string
  Seat_Number: string
}

/** What the agency notes of a booked journey by bus. */
export interface BookedBus {
  bus: Bus
  boarding: string
  dropping: string
  passengers: BusPassenger[]
  /** What each seat costs, in the same order. */
  fares: number[]
  /** The agency was asked for tickets. */
  isAsked?: boolean
  /** The operator's reference, once there is a ticket. */
  pnr: string
  /** Seats that have been given up. */
  cancelled: string[]
}

const stops: Record<string, string[]> = {
  Chennai: ['Koyambedu', 'Vadapalani', 'Guindy', 'Tambaram', 'Perungalathur'],
  Bangalore: ['Majestic', 'Madiwala', 'Silk Board', 'Bommanahalli', 'Electronic City'],
  Hyderabad: ['Ameerpet', 'Lakdikapul', 'Nampally', 'L. B. Nagar'],
  Pune: ['Shivajinagar', 'Swargate', 'Wakad', 'Hinjewadi'],
}
const ordinary = [
  'Central Bus Stand',
  'Railway Station',
  'Market Square (Opp. "Hotel Annapoorna")',
  'Ring Road',
]

/** By road; what is no airport's city lies somewhere between. */
function kilometres(from: string, to: string): number {
  const [one, other] = [from, to].map((name) =>
    [...servedAirports.values()].find(({ city }) => city === name.replace(/ .*/, '')),
  )
  return one && other && one !== other
    ? Math.max(60, distance(one, other) * 1.25)
    : 120 + seeded([from, to].sort().join()) * 600
}

/** The buses of a day: the same ones every day, with the same seats left. */
export function busesOf(from: string, to: string, date: string): Bus[] {
  const count = 9 + Math.floor(seeded(`${from}${to}`) * 16)
  return Array.from({ length: count }, (_, index) => busOf(`${from}-${to}-${date}-${index}`))
}

export function busOf(key: string): Bus {
  const [from, to, date, number] = key.split('-') as [string, string, string, string]
  const chance = (what: string) => seeded(`${what}${from}${to}${number}`)
  const [fromName, toName] = [cityName(from), cityName(to)]
  const way = kilometres(fromName, toName)
  const [type, layout, level] = types[Number(number) % types.length]!
  const operator = Object.keys(operators)[Number(number) % 8] as Operator
  // Long journeys go by night, most of them before midnight.
  const leaves =
    (way > 250 ? 18 * 60 + chance('time') * 350 : 6 * 60 + chance('time') * 900) - (Number(number) % 7)
  const lasts = (way / (44 + chance('speed') * 10)) * 60
  const points = (city: string, kind: string, first: number, apart: number) =>
    (stops[city] ?? ordinary).map((name, index) => ({
      id: `${kind}${index + 1}`,
      name: `${name}, ${city}`,
      at: Math.round((first + index * apart) / 5) * 5,
    }))
  return {
    key,
    from,
    to,
    date,
    operator,
    way: operators[operator],
    type,
    layout,
    price: Math.round((150 + way * 1.55) * level * (0.85 + chance('price') * 0.4)),
    boarding: points(fromName, 'B', leaves, 20),
    dropping: points(toName, 'D', leaves + lasts, 15),
  }
}

/** "09:30 PM" */
export function clock(at: number): string {
  const [hour, minute] = [Math.floor(at / 60) % 24, at % 60]
  const two = (value: number) => String(value).padStart(2, '0')
  return `${two(hour % 12 || 12)}:${two(minute)} ${hour < 12 ? 'AM' : 'PM'}`
}

export const departureOf = ({ date, boarding }: Bus) => dayjs(agencyTime(date, boarding[0]!.at))

/** What a seat costs: the front rows and single berths a little more. */
export function fareOf(bus: Bus, extra: number, more = 0) {
  const Basic_Amount = bus.price + extra + more
  const Other_Amount = bus.type.startsWith('Non') ? 0 : Math.round(Basic_Amount * 5) / 100
  return {
    Basic_Amount,
    Other_Amount,
    Service_Fee_Amount: 20,
    Trade_Markup_Amount: 10,
    Total_Amount: Math.round((Basic_Amount + Other_Amount + 30) * 100) / 100,
    Gross_Commission: Math.round(Basic_Amount * 6) / 100,
  }
}

export interface SeatCell {
  Row: number
  Column: number
  ZIndex: '0' | '1'
  Length: number
  Width: number
  Seat_Number: string
  Bookable: boolean
  Ladies_Seat: boolean
  FareMaster: ReturnType<typeof fareOf>
}

export const plainNumber = (seat: string) => seat.replace(/\s/g, '')

/** The seats of a bus; `sold` are those that the agency has sold itself. */
export const seatsOf = (bus: Bus, sold: string[]): SeatCell[] =>
  layouts[bus.layout].map(({ extra, ...cell }) => {
    const chance = (what: string) => seeded(`${what}${bus.key.replace(bus.date, '')}${cell.Seat_Number}`)
    return {
      ...cell,
      Bookable: chance('free') < 0.72 && !sold.includes(plainNumber(cell.Seat_Number)),
      Ladies_Seat: chance('ladies') < 0.15,
      FareMaster: fareOf(bus, extra),
    }
  })
