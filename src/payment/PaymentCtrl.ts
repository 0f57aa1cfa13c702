import { base64Parameter } from './base64_record'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'

/** Opened with a hash in the address: takes the payment request that it stands for to the address it names. */
export class PaymentCtrl extends Controller {
  readonly ProcessID
  /** Why no payment can be made, once that is known. */
  failure = ''

  constructor(private readonly shell: Shell) {
    super()
    this.ProcessID = shell.screenProcessId()
  }

  async start() {
    this.failure = ''
    const answer = await this.shell.server.post<{ PostURL?: string } | null>(
      'Payment/CreatePaymentRequest',
      { Hash: base64Parameter(this.shell.href, 'Input') },
      { processId: this.ProcessID },
    )
    try {
      if (answer.kind === 'success' && answer.data?.PostURL)
        return this.shell.open(answer.data.PostURL, answer.data)
    } catch {
      // The request names an address that must not be opened.
    }
    this.failure = answer.text || 'Please Try Again'
  }
}
