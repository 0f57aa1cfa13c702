import { toList, toNumber, toText } from '@/shell/outside_values'

/** A place in a cabin: a seat, or a gap such as the aisle. */
export interface Seat {
  /** 0 no seat, 1 vacant, 2 blocked, 3 taken */
  SSR_Status: number
  /** "12A" */
  SSR_TypeName: string
  Total_Amount: number
  /** Books it. */
  SSR_Key: string
}

export const VACANT = 1

/** The cabin of one segment: rows from the front, each from left to right, as wide as they come. */
export interface Cabin {
  /** Place of its trip. */
  FlightId: number
  /** Place within the trip. */
  SegmentId: number
  Seat_Row: readonly Seat[][]
}

/** `AirSeatMaps` of an answer: one for each trip. */
export type AirSeatMaps =
  ({ Seat_Segments?: ({ Seat_Row?: (SeatRow | null)[] | null } | null)[] | null } | null)[] | null
interface SeatRow {
  Seat_Details?: (Partial<Seat> | null)[] | null
}

/** The cabins that have a seat at all. */
export const readCabins = (maps: AirSeatMaps | undefined): Cabin[] =>
  Array.from(maps ?? []).flatMap((map, FlightId) =>
    Array.from(map?.Seat_Segments ?? []).flatMap((segment, SegmentId) => {
      const Seat_Row = toList(segment?.Seat_Row).map((row) => Array.from(row.Seat_Details ?? [], readSeat))
      return Seat_Row.flat().some(({ SSR_Status }) => SSR_Status) ? { FlightId, SegmentId, Seat_Row } : []
    }),
  )

const readSeat = (seat: Partial<Seat> | null): Seat => ({
  SSR_Status: toNumber(seat?.SSR_Status),
  SSR_TypeName: toText(seat?.SSR_TypeName),
  Total_Amount: toNumber(seat?.Total_Amount),
  SSR_Key: toText(seat?.SSR_Key),
})
