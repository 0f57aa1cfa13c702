import { isLoginMissing, type CallOptions, type Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { offerLogin } from './account_dialogs'
import { dropSession } from './logout'

/** What the agency made of a form that it has read. */
type Decision<T> = Extract<Outcome<T>, { kind: 'success' | 'refused' | 'supplier' }>

/**
 * Sends what somebody filled in for the agency's staff, once, with the screen to itself. Gives the agency's decision;
 * nothing where none came and that has been said. The form is still there then: a login leads back to it.
 */
export async function sendForm<T>(
  shell: Shell,
  action: string,
  form: object,
  options: CallOptions = {},
): Promise<Decision<T> | undefined> {
  if (shell.root.ShowPreLoader) return undefined
  const answer = await shell.hold(() =>
    shell.server.post<T>(action, form, { once: true, ...options, quiet: true }),
  )
  if (answer.kind === 'noAnswer' || answer.kind === 'signedInElsewhere') return void shell.tellAnswer(answer)
  if (!isLoginMissing(answer)) return answer as Decision<T>
  if (answer.kind === 'invalidSession') dropSession(shell)
  await offerLogin(
    shell,
    'Nothing was sent. Please log in and send it again: what you have filled in stays here.',
  )
  return undefined
}
