/*
 * Checks GetDistance with one place and one hotel: a degree along the equator gives 111.19, and
 * identical points give exactly 0, not NaN.
 */
import { expect, test } from 'vitest'
import type { Hotel } from '../hotel_records'
import { GetDistance } from './places'

test.each([
  [13, 80, 13.1, 80.1, 15.52],
  [0, 0, 0, 1, 111.19],
  [13.06, 80.24, 13.06, 80.24, 0],
])('from %s, %s to %s, %s', (Latitude, Longitude, toLatitude, toLongitude, Kilometers) => {
  const hotel = { Latitude: toLatitude, Longitude: toLongitude } as Hotel
  expect(GetDistance(hotel, [{ Latitude, Longitude, Location: 'here' }])).toEqual([
    { Kilometers, Location: 'here' },
  ])
})
