import { errorOf, type CallOptions, type Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'

interface Reasons {
  StatusDesc?: string
  busSearchResponse?: object | null
}

/**
 * Asks the agency about buses. Why it refuses stands in the data: in the supplier's header, there or one level deeper, or
 * as a text of its own. The innermost one becomes the text of the answer.
 */
export async function postBus<T>(
  shell: Shell,
  action: string,
  body: object,
  options: CallOptions = {},
): Promise<Outcome<T>> {
  const answer = await shell.server.post<T>(action, body, { bearer: true, ...options })
  if (answer.kind === 'refused' || answer.kind === 'supplier') {
    const { busSearchResponse, StatusDesc } = (answer.data ?? {}) as Reasons
    const { Error_Desc } = errorOf({
      ...answer,
      data: busSearchResponse ?? answer.data,
      text: StatusDesc || answer.text,
    })
    answer.text = Error_Desc!
  }
  return answer
}
