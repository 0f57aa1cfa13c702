/*
 * Pins the arithmetic done on the server's time texts: journey sums, waits, layover labels and
 * date counts. The moments sit at midnights, a year's end and exact limits, where an error of one
 * would show.
 */
import { expect, test } from 'vitest'
import type { Segment } from './flight_records'
import { ArrivalDifference, CalculateLayOver, Duration, layoverLabel } from './journey_time'

test('a journey counts its flights and the waiting between them', () => {
  // 90 minutes of flight, 50 of waiting over New Year and 165 of flight make 305, or 05h : 05m.
  const segments: Partial<Segment>[] = [
    { Duration: '01:30', Arrival_DateTime: '12/31/2026 23:40' },
    { Duration: '02:45', Departure_DateTime: '01/01/2027 00:30' },
  ]
  expect(Duration(segments as Segment[])).toBe('05h : 05m ')
  expect(Duration([])).toBe('00h : 00m ')
})

test('a wait is the same from either end', () => {
  expect(CalculateLayOver('03/01/2027 10:00', '03/01/2027 12:05')).toBe('02h : 05m ')
  expect(CalculateLayOver('03/01/2027 12:05', '03/01/2027 10:00')).toBe('02h : 05m ')
})

test.for([
  ['59 minutes', '01/01/2027 10:59', 'Short Layover'],
  ['an hour', '01/01/2027 11:00', ''],
  ['three hours', '01/01/2027 13:00', 'Long Layover'],
])('a change of %s', ([, end, label]) => {
  // Limits are hours as texts: exactly one hour is no longer short, exactly three are already
  // long.
  const limits = { RedEyeStarts: '21', RedEyeEnds: '04', ShortLayOver: '1', LongLayOver: '3' }
  expect(layoverLabel('01/01/2027 10:00', end!, limits)).toBe(label)
})

test('an arrival counts the dates after the departure, whatever the hours', () => {
  expect(ArrivalDifference('12/31/2026 23:50', '01/01/2027 00:10')).toBe(1)
  expect(ArrivalDifference('03/01/2027 00:10', '03/01/2027 23:50')).toBe(0)
  // Over the date line.
  expect(ArrivalDifference('03/02/2027 01:00', '03/01/2027 18:00')).toBe(0)
})
