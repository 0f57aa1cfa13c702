/*
 * Holds one record of feedback fields, posts it as it stands and empties it after a success. A
 * failed post leaves the text in place, and the outcome is told either way.
 */
import { firstColumn } from '@/shell/outside_values'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'

const FIELDS = [
  'CustomerName',
  'Mobileno',
  'Emailid',
  'pnr',
  'origin',
  'destination',
  'type',
  'feedback',
] as const

type Feedback = Record<(typeof FIELDS)[number], string | undefined>

const allFields = (value?: string) => Object.fromEntries(FIELDS.map((field) => [field, value])) as Feedback

/** A note or a query to the agency, from anybody. What was never filled in isn't sent. */
export class Feedbackctrl extends Controller {
  readonly ProcessId: string
  Feedback: Feedback

  constructor(private readonly shell: Shell) {
    super()
    // The callback reads this.Feedback only when it is called, so it hands over the current record
    // even after a success has replaced the object. With nothing kept, every field starts
    // undefined, not ''.
    this.Feedback = shell.typed.take('feedback', () => this.Feedback) ?? allFields()
    this.ProcessId = shell.screenProcessId()
  }

  async Submitfeedback() {
    if (this.shell.root.ShowPreLoader) return
    const options = { processId: this.ProcessId, blocking: true }
    const outcome = await this.shell.server.post('Trading/FeedBack', this.Feedback, options)
    if (outcome.kind === 'success') this.Feedback = allFields('')
    void this.shell.tellOutcome(outcome, firstColumn(outcome.data))
  }
}
