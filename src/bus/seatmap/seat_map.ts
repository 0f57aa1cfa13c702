import { uniqueBy } from '@/shell/lists'
import { toGiven, toList, toNumber, toText, type Given } from '@/shell/outside_values'
import {
  readBoarding,
  readDropping,
  readFlag,
  type BoardingRow,
  type BusPoint,
  type DroppingRow,
  type FareMaster,
} from '../bus_records'

/** A seat or berth as the agency sends it: rows count across the bus, columns along it from the driver on. */
export interface SeatRow {
  Row: number | string
  Column: number | string
  /** "1": on the upper deck. */
  ZIndex: number | string
  Length: number | string
  Width: number | string
  Bookable: boolean
  Ladies_Seat: boolean
  Seat_Number: string
  FareMaster?: FareMaster | null
}

export type SeatKind = 'seat' | 'berth'

/** A seat or berth in its place. Places count from 1, as those of a style sheet's grid. */
export interface Seat {
  /** "U12": some suppliers write a blank into it. */
  SeatNo: string
  kind: SeatKind
  upper: boolean
  /** Across the bus, and along it. */
  across: number
  along: number
  width: number
  length: number
  free: boolean
  forWomen: boolean
  /** As it came: the booking carries it so. */
  fare: FareMaster
  price: number
}

/** One deck, seen from above with the driver in front. */
export interface Deck {
  name: 'Lower' | 'Upper'
  /** In the order in which they are read: row by row from the driver on. */
  seats: Seat[]
}

export interface SeatMap {
  SeatMap_Key: Given
  boarding: BusPoint[]
  dropping: BusPoint[]
  decks: Deck[]
  /** Places across and along, alike on both decks. */
  places: { across: number; along: number }
  /** Places across where nobody sits on any deck. */
  aisles: number[]
}

interface SeatMapAnswer {
  busSeatMapResponse?: {
    SeatMap?: SeatRow[] | null
    SeatMap_Key?: unknown
    BoardingDetails?: BoardingRow[] | null
    DroppingDetails?: DroppingRow[] | null
  } | null
}

/** Nothing for an answer without seats. */
export function readSeatMap(answer: unknown): SeatMap | null {
  const { SeatMap, SeatMap_Key, BoardingDetails, DroppingDetails } =
    (answer as SeatMapAnswer | null)?.busSeatMapResponse ?? {}
  const rows = toList(SeatMap).map(readSeat)
  const seats = placed(uniqueBy(rows, 'SeatNo').filter(({ SeatNo }) => SeatNo))
  if (!seats.length) return null
  const across = Math.max(...seats.map((seat) => seat.across + seat.width - 1))
  const taken = new Set(seats.flatMap((seat) => span(seat.across, seat.width)))
  return {
    SeatMap_Key: toGiven(SeatMap_Key),
    boarding: readBoarding(BoardingDetails),
    dropping: readDropping(DroppingDetails),
    decks: ([false, true] as const)
      .map((upper): Deck => ({
        name: upper ? 'Upper' : 'Lower',
        seats: seats
          .filter((seat) => seat.upper === upper)
          .sort((one, other) => one.along - other.along || one.across - other.across),
      }))
      .filter((deck) => deck.seats.length),
    places: { across, along: Math.max(...seats.map((seat) => seat.along + seat.length - 1)) },
    aisles: span(1, across).filter((place) => !taken.has(place)),
  }
}

/** Nothing takes more than two places each way. */
const size = (value: number | string) => (toNumber(value) >= 2 ? 2 : 1)

function readSeat(row: SeatRow): Seat {
  const [width, length] = [size(row.Width), size(row.Length)]
  const price = toNumber(row.FareMaster?.Total_Amount)
  return {
    SeatNo: toText(row.Seat_Number).replace(/\s/g, ''),
    kind: width + length > 2 ? 'berth' : 'seat',
    upper: toNumber(row.ZIndex) === 1,
    across: toNumber(row.Row),
    along: toNumber(row.Column),
    width,
    length,
    // Nobody sells what is as wide as it is long, or has no price.
    free: readFlag(row.Bookable) && width + length < 4 && price > 0,
    forWomen: readFlag(row.Ladies_Seat),
    fare: row.FareMaster ?? {},
    price,
  }
}

/**
 * Moves each seat to its place. A gap in the suppliers' numbers is one empty place, however many are missing. Some number
 * their berths one after the other, though each takes two places: whatever would lie over another one goes behind it.
 */
function placed(seats: readonly Seat[]): Seat[] {
  const ways = placesOf(seats.flatMap(({ across, width }) => span(across, width)))
  const rows = placesOf(seats.flatMap(({ along, length }) => span(along, length)))
  const ends = new Map<string, number>()
  return seats
    .toSorted((one, other) => one.along - other.along)
    .map((seat) => {
      const across = ways.get(seat.across)!
      const lanes = span(across, seat.width).map((lane) => `${seat.upper} ${lane}`)
      const along = Math.max(rows.get(seat.along)!, ...lanes.map((lane) => ends.get(lane) ?? 1))
      for (const lane of lanes) ends.set(lane, along + seat.length)
      return { ...seat, across, along }
    })
}

/** The place of each number that occurs, from 1, with one empty place for each gap. */
function placesOf(numbers: number[]): Map<number, number> {
  const places = new Map<number, number>()
  let place = 0
  let last: number | undefined
  for (const number of [...new Set(numbers)].sort((one, other) => one - other)) {
    place += last === undefined || number === last + 1 ? 1 : 2
    places.set(number, place)
    last = number
  }
  return places
}

const span = (first: number, count: number) => Array.from({ length: count }, (_, index) => first + index)
