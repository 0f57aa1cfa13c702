import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { closeAccountDialog } from './account_state'
import { CaptchaCheck, WRONG_CAPTCHA } from './captcha'
import type { WantedFocus } from './follow_focus'
import { signupText } from './answer_texts'

/** The sign-up of a customer. It signs nobody in: the server says how to go on. */
export class SignupCtrl extends Controller {
  /** As the server's customer record names them. */
  Signup = { Title: '', FirstName: '', LastName: '', CustomerMobile: '', EmailID: '' }
  readonly captcha = new CaptchaCheck()
  Error = ''
  focus: WantedFocus | null = null

  constructor(private readonly shell: Shell) {
    super()
  }

  async GotoCreateCustomer() {
    if (this.shell.root.ShowPreLoader) return
    if (!this.captcha.passes()) {
      this.Error = WRONG_CAPTCHA
      this.focus = { field: 'txtCaptcha' }
      return
    }
    const options = { bearer: true, blocking: true, forAnybody: true }
    const outcome = await this.shell.server.post('Account/CreateCustomer', this.Signup, options)
    // Without an answer, what was typed is still there for another try.
    if (outcome.kind !== 'noAnswer') closeAccountDialog(this.shell)
    void this.shell.tellOutcome(outcome, signupText(outcome))
  }
}
