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

type Feedback = Partial<Record<(typeof FIELDS)[number], string>>

/** A note or a query to the agency, from anybody. What was never filled in isn't sent. */
export class Feedbackctrl {
  readonly ProcessId: string
  Feedback: Feedback = {}

  constructor(private readonly shell: Shell) {
    this.ProcessId = shell.screenProcessId()
  }

  async Submitfeedback() {
    if (this.shell.root.waiting) return
    const options = { processId: this.ProcessId, blocking: true }
    const outcome = await this.shell.server.post('Trading/FeedBack', this.Feedback, options)
    if (outcome.kind === 'success') for (const field of FIELDS) this.Feedback[field] = ''
    const rows = 'data' in outcome ? (outcome.data as { Column1?: string }[] | null) : null
    void this.shell.dialogs.tell(rows?.[0]?.Column1 ?? '')
  }
}
