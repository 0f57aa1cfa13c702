import type { ErrorHeader } from '@/shell/dialogs'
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

/** The price of a plan, as of now. */
export function askPremium(shell: Shell, purchase: InsuranceCoverage, PlanName: string) {
  const { CoverageDetailsReq_Key } = purchase.CoverageDetailsList
  const PremiumDetails = { CoverageDetailsReq_Key, PlanName }
  return askInsurer<Premium>(
    shell,
    'InsurancePremium/PremiumDetails',
    { PremiumDetails },
    processOf(purchase),
  )
}

/** Insurers give their reason as a code with a text, and the rest as a detail. */
export function tellInsurer(shell: Shell, answer: Outcome) {
  const { Error_Code, Error_Desc, Error_InnerException } = (answer.data as ErrorHeader | null) ?? {}
  if (!Error_Desc) shell.tellAnswer(answer)
  else void shell.dialogs.tell([Error_Code, Error_Desc].filter(Boolean).join('.'), Error_InnerException)
}
