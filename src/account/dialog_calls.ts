import { Controller } from '@/shell/screen'
import type { CallOptions, Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { answerText } from './answer_texts'

/** The calls of one dialog: one at a time, and void once the dialog is closed. */
export class DialogCalls extends Controller {
  private readonly closing = new AbortController()

  constructor(private readonly shell: Shell) {
    super()
  }

  /** Ends whatever is under way. */
  get signal() {
    return this.closing.signal
  }

  stop() {
    this.closing.abort()
  }

  /** Tells every failure. Gives nothing while another call runs and when nobody waits any more. */
  async post(action: string, request: object, options: CallOptions = {}): Promise<Outcome | undefined> {
    const { signal } = this
    // Whoever logs in, or has forgotten the password, is nobody yet.
    const forAnybody = !options.bearer
    const outcome = await this.doOnce(() =>
      this.shell.server.post(action, request, { forAnybody, ...options, signal }),
    )
    if (!outcome || signal.aborted) return undefined
    if (outcome.kind !== 'success') this.shell.tellAnswer(outcome, answerText(outcome))
    return outcome
  }
}
