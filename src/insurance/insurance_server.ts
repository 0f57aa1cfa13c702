import type { ErrorHeader } from '@/shell/dialogs'
import { toNumber } from '@/shell/outside_values'
import type { Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { processOf, type InsuranceCoverage, type Premium } from './insurance_record'

/** Asks the insurer for something that the user waits for. Nothing, after saying why, when it can't be had. */
export async function askInsurer<T extends object>(
  shell: Shell,
  action: string,
  question: object,
  processId: string,
): Promise<T | undefined> {
  const answer = await shell.server.post<T | null>(action, question, { processId, blocking: true })
  if (answer.kind === 'success' && answer.data) return answer.data
  tellInsurer(shell, answer)
  return undefined
}

/** The price of a plan, as of now. Nothing, after saying why, when it has none. */
export async function askPremium(shell: Shell, purchase: InsuranceCoverage, PlanName: string) {
  const { CoverageDetailsReq_Key } = purchase.CoverageDetailsList
  const PremiumDetails = { CoverageDetailsReq_Key, PlanName }
  const premium = await askInsurer<Partial<Premium>>(
    shell,
    'InsurancePremium/PremiumDetails',
    { PremiumDetails },
    processOf(purchase),
  )
  if (toNumber(premium?.PremiumDetail?.Gross_PremiumValue) > 0) return premium as Premium
  if (premium) void shell.dialogs.tell('Please Try Again')
  return undefined
}

/** Insurers give their reason as a code with a text, and the rest as a detail. */
export function tellInsurer(shell: Shell, answer: Outcome) {
  const { Error_Code, Error_Desc, Error_InnerException } = (answer.data as ErrorHeader | null) ?? {}
  if (!Error_Desc) shell.tellAnswer(answer)
  else void shell.dialogs.tell([Error_Code, Error_Desc].filter(Boolean).join('.'), Error_InnerException)
}
