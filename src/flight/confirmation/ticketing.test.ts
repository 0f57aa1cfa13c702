/*
 * Checks how ProcessBooking sorts an agency's answer into full, manual, partial or open. Each row
 * of the table builds an answer from parts and names just the result fields it cares about,
 * because toMatchObject passes over the others.
 */
import { expect, test } from 'vitest'
import { ProcessBooking, type TicketData } from './ticketing'

const part = (...pnrs: (string | null)[]) => ({
  Status_Id: '4',
  AirlinePNRs: pnrs.map((Airline_PNR) => ({ Airline_PNR })),
})
/**
 * An empty Error_Desc counts as success, just as a trimmed "SUCCESS" does, so a manual or partial
 * row has to bring a description; the code "0040" alone would still give "full".
 */
const answer = (parts: TicketData['AirlinePNRDetails'], Error_Desc = '', Error_Code = '') => ({
  Booking_RefNo: 'BV1',
  Response_Header: { Error_Code, Error_Desc },
  AirlinePNRDetails: parts,
})

test.each<[string, TicketData, object]>([
  ['both ways under two PNRs', answer([part('AB1'), part('AB2')]), { kind: 'full', PNR: 'AB1,AB2' }],
  ['both ways under one PNR', answer([part('AB1'), part('AB1')], ' SUCCESS '), { kind: 'full', PNR: 'AB1' }],
  ['held', answer([part('AB1'), { ...part('AB2'), Status_Id: '33' }]), { kind: 'full', held: true }],
  ['by hand', answer([part('AB1')], ' Soon ', '0040'), { kind: 'manual', reason: 'Soon' }],
  [
    'in part',
    answer([part('AB1'), {}], 'No way back'),
    { kind: 'partial', PNR: 'AB1', reason: 'No way back', missing: [1] },
  ],
  ['without a PNR', answer([{ Failure_Remark: 'Busy' }, part(null)]), { kind: 'open', reason: 'Busy' }],
  ['without a reference', { ...answer([part('AB1')]), Booking_RefNo: null }, { kind: 'open', PNR: '' }],
  ['without anything', {}, { kind: 'open', reason: '' }],
])('a booking %s', (_, data, result) => {
  expect(ProcessBooking(data)).toMatchObject(result)
})
