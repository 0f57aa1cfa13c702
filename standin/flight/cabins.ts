import type { Flight, Segment } from '@/flight/search/flight_records'
import { seeded } from '../seeded'
import { carriers } from './carriers'
import { sentAmount, serviceKey } from './services'

/** Rows from and to, and the letters across the cabin with its aisles; the front may be another class. */
type Block = [from: number, to: number, letters: string, otherClass?: true]

const narrow: Block[] = [[1, 30, 'ABC DEF']]
const wide: Block[] = [
  [1, 4, 'AC DG HK', true],
  [20, 44, 'ABC DEFG HJK'],
]
const cabins: Record<string, Block[]> = {
  AT7: [[1, 18, 'AC DF']],
  320: narrow,
  '32N': narrow,
  321: [[1, 37, 'ABC DEF']],
  738: [
    [1, 1, 'ABC    '],
    [2, 31, 'ABC DEF'],
  ],
  '7M8': [[1, 31, 'ABC DEF']],
  789: [
    [1, 3, 'A DG K', true],
    [20, 40, 'ABC DEF HJK'],
  ],
  359: wide,
  '77W': wide,
  388: [
    [1, 4, 'A EF K', true],
    [43, 81, 'ABC DEFG HJK'],
  ],
}

/** Rows beside the doors over the wings. */
const exits = [12, 14]

/** The seats of every segment, as they are sold; a bus has none. `sold` has the keys of those that are taken by now. */
export const seatMapOf = (flight: Flight, sold: readonly string[] = []) => ({
  Flight_Id: flight.Flight_Id,
  Seat_Segments: flight.Segments.map((segment) => ({
    Leg_Index: segment.Leg_Index,
    Seat_Row: (cabins[segment.Aircraft_Type ?? ''] ?? []).flatMap(([from, to, letters, otherClass]) =>
      Array.from({ length: to - from + 1 }, (_, index) => from + index)
        // Nobody sits in row 13.
        .filter((row) => row !== 13)
        .map((row) => ({
          Seat_Details: [...letters].map((letter) => {
            if (letter === ' ') return { SSR_Status: 0 }
            const seat = seatOf(flight, segment, row, letter, otherClass)
            return sold.includes(seat.SSR_Key) ? { ...seat, SSR_Status: 3 } : seat
          }),
        })),
    ),
  })),
})

function seatOf(flight: Flight, segment: Segment, row: number, letter: string, otherClass = false) {
  const SSR_TypeName = `${row}${letter}`
  const luck = seeded(`${segment.Flight_Number}${SSR_TypeName}`)
  return {
    SSR_Status: otherClass || luck < 0.03 ? 2 : luck < 0.38 ? 3 : 1,
    SSR_Type: 3,
    SSR_TypeName,
    SSR_Key: serviceKey(flight, segment, SSR_TypeName),
    Total_Amount: sentAmount(flight, price(flight, row, letter)),
    Flight_ID: flight.Flight_Id,
    Leg_Index: segment.Leg_Index,
  }
}

/** Of a seat that was sold, by its key. */
export function seatPrice(flight: Flight, key: string): number {
  const [, row, letter] = /(\d+)(\w)$/.exec(key)!
  return price(flight, Number(row), letter!)
}

function price({ Airline_Code }: Flight, row: number, letter: string): number {
  if (exits.includes(row)) return 1050
  if (row < 4) return 840
  if (carriers.some(({ code, fullService }) => code === Airline_Code && fullService)) return 0
  if (row < 11) return 370
  return 'BEHJ'.includes(letter) ? 160 : 265
}
