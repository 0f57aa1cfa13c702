import { serverText, type Outcome } from '@/shell/server_client'

/** Answers about codes and passwords carry their text in their data. */
export const answerText = (outcome: Outcome): string =>
  (outcome.data as { ErrorMessage?: string } | null)?.ErrorMessage || serverText(outcome)

/** The data of a sign-up's answer is its text; that of a new corporate account has it in a row. */
export function signupText(outcome: Outcome): string {
  const answer = outcome.data as string | { Table1?: { Column1?: string }[] } | null
  return (typeof answer === 'string' ? answer : answer?.Table1?.[0]?.Column1) || serverText(outcome)
}
