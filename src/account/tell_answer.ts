import type { Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'

/** The account actions put their text for the user into their data, in one of two forms. */
export function answerText(outcome: Outcome): string {
  const data = 'data' in outcome ? outcome.data : null
  const text = typeof data === 'string' ? data : (data as { ErrorMessage?: string } | null)?.ErrorMessage
  return text || outcome.text
}

/** Ends a call that the user waited for with the server's words, or with the word that there were none. */
export async function tellAnswer({ dialogs }: Shell, outcome: Outcome, text = answerText(outcome)) {
  // These two concern the whole client, which has told them already.
  if (outcome.kind === 'signedInElsewhere' || outcome.kind === 'invalidSession') return
  await dialogs.tell(text || 'Please Try Again')
}
