import type { Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'

const dataOf = <T>(outcome: Outcome) => ('data' in outcome ? outcome.data : null) as T | null

/** Answers about codes and passwords carry their text in their data. */
export const answerText = (outcome: Outcome): string =>
  dataOf<{ ErrorMessage?: string }>(outcome)?.ErrorMessage || outcome.text

/** The data of a sign-up's answer is its text; that of a new corporate account has it in a row. */
export function signupText(outcome: Outcome): string {
  const data = dataOf<string | { Table1?: { Column1?: string }[] }>(outcome)
  return (typeof data === 'string' ? data : data?.Table1?.[0]?.Column1) || outcome.text
}

/** Ends a call that the user waited for with the server's words, or with the word that there were none. */
export async function tellAnswer({ dialogs }: Shell, outcome: Outcome, text = outcome.text) {
  // These two concern the whole client, which has told them already.
  if (outcome.kind === 'signedInElsewhere' || outcome.kind === 'invalidSession') return
  await dialogs.tell(text || 'Please Try Again')
}
