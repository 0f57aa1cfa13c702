/*
 * Checks how a room changes while people choose its guests, and how rooms are turned into the two
 * forms of the agency's requests and read back. The rooms are plain objects that the setters
 * change in place, so the order of the calls in a test matters.
 */
import { expect, test } from 'vitest'
import {
  guestsIn,
  mostChildren,
  newRoom,
  PushHotelRoomDetail,
  readRooms,
  RoomSplitArr,
  setAdults,
  setChildren,
} from './rooms'

test('the more adults, the fewer children fit, and a new number of adults leaves none', () => {
  const room = newRoom()
  const fitting = [1, 2, 3, 4].map((adults) => mostChildren({ ...room, adults }))
  expect(fitting).toEqual([2, 2, 1, 0])
  setChildren(room, 1)
  // The child that was just added goes, although two adults would leave space for it.
  setAdults(room, 2)
  expect(room).toEqual({ adults: 2, ages: [] })
})

test('children keep their ages while others come; the one who is left of two is asked again', () => {
  const room = newRoom()
  setChildren(room, 1)
  room.ages[0] = 5
  setChildren(room, 2)
  // The 2 is the age that a new child starts with, not a chosen one.
  expect(room.ages).toEqual([5, 2])
  setChildren(room, 1)
  expect(room.ages).toEqual([2])
})

test('the agency is told of each room by number, with 0 for children who are not there', () => {
  const rooms = [
    { adults: 1, ages: [5, 7] },
    { adults: 3, ages: [4] },
  ]
  expect(guestsIn(rooms)).toBe(7)
  expect(RoomSplitArr(rooms)).toEqual([
    { Rooms: 1, Adult_Count: 1, Child_Count: 2, Child1_Age: 5, Child2_Age: 7, ch1: true, ch2: true },
    { Rooms: 2, Adult_Count: 3, Child_Count: 1, Child1_Age: 4, Child2_Age: 0, ch1: true, ch2: false },
  ])
  // Only the room with exactly one child goes without a second age; a room without children sends
  // both as 0.
  const asked = PushHotelRoomDetail([...rooms, newRoom()])
  expect(asked).toEqual([
    { Adult_Count: 1, Child_Count: 2, Child1_Age: 5, Child2_Age: 7 },
    { Adult_Count: 3, Child_Count: 1, Child1_Age: 4 },
    { Adult_Count: 1, Child_Count: 0, Child1_Age: 0, Child2_Age: 0 },
  ])
  expect(readRooms(asked)).toEqual([...rooms, newRoom()])
  expect(readRooms(RoomSplitArr(rooms))).toEqual(rooms)
})
