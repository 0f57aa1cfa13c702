/*
 * Taps on plans one after another and compares the keys that are left, in the order of the taps.
 */
import { expect, test } from 'vitest'
import { afterTap, type InsurancePlan } from './insurance_plans'

test.each([
  ['1 3', '13'],
  ['1 3 6', '6'],
  ['1 3 6 2', '2'],
  ['3 1 3', '1'],
  ['6 6', ''],
])('taps on the plans %s leave "%s"', (taps, left) => {
  // A key and a category are all that afterTap reads, hence the cast.
  const plan = (number: string) =>
    ({ BookingPathPlan_key: number, CategoryCode: `PLAN${number}` }) as InsurancePlan
  const chosen = taps.split(' ').reduce<InsurancePlan[]>((before, tap) => afterTap(before, plan(tap)), [])
  expect(chosen.map(({ BookingPathPlan_key }) => BookingPathPlan_key).join('')).toBe(left)
})
