/*
 * Reads insurance plans out of a server answer and applies the rules for choosing among them. Rows
 * become flat plans of texts and numbers, and afterTap returns a new list without changing the one
 * it is given.
 */
import { toList, toNumber, toText } from '@/shell/outside_values'

/** `Data` of "FlightBooking/FetchInsurancePlan". */
export interface InsuranceResponse {
  InsuranceBookingPathPlanRequest_Key?: string
  BookingPathPlans?: (PlanRow | null)[]
}

interface PlanRow {
  BookingPathPlan_key?: string
  BookingPathPlanDetail?: Record<string, unknown>
  BookingPathPremiumDetail?: Record<string, unknown>
}

export interface InsurancePlan {
  BookingPathPlan_key: string
  /** "PLAN1" to "PLAN6" */
  CategoryCode: string
  PlanCode: string
  PlanName: string
  PlanDescription: string
  /** For each traveller. */
  PremiumValue: number
  SumInsured: number
}

/** Covers what all the others cover. */
const COMBINED = 'PLAN6'

/**
 * Selecting goes by the key and the price by the premium, so a row without a key or without a
 * premium above 0 is dropped.
 */
export const readInsurancePlans = (rows: InsuranceResponse['BookingPathPlans']): InsurancePlan[] =>
  toList(rows)
    .map(({ BookingPathPlan_key, BookingPathPlanDetail: plan, BookingPathPremiumDetail: price }) => ({
      BookingPathPlan_key: toText(BookingPathPlan_key),
      CategoryCode: toText(plan?.CategoryCode),
      PlanCode: toText(plan?.PlanCode),
      PlanName: toText(plan?.PlanName),
      PlanDescription: toText(plan?.PlanDescription),
      PremiumValue: toNumber(price?.PremiumValue),
      SumInsured: toNumber(price?.SumInsured),
    }))
    .filter(({ BookingPathPlan_key, PremiumValue }) => BookingPathPlan_key && PremiumValue > 0)

/** The chosen plans after a tap on one of them. The combined plan excludes the others. */
export function afterTap(chosen: readonly InsurancePlan[], plan: InsurancePlan): InsurancePlan[] {
  const { BookingPathPlan_key, CategoryCode } = plan
  // The key tells whether the plan is already chosen; a second tap then takes it out by its
  // category.
  if (chosen.some((one) => one.BookingPathPlan_key === BookingPathPlan_key))
    return chosen.filter((one) => one.CategoryCode !== CategoryCode)
  // With 1 and 3 chosen, a tap on 6 leaves 6 alone, and a tap on 2 after that leaves only 2.
  return CategoryCode === COMBINED ? [plan] : [...chosen.filter((one) => one.CategoryCode !== COMBINED), plan]
}
