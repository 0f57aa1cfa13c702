/*
 * Holds the plans on sale and works out what one costs. The list of plans serves twice: it becomes
 * the answer to a quote, and a plan's place in it sets its price level. The premium multiplies a
 * daily base by factors for plan, family, traveller, trip and risks, then adds taxes.
 */
import dayjs from 'dayjs'
import type { InsurancePlan, PremiumTax } from '@/insurance/insurance_lists'
import { SERVER_DATE } from '@/shell/dates'

/** What the stand-in reads of a coverage request; the first screen names the two types only. */
export interface Coverage {
  /** As text or as number. */
  Trip_Type: string | number
  Traveller_Type: string | number
  Travel_Start_Date?: string
  Travel_End_Date?: string
  Family_CoverageType?: string
  SportsActivities?: string[]
  PreExistingMedicalConditions?: string[]
}

/** What the agency notes of a policy. */
export interface Policy {
  plan: string
  holder: string
  premium: number
  number: string
  invoice: string
}

export const GONE_PLAN = 'Explorer Max'
const plans: [name: string, SumInsured: number, baggage: string, delay: string, adventure: string][] = [
  ['Explorer Basic', 50_000, '$500', 'after 12 hours', 'No'],
  ['Explorer Plus', 100_000, '$1,000', 'after 6 hours', 'No'],
  ['Explorer Gold', 250_000, '$1,500', 'after 6 hours', 'Yes'],
  [GONE_PLAN, 500_000, '$2,500', 'after 4 hours', 'Yes'],
]

export const planDetails: InsurancePlan[] = plans.map(
  ([PlanName, SumInsured, baggage, delay, adventure]) => ({
    PlanName,
    SumInsured,
    Benefits: [
      { BenefitName: 'Lost baggage', BenefitValue: baggage },
      { BenefitName: 'Delayed flight', BenefitValue: delay },
      { BenefitName: 'Adventure sports', BenefitValue: adventure },
    ],
  }),
)

/**
 * Both tables are looked up by the type as sent; text and number find the same entry. A type that
 * is not listed makes the premium NaN.
 */
const factors: Record<string, number> = {
  2817: 1,
  2819: 2.4,
  2816: 4.2,
  2818: 1.9,
  2821: 1.3,
  2837: 3.5,
}
const dear: Record<string, number> = { 2820: 0.7, 2833: 0.9, 1: 1, 2: 1.45 }

/** The premium of a plan, with the taxes in it: one for journeys within the country's own state, three for others. */
export function premiumOf(coverage: Coverage, plan: string) {
  const { Trip_Type, Traveller_Type, Travel_Start_Date, Travel_End_Date, Family_CoverageType = '' } = coverage
  // Both end days count, so 1 to 14 February is 14 days. The minimum is one day, and without a
  // start 30 are assumed.
  const days = Travel_Start_Date
    ? Math.max(1, dayjs(Travel_End_Date, SERVER_DATE).diff(dayjs(Travel_Start_Date, SERVER_DATE), 'day') + 1)
    : 30
  const risks =
    (coverage.SportsActivities?.length ?? 0) + (coverage.PreExistingMedicalConditions?.length ?? 0)
  // The levels rise with the list: 1, 1.45, 1.9 and 2.35. Moving a plan changes its price.
  const level = 1 + plans.findIndex(([name]) => name === plan) * 0.45
  // Splitting an empty text still gives one part, so the lowest factor is 1.1.
  const family = 1 + Family_CoverageType.split('_').length * 0.1
  // Fourteen days of Explorer Plus, type 2817, trip 2, no risks: 616 × 1.45 × 1.1 × 1 × 1.45 is
  // 1424.65, so 1425.
  const net = Math.round(
    (280 + days * 24) * level * family * factors[Traveller_Type]! * dear[Trip_Type]! * (1 + risks * 0.12),
  )
  // The rate is in percent, so dividing by 100 after rounding leaves two decimals: 9% of 1425 is
  // 128.25.
  const tax = (TaxName: string, rate: number): PremiumTax => ({
    TaxName,
    TaxAmount: Math.round(net * rate) / 100,
  })
  const PremiumTaxDetails =
    String(Trip_Type) === '2820'
      ? [tax('IGST 18%', 18)]
      : [tax('CGST 9%', 9), tax('SGST 9%', 9), tax('Stamp duty', 0.5)]
  const taxes = PremiumTaxDetails.reduce((sum, { TaxAmount }) => sum + TaxAmount, 0)
  // Rounded again, as sums of decimals may be slightly off; the example above comes to 1688.63.
  return { PlanName: plan, Gross_PremiumValue: Math.round((net + taxes) * 100) / 100, PremiumTaxDetails }
}
