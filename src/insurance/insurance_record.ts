import { readRecord, writeRecord } from '@/platform/storage'
import { readTexts, toText, type Given } from '@/shell/outside_values'
import type { RequestHeader } from '@/shell/request_header'
import type { Outcome } from '@/shell/server_client'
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
  BlockingResponse?: { Booking_RefNo: string }
  Payment_Mode?: 'PrePaid_Money' | 'Payment_Gateway'
  PaymentDetails?: { ProcessID: string } & Record<string, unknown>
  /** The paid proposal has been answered: nothing is under way any more. */
  Booking_Done?: boolean
  /** Mobile number of who was signed in: nobody else sees it. */
  owner?: string
}

export interface CoverageRequest {
  /** Its process id is that of the purchase. */
  Header: RequestHeader
  CoverageDetails: {
    Traveller_Type: Given
    Trip_Type: Given
    Travel_Start_Date?: unknown
    Travel_End_Date?: unknown
  } & Record<string, unknown>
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

/** The chosen plan, in names, with its first and last day as "MM/DD/YYYY". */
export interface InsuredPlan {
  TripName: string
  TravellerName: string
  PlanName: string
  Travel_Start_Date: string
  Travel_End_Date: string
}

export function planOf(purchase: InsuranceCoverage): InsuredPlan {
  const { TripName = '', TravellerName = '', PremiumDetailsList, CoverageDetailsRequest } = purchase
  return {
    TripName,
    TravellerName,
    PlanName: toText(PremiumDetailsList?.PremiumDetail.PlanName),
    ...readTexts(CoverageDetailsRequest.CoverageDetails, ['Travel_Start_Date', 'Travel_End_Date']),
  }
}

/** What an order keeps for its result. */
export interface PolicyDetails {
  plan: InsuredPlan
  /** Of its proposal. */
  draft: string
}

const KEY = privateKeys.insurance

/** Each tab has its own purchase; one that has just been opened takes the last one up. */
const readKept = ({ platform: { run, local } }: Shell) =>
  readRecord<InsuranceCoverage>(run, KEY) ?? readRecord<InsuranceCoverage>(local, KEY)

/** The purchase under way, unless it is somebody else's. */
export function readPurchase(shell: Shell): InsuranceCoverage | null {
  const purchase = readKept(shell)
  return purchase?.Booking_Done || isOthers(shell, purchase) ? null : purchase
}

const isOthers = ({ root }: Shell, purchase: InsuranceCoverage | null) =>
  Boolean(purchase?.owner) && purchase!.owner !== root.UserInfo?.CustomerMobile

/** It stays its owner's when the session ends, whoever signs in then. */
export const writePurchase = (shell: Shell, purchase: InsuranceCoverage) =>
  writeTo(shell, { ...purchase, owner: purchase.owner ?? shell.root.UserInfo?.CustomerMobile })

function writeTo({ platform }: Shell, record: object): boolean {
  writeRecord(platform.run, KEY, record)
  return writeRecord(platform.local, KEY, record)
}

/** Keeps what became of a paid proposal. The illnesses declared for it are nobody's business any more. */
export function endPurchase(shell: Shell, Booking_RefNo: string, answer: Outcome) {
  const purchase = readKept(shell)
  if (purchase?.BlockingResponse?.Booking_RefNo !== Booking_RefNo) return
  const { TripName, TravellerName, BlockingResponse, Payment_Mode, PaymentDetails } = purchase
  writeTo(shell, {
    TripName,
    TravellerName,
    BlockingResponse,
    Payment_Mode,
    PaymentDetails,
    BookingSuccess: answer.kind === 'success' ? '1' : answer.kind === 'refused' ? answer.status : '2',
    BookingResponse: answer.data,
    Booking_Done: true,
  })
}

/** No purchase is under way. One that somebody else has left waits for them until another begins. */
export function emptyPurchase(shell: Shell) {
  const { run, local } = shell.platform
  if (!isOthers(shell, readKept(shell))) for (const store of [run, local]) store.write(KEY, '')
}

export const processOf = ({ CoverageDetailsRequest }: InsuranceCoverage) =>
  CoverageDetailsRequest.Header.ProcessId
