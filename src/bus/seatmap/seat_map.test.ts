/*
 * Checks the seat map by drawing it: a short sketch of cells goes through readSeatMap, and the
 * seats that come back are painted as letters on a grid for each deck. The grid is compared with
 * the expected lines, so a wrong place, size or aisle shows as a misplaced letter. The empty
 * answer, the seat number and the sale state are checked without a drawing.
 */
import { expect, test } from 'vitest'
import { readSeatMap, type SeatRow } from './seat_map'

/**
 * Row runs across the bus and column along it: ['c', 2, 1, 1, 2] is one long and two wide, on the
 * lower deck.
 */
type Sketch = [label: string, row: number, column: number, length?: number, width?: number, deck?: number]

const mapOf = (cells: Sketch[]) =>
  readSeatMap({
    busSeatMapResponse: {
      SeatMap_Key: 'SM1',
      SeatMap: cells.map(([Seat_Number, Row, Column, Length = 1, Width = 1, ZIndex = 0]): SeatRow => ({
        Seat_Number,
        Row,
        Column,
        Length,
        Width,
        ZIndex: String(ZIndex),
        Bookable: true,
        Ladies_Seat: false,
      })),
    },
  })!

/** Each deck as lines from the driver on: "." is where nobody sits. */
function drawing(cells: Sketch[]) {
  const map = mapOf(cells)
  return map.decks.map(({ seats }) => {
    // Both decks share these measures, so the lone berth of the last case is still drawn four
    // places wide.
    const lines = Array.from({ length: map.places.along }, () => Array(map.places.across).fill('.'))
    for (const { SeatNo, across, along, width, length } of seats)
      for (let line = along; line < along + length; line++)
        for (let place = across; place < across + width; place++) {
          // Without this, a seat laid over another would silently replace its letter.
          expect(lines[line - 1]![place - 1]).toBe('.')
          lines[line - 1]![place - 1] = SeatNo
        }
    return lines.map((line) => line.join(''))
  })
}

test.each<[string, Sketch[], string[][]]>([
  [
    'one aisle for a gap of any size',
    [
      ['a', 0, 0],
      ['b', 1, 0],
      ['c', 5, 0],
    ],
    [['ab.c']],
  ],
  [
    'a berth beside two seats',
    [
      ['a', 0, 0, 2],
      ['b', 2, 0],
      ['c', 2, 1],
    ],
    [['a.b', 'a.c']],
  ],
  [
    'berths that are numbered one by one',
    [
      ['a', 0, 0, 2],
      ['b', 0, 1, 2],
      ['c', 1, 0],
      ['d', 1, 1],
    ],
    [['ac', 'ad', 'b.', 'b.']],
  ],
  [
    'a berth across the back, and the same aisle on both decks',
    [
      ['a', 0, 0],
      ['b', 2, 0],
      ['c', 2, 1, 1, 2],
      ['d', 0, 0, 2, 1, 1],
    ],
    [
      ['a.b.', '..cc'],
      ['d...', 'd...'],
    ],
  ],
])('the map has %s', (_, cells, expected) => {
  expect(drawing(cells)).toEqual(expected)
})

// The sketched seat is bookable and one by one, so its missing fare alone keeps it from being
// free.
test('an empty answer has no map, a blank in a seat number does not count, and no seat is sold for nothing', () => {
  expect(readSeatMap({ busSeatMapResponse: { SeatMap: [] } })).toBeNull()
  expect(mapOf([['U 12', 0, 0]]).decks[0]!.seats[0]).toMatchObject({ SeatNo: 'U12', free: false })
})
