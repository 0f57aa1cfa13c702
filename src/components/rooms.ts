import { CL } from '@/localisation/localisation'
import { toList, toNumber } from '@/shell/outside_values'

/** One hotel room and who stays in it. */
export interface Room {
  adults: number
  /** One entry for each child. */
  ages: number[]
}

export const MOST_ROOMS = 4
export const MOST_ADULTS = 4
/** Years that the first and the second child may count. */
export const childAges = [
  { least: 2, most: 11 },
  { least: 2, most: 12 },
] as const

export const newRoom = (): Room => ({ adults: 1, ages: [] })

/** Four people fit into a room, two children among them at most. */
export const mostChildren = ({ adults }: Room) => Math.min(2, 4 - adults)

/** Another number of adults: how many children fit is then chosen anew. */
export const setAdults = (room: Room, count: number) => void Object.assign(room, { adults: count, ages: [] })

/** A new child counts two years until its age is chosen, and so does the one who is left of two. */
export function setChildren(room: Room, count: number) {
  room.ages = count > room.ages.length ? [...room.ages, 2] : room.ages.slice(0, count).fill(2)
}

export const adultsIn = (rooms: readonly Room[]) => rooms.reduce((sum, { adults }) => sum + adults, 0)
export const guestsIn = (rooms: readonly Room[]) =>
  rooms.reduce((sum, { ages }) => sum + ages.length, adultsIn(rooms))

/** "2 Rooms, 5 Guests" */
export function roomsText(rooms: readonly Room[]): string {
  const guests = guestsIn(rooms)
  return `${rooms.length} ${CL(rooms.length === 1 ? 'Room' : 'Rooms')}, ${guests} ${CL(guests === 1 ? 'Guest' : 'Guests')}`
}

/** A room as the agency's hotel requests have it. */
export interface RoomObj {
  /** Its number, from 1. */
  Rooms: number
  Adult_Count: number
  Child_Count: number
  /** 0 for a child who isn't there. */
  Child1_Age: number
  Child2_Age: number
  ch1: boolean
  ch2: boolean
}

export const RoomSplitArr = (rooms: readonly Room[]): RoomObj[] =>
  rooms.map(({ adults, ages }, index) => ({
    Rooms: index + 1,
    Adult_Count: adults,
    Child_Count: ages.length,
    Child1_Age: ages[0] ?? 0,
    Child2_Age: ages[1] ?? 0,
    ch1: ages.length > 0,
    ch2: ages.length > 1,
  }))

/** A room as a hotel search asks for it: one child has no second age. */
export type HotelRoomDetail = Pick<RoomObj, 'Adult_Count' | 'Child_Count' | 'Child1_Age'> &
  Partial<Pick<RoomObj, 'Child2_Age'>>

export const PushHotelRoomDetail = (rooms: readonly Room[]): HotelRoomDetail[] =>
  rooms.map(({ adults, ages }) => ({
    Adult_Count: adults,
    Child_Count: ages.length,
    Child1_Age: ages[0] ?? 0,
    ...(ages.length !== 1 && { Child2_Age: ages[1] ?? 0 }),
  }))

/** The rooms that either form of them means. */
export const readRooms = (sent: readonly HotelRoomDetail[] | null | undefined): Room[] =>
  toList(sent).map((room) => ({
    adults: toNumber(room.Adult_Count) || 1,
    ages: [room.Child1_Age, room.Child2_Age].slice(0, toNumber(room.Child_Count)).map(toNumber),
  }))

export interface RoomTotals {
  TotalRoom: number
  TotalAdult: number
  TotalChild: number
}

export const roomTotals = (rooms: readonly Room[]): RoomTotals => ({
  TotalRoom: rooms.length,
  TotalAdult: adultsIn(rooms),
  TotalChild: guestsIn(rooms) - adultsIn(rooms),
})
