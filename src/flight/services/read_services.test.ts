/*
 * Feeds incomplete supplier answers to both readers and checks the positions and numbers that come
 * out.
 */
import { expect, test } from 'vitest'
import { ProcessSSRDetails } from './read_services'
import { readCabins } from './seat_map'

test('what a supplier leaves out moves nothing else, and amounts may come as text', () => {
  const row = { SSR_Type: '1', Total_Amount: '250.50', ApplicablePaxTypes: ['0'] } as object
  expect(ProcessSSRDetails([null, { SSRDetails: [null, row] }])).toMatchObject([
    { Flight_Index: 1, SSR_Type: 1, Total_Amount: 250.5, ApplicablePaxTypes: [0], SSR_TypeDesc: '' },
  ])
  // The null seat before 7C stays as a gap with status 0, since dropping it would shift the row; a
  // null service row is simply left out.
  const seat = { SSR_Status: '1', SSR_TypeName: '7C', Total_Amount: '99.00' } as object
  const cabins = readCabins([null, { Seat_Segments: [null, { Seat_Row: [{ Seat_Details: [null, seat] }] }] }])
  expect(cabins).toMatchObject([
    { FlightId: 1, SegmentId: 1, Seat_Row: [[{ SSR_Status: 0 }, { SSR_Status: 1, Total_Amount: 99 }]] },
  ])
})
