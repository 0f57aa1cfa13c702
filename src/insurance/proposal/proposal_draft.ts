import { Drafts, type Draft } from '@/checkout/drafts'
import { giveUp, idOf, isBegun, readOpenOrder } from '@/payment/orders'
import { toText } from '@/shell/outside_values'
import type { Shell } from '@/shell/shell'
import { privateKeys } from '@/shell/user_record'
import { writePurchase, type InsuranceCoverage } from '../insurance_record'
import type { Entries } from './entries'

/** A proposal on its way; its id is that of the purchase. */
export interface ProposalDraft extends Draft {
  /** The plan that it is for, as it was quoted. */
  purchase: InsuranceCoverage
  entries: Entries
  /** The open page, and the last one that may be opened. */
  page: number
  reached: number
}

export const proposalDrafts = new Drafts<ProposalDraft>(
  privateKeys.insuranceProposals,
  ({ purchase, entries }) => purchase?.PremiumDetailsList && entries?.CustomerCreation,
)

/** What was ordered for a proposal before is not to be paid any more, unless the money is on its way. */
export function giveUpOrder({ platform }: Shell, { PaymentDetails }: InsuranceCoverage) {
  const { local, now } = platform
  const time = now().getTime()
  const order = readOpenOrder(local, toText(PaymentDetails?.ProcessID), time)
  if (order && !isBegun(order)) giveUp(local, idOf(order), time)
}

/** Goes on with a proposal, whatever was quoted since. */
export function openProposal(shell: Shell, id: string | undefined) {
  const draft = proposalDrafts.read(shell).find((one) => one.id === id)
  if (draft) writePurchase(shell, draft.purchase)
  shell.LoadPage('InsuranceBooking')
}
