import type { ErrorHeader } from '@/shell/dialogs'
import type { Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'

/** Why the agency refused; some answers have a text only. */
export function errorOf(outcome: Outcome): ErrorHeader {
  const header = 'data' in outcome ? (outcome.data as ErrorHeader | null) : null
  return header?.Error_Desc ? header : { Error_Desc: outcome.text || 'Please Try Again' }
}

/** Tells it. What concerns the whole client, and a missing answer, the shell has told already. */
export function tellRefusal(shell: Shell, outcome: Outcome) {
  if (['supplier', 'refused', 'sessionEnded'].includes(outcome.kind))
    shell.ShowProviderError(errorOf(outcome))
}

/** The server did not look at the request: it wants a login first. */
export const isLoginMissing = (outcome: Outcome) =>
  ['sessionEnded', 'invalidSession', 'signedInElsewhere'].includes(outcome.kind) ||
  (outcome.kind === 'refused' && outcome.status === '401')
