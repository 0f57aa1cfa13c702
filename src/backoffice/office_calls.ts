import { openLogin } from '@/account/account_dialogs'
import { toList, toText } from '@/shell/outside_values'
import type { Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'

/** Something that an agent has done with a call of its own. */
export interface OfficeRequest {
  action: string
  body: object
  /** Where this action's answer gives the reason for a refusal; without it the server's usual text counts. */
  reasonIn?: (data: unknown) => string
}

/** For the actions that give their reason in the first row of what they return. */
export const firstColumn = (data: unknown) =>
  toText(toList(data as { Column1?: unknown }[] | null)[0]?.Column1)

/**
 * Sends something once: the screen waits until the answer is in, and a second tap meanwhile sends nothing and gives
 * nothing. Every failure has been told when it comes back.
 */
export async function sendOnce<T>(
  shell: Shell,
  { action, body, reasonIn }: OfficeRequest,
  processId: string,
): Promise<Outcome<T> | null> {
  const { root } = shell
  if (root.ShowPreLoader) return null
  root.ShowPreLoader = true
  const answer = await shell.server.post<T>(action, body, { processId, bearer: true })
  root.ShowPreLoader = false
  if (answer.kind === 'noAnswer') shell.tellAnswer(answer, UNKNOWN)
  else if (answer.kind !== 'success') tellFailure(shell, answer, reasonIn?.(answer.data))
  return answer
}

const UNKNOWN =
  'There was no answer, so we cannot tell whether this has arrived. Please check before you send it again.'

/** Says why a call failed. After a time-out the login opens over the screen, which keeps what is filled in. */
export function tellFailure(shell: Shell, answer: Outcome, reason = answer.text) {
  if (answer.kind === 'sessionEnded') void offerLogin(shell)
  else shell.tellAnswer(answer, reason)
}

async function offerLogin(shell: Shell) {
  await shell.dialogs.tell('Your session has expired. Please log in again.')
  openLogin(shell, 'agent', null)
}
