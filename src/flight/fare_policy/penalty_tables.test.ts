/*
 * Pins down the wording of the penalty tables: windows of time, amounts, the agency's fee, and
 * which directions a fare covers. Most cases start from one ordinary row and change only what they
 * are about. The texts are compared exactly, down to their spacing and capitals.
 */
import { describe, expect, test } from 'vitest'
import type { Penalty } from '../search/flight_records'
import { Duration_Type, penaltyTables, policyWays } from './penalty_tables'

/**
 * An amount of 3000 within 4 units before departure, with an online fee of 350 and an offline fee
 * of 300 that are not yet part of it.
 */
const row = (parts: Partial<Penalty> = {}): Penalty => ({
  Return_Flight: false,
  DurationFrom: 0,
  DurationTypeFrom: 0,
  DurationTo: 4,
  DurationTypeTo: 0,
  ValueType: 0,
  Value: '3000',
  AddToPenalty: false,
  OnlineServiceFee: 350,
  OfflineServiceFee: 300,
  ...parts,
})

/**
 * Both tables get the same list unless a second is given, so one row shows how cancelling and
 * rescheduling word the same penalty.
 */
const tablesOf = (CancellationCharges: Penalty[], RescheduleCharges = CancellationCharges, wayBack = false) =>
  penaltyTables({ CancellationCharges, RescheduleCharges }, wayBack, '₹')

// Unit 0 is hours and 1 is days. The end of the window reads "Days" only when both ends are in
// days; after a start in hours it is "DAYS".
test.each([
  [0, 0, '2 HOUR - 3 HOUR'],
  [1, 1, '2 DAYS - 3 Days'],
  [0, 1, '2 HOUR - 3 DAYS'],
  [1, 0, '2 DAYS - 3 HOUR'],
])('a window from unit %d to unit %d', (DurationTypeFrom, DurationTypeTo, text) =>
  expect(Duration_Type(row({ DurationFrom: 2, DurationTo: 3, DurationTypeFrom, DurationTypeTo }))).toBe(text),
)

// With AddToPenalty the higher fee goes into the amount: 3000 + 350 = 3350, or 3000 + 400 = 3400
// once the offline fee is 400. For ValueType 1 the value is matched as text: "100" means
// non-refundable, while "100.00" is told as a percentage. An unknown type gives an empty text, not
// an error.
test.each<[Partial<Penalty>, cancellation: string, reschedule: string]>([
  [{ Value: '3000' }, '₹ 3000', '₹ 3000+ Difference in Fare'],
  [{ Value: '1500.50' }, '₹ 1500.5', '₹ 1500.5+ Difference in Fare'],
  [{ Value: '0' }, '₹ 0', '₹ 0+ Difference in Fare'],
  [{ AddToPenalty: true }, '₹ 3350', '₹ 3350+ Difference in Fare'],
  [{ AddToPenalty: true, OfflineServiceFee: 400 }, '₹ 3400', '₹ 3400+ Difference in Fare'],
  [{ Value: 'N/A' }, 'As Per Airline Policy', 'As Per Airline Policy'],
  [{ Value: 'null' }, 'As Per Airline Policy', 'As Per Airline Policy'],
  [{ ValueType: 1, Value: '' }, 'As Per Airline Policy', 'As Per Airline Policy'],
  [{ ValueType: 1, Value: 'null' }, '₹ 0.00', '₹ 0.00 + Difference in Fare'],
  [{ ValueType: 1, Value: '100' }, 'Non Refundable', 'Non Changable'],
  [{ ValueType: 1, Value: '0' }, 'Please check with our team', 'Please check with our team'],
  [{ ValueType: 1, Value: '100.00' }, '100.00 %', '100.00 %'],
  [{ ValueType: 2 }, '', ''],
])('%o', (parts, ...penalties) =>
  expect(tablesOf([row(parts)]).map(({ rows }) => rows[0]!.penalty)).toEqual(penalties),
)

describe('the agency’s fee', () => {
  // The fee is told apart only while it isn't inside the amounts: 350 beside a plain 3000, but 0
  // once AddToPenalty has made that 3350. "N/A" is no number to add to, so there the fee is told
  // after all.
  test.each<[string, Penalty[], number]>([
    ['stands beside amounts without it', [row()], 350],
    ['is the higher of the two', [row({ OfflineServiceFee: 400 })], 400],
    ['is not told twice', [row({ AddToPenalty: true })], 0],
    ['is told where no amount could take it', [row({ AddToPenalty: true, Value: 'N/A' })], 350],
    ['is that of the first row, even of the other direction', [row({ Return_Flight: true }), row()], 350],
    ['is unknown without rows', [], 0],
  ])('%s', (_, list, fee) => expect(tablesOf(list)[0]!.fee).toBe(fee))
})

// An empty list still yields its table, without rows; a list that is absent altogether yields no
// tables at all.
test('each direction has its own rows, and an empty list takes nothing from the other', () => {
  const list = [row(), row({ Return_Flight: true, Value: '900' })]
  expect(tablesOf(list, [], true)).toMatchObject([{ rows: [{ penalty: '₹ 900' }] }, { rows: [] }])
  expect(penaltyTables({ CancellationCharges: list }, false, '₹')).toEqual([])
})

// In the result false stands for the way out and true for the way back. Both lists need a row for
// the way back before a special round trip gives two directions. Otherwise one is given, and the
// last argument picks the way back for "ROUNDTRIP" but not for "MULTICITY".
test('only a special round trip with rows for the way back has both directions in one fare', () => {
  const there = { CancellationCharges: [row()], RescheduleCharges: [row()] }
  const both = [row(), row({ Return_Flight: true })]
  const thereAndBack = { CancellationCharges: both, RescheduleCharges: both }
  expect(policyWays(thereAndBack, 'SPECIALROUNDTRIP', false)).toEqual([false, true])
  expect(policyWays({ ...thereAndBack, RescheduleCharges: [row()] }, 'SPECIALROUNDTRIP', false)).toEqual([
    false,
  ])
  expect(policyWays(there, 'SPECIALROUNDTRIP', false)).toEqual([false])
  expect(policyWays(thereAndBack, 'ROUNDTRIP', true)).toEqual([true])
  expect(policyWays(thereAndBack, 'MULTICITY', true)).toEqual([false])
})
