import { uniqueBy } from '@/shell/lists'
import { toList, toText } from '@/shell/outside_values'
import { readBus, type Bus } from '../bus_records'
import { minutesOf, travelMinutes } from '../bus_times'

/** What a search has found. */
export interface FoundBuses {
  Search_Key: string
  /** Those with most seats first. */
  buses: Bus[]
}

/** Of an answer, or of what was kept of one. Nothing when there is none in it. */
export function readFound(answer: unknown): FoundBuses | null {
  if (!answer || typeof answer !== 'object') return null
  const { Search_Key, Buses } = answer as { Search_Key?: unknown; Buses?: object[] | null }
  const buses = uniqueBy(toList(Buses).map(readBus), 'Bus_Key')
  return {
    Search_Key: toText(Search_Key),
    buses: sortBuses(buses, { column: 'Available_Seats', down: true }),
  }
}

/** By what the list can be ordered. */
const keys = {
  Operator_Name: ({ Operator_Name }: Bus) => Operator_Name.toLowerCase().replace(/\s/g, ''),
  Departure_Time: ({ Departure_Time }: Bus) => minutesOf(Departure_Time) ?? 0,
  FareMasters: ({ price }: Bus) => price,
  Arrival_Time: ({ Arrival_Time }: Bus) => minutesOf(Arrival_Time) ?? 0,
  Duration: ({ Departure_Time, Arrival_Time }: Bus) => travelMinutes(Departure_Time, Arrival_Time) ?? 0,
  Available_Seats: ({ Available_Seats }: Bus) => Available_Seats,
}
export type SortColumn = keyof typeof keys

export interface BusOrder {
  column: SortColumn
  /** The last or the highest comes first. */
  down: boolean
}

/** Buses that are sold out come last, whatever the order. */
export function sortBuses(buses: readonly Bus[], { column, down }: BusOrder): Bus[] {
  const key = keys[column]
  const way = down ? -1 : 1
  const isFull = ({ Available_Seats }: Bus) => Number(Available_Seats <= 0)
  return buses.toSorted((one, other) => {
    const [first, second] = [key(one), key(other)]
    return isFull(one) - isFull(other) || (first < second ? -way : first > second ? way : 0)
  })
}

/** What the list is narrowed to. A filter without choices lets every bus pass. */
export interface BusFilters {
  busTypes: readonly string[]
  operators: readonly string[]
  boarding: readonly string[]
  dropping: readonly string[]
  times: readonly string[]
  /** Whole rupees, both included. */
  price: { min: number; max: number } | null
}
export type FilterName = Exclude<keyof BusFilters, 'price'>

export const noFilters: BusFilters = {
  busTypes: [],
  operators: [],
  boarding: [],
  dropping: [],
  times: [],
  price: null,
}

/** Operators describe their buses freely: "NON A/C Seater (2+2)", "Volvo Multi-Axle A/C Semi Sleeper". */
const isCooled = (type: string) => !type.includes('NON') && /A\/C|AC/.test(type)
const isUncooled = (type: string) => /NON A\/C|NON AC/.test(type)
const hasBerths = (type: string) => type.includes('SLEEPER')
const hasSeats = (type: string) => /SEATER|SEMI/.test(type)

const busTypes: Record<string, (type: string) => boolean> = {
  'AC Sleeper': (type) => isCooled(type) && hasBerths(type),
  'Non-AC Sleeper': (type) => isUncooled(type) && hasBerths(type),
  'AC Seater': (type) => isCooled(type) && hasSeats(type),
  'Non-AC Seater': (type) => isUncooled(type) && hasSeats(type),
}
export const UniqueBusTypes = Object.keys(busTypes)

/** Hours of the departure. */
const TimeFilter: Record<string, [from: number, to: number]> = {
  '00 - 06': [0, 6],
  '06 - 12': [6, 12],
  '12 - 18': [12, 18],
  '18 - 00': [18, 24],
}
export const departureTimes = Object.keys(TimeFilter)

function isWithin(time: string, band: string): boolean {
  const [from, to] = TimeFilter[band]!
  const minutes = minutesOf(time)
  return minutes !== undefined && minutes >= from * 60 && minutes <= to * 60
}

const matches: Record<FilterName, (bus: Bus, choice: string) => boolean> = {
  busTypes: ({ Bus_Type }, type) => busTypes[type]!(Bus_Type.toUpperCase()),
  operators: ({ Operator_Name }, name) => Operator_Name === name,
  boarding: ({ boarding }, place) => boarding.some(({ name }) => name === place),
  dropping: ({ dropping }, place) => dropping.some(({ name }) => name === place),
  times: ({ Departure_Time }, band) => isWithin(Departure_Time, band),
}
const filterNames = Object.keys(matches) as FilterName[]

/** Prices are narrowed by whole rupees. */
const rupees = ({ price }: Bus) => Math.trunc(price)

export const filterBuses = (buses: readonly Bus[], filters: BusFilters): Bus[] =>
  buses.filter(
    (bus) =>
      filterNames.every(
        (name) => !filters[name].length || filters[name].some((choice) => matches[name](bus, choice)),
      ) &&
      (!filters.price || (rupees(bus) >= filters.price.min && rupees(bus) <= filters.price.max)),
  )

/** What there is to choose from. */
export function choicesOf(buses: readonly Bus[]) {
  const prices = buses.map(rupees)
  const names = (values: string[]) => [...new Set(values)].filter(Boolean)
  return {
    lowest: prices.length ? Math.min(...prices) : 0,
    highest: prices.length ? Math.max(...prices) : 0,
    operators: names(buses.map(({ Operator_Name }) => Operator_Name)),
    boarding: names(buses.flatMap(({ boarding }) => boarding.map(({ name }) => name))),
    dropping: names(buses.flatMap(({ dropping }) => dropping.map(({ name }) => name))),
  }
}
