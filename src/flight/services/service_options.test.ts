/*
 * Checks where a journey starts and which services a passenger may pick on a segment, using plain
 * objects and no server. Both tests draw on one round trip in flying order; the second passes only
 * its outward half.
 */
import { expect, test } from 'vitest'
import { CheckStartingSegment, SSROptionFilter, type ServiceSegment } from './service_options'

const segment = (Segment_Id: number, Leg_Index = 0): ServiceSegment => ({
  Segment_Id,
  Leg_Index,
  Flight_Index: 0,
  Return_Flight: Leg_Index === 1,
})
const option = (name: string, at: ServiceSegment, ApplicablePaxTypes: number[], Segment_Wise: boolean) => ({
  ...at,
  name,
  ApplicablePaxTypes,
  SSR_Type: 1,
  Segment_Wise,
})

/**
 * Segment numbers begin again at 0 on the way back, so only the leg tells the directions apart.
 */
const roundTrip = [segment(0), segment(1), segment(0, 1), segment(1, 1)]

test('a special round trip sets out twice', () => {
  expect(roundTrip.map((one) => CheckStartingSegment(one, roundTrip))).toEqual([true, false, true, false])
})

test('services of the whole journey are offered where it starts, others on their own segment', () => {
  const options = [0, 1].flatMap((id) => [
    option(`journey ${id}`, segment(id), [0, 1], false),
    option(`segment ${id}`, segment(id), [0, 1], true),
    option(`adults ${id}`, segment(id), [0], true),
    option(`return ${id}`, segment(id, 1), [0, 1], true),
  ])
  const offered = (id: number, anyLeg = false) =>
    SSROptionFilter(options, {
      passengerType: 1,
      serviceType: 1,
      tripType: 'ONE_WAY',
      segment: segment(id),
      segments: roundTrip.slice(0, 2),
      anyLeg,
    }).map(({ name }) => name)
  expect(offered(0)).toEqual(['journey 0', 'segment 0'])
  expect(offered(1)).toEqual(['segment 1'])
  // `anyLeg` drops the comparison of legs alone: 'journey 1' still stays out, as segment 1 is no
  // start.
  expect(offered(1, true)).toEqual(['segment 1', 'return 1'])
})
