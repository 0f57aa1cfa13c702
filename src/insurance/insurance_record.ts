import { readRecord, writeRecord } from '@/platform/storage'
import type { Given } from '@/shell/outside_values'
import type { RequestHeader } from '@/shell/request_header'
import type { Shell } from '@/shell/shell'
import { privateKeys } from '@/shell/user_record'
import type { InsurancePlan, PremiumTax } from './insurance_lists'
import type { Quote } from './quote/quote'

/** One purchase on its way through the four screens. */
export interface InsuranceCoverage {
  /** The last request for plans, and what it brought. */
  CoverageDetailsRequest: CoverageRequest
  CoverageDetailsList: CoverageAnswer
  /** What the quote's form holds. */
  Quote?: Quote
  TripName?: string
  TravellerName?: string
  Email?: string
  PremiumDetailsList?: Premium
}

export interface CoverageRequest {
  /** Its process id is that of the purchase. */
  Header: RequestHeader
  CoverageDetails: { Traveller_Type: Given; Trip_Type: Given } & Record<string, unknown>
}

export interface CoverageAnswer {
  CoverageDetailsReq_Key: Given
  PlanDetails?: (Partial<InsurancePlan> | null)[] | null
}

/** The price of the chosen plan. */
export interface Premium {
  Premium_Key: Given
  PremiumDetail: {
    PlanName: string
    Gross_PremiumValue: Given
    PremiumTaxDetails?: (Partial<PremiumTax> | null)[] | null
  }
}

const KEY = privateKeys.insurance

/** Each tab has its own purchase; one that has just been opened takes the last one up. */
export const readPurchase = ({ platform }: Shell) =>
  readRecord<InsuranceCoverage>(platform.run, KEY) ?? readRecord<InsuranceCoverage>(platform.local, KEY)

export function writePurchase({ platform }: Shell, purchase: InsuranceCoverage): boolean {
  writeRecord(platform.run, KEY, purchase)
  return writeRecord(platform.local, KEY, purchase)
}

/** No purchase is under way. */
export function emptyPurchase({ platform }: Shell) {
  for (const store of [platform.run, platform.local]) store.write(KEY, '')
}

export const processOf = ({ CoverageDetailsRequest }: InsuranceCoverage) =>
  CoverageDetailsRequest.Header.ProcessId
