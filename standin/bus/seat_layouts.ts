/** A place in a bus: rows count across it, columns along it from the driver on. */
interface Place {
  Row: number
  Column: number
  /** Lower or upper deck. */
  ZIndex: '0' | '1'
  /** 2 for a berth that lies along the bus. */
  Length: number
  /** 2 for a berth that lies across it. */
  Width: number
  Seat_Number: string
  /** What it costs more than the cheapest one. */
  extra: number
}

const range = (count: number) => Array.from({ length: count }, (_, index) => index)

const seats = (rows: number[], columns: number, first = 0): Place[] =>
  range(columns).flatMap((column) =>
    rows.map((Row, index) => ({
      Row,
      Column: first + column,
      ZIndex: '0' as const,
      Length: 1,
      Width: 1,
      Seat_Number: String(column * rows.length + index + 1),
      extra: column < 3 ? 50 : 0,
    })),
  )

const berths = (rows: number[], count: number, deck: '0' | '1', single: number): Place[] =>
  range(count).flatMap((berth) =>
    rows.map((Row, index) => ({
      Row,
      Column: berth * 2,
      ZIndex: deck,
      Length: 2,
      Width: 1,
      // One supplier writes a blank into some numbers.
      Seat_Number: `${deck === '0' ? 'L' : berth === 3 ? 'U ' : 'U'}${berth * rows.length + index + 1}`,
      extra: (Row === single ? 120 : 60) - (deck === '0' ? 0 : 40),
    })),
  )

/** Across the whole back of the bus. */
const lastRow = (Column: number, rows: number, first: number): Place[] =>
  range(rows).map((Row) => ({
    Row,
    Column,
    ZIndex: '0',
    Length: 1,
    Width: 1,
    Seat_Number: String(first + Row),
    extra: 0,
  }))

export const layouts = {
  /** Two and two, five at the back. */
  seater: [...seats([0, 1, 3, 4], 10), ...lastRow(10, 5, 41)],
  /** Two decks of berths, one on the left and two on the right. */
  sleeper: [...berths([0, 2, 3], 5, '0', 0), ...berths([0, 2, 3], 5, '1', 0)],
  /** The same the other way round, with a berth across the back of the lower deck. */
  sleeperLeft: [
    ...berths([0, 1, 3], 5, '0', 3),
    { Row: 0, Column: 10, ZIndex: '0', Length: 1, Width: 2, Seat_Number: 'LB', extra: 0 },
    ...berths([0, 1, 3], 6, '1', 3),
  ],
  /** Seats on the right and berths on the left below, berths above. */
  mixed: [...berths([0], 5, '0', 0), ...seats([2, 3], 10), ...berths([0, 2, 3], 5, '1', 0)],
} satisfies Record<string, Place[]>
export type LayoutName = keyof typeof layouts
