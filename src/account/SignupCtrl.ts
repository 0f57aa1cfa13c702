import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { closeAccountDialog } from './account_state'
import { newCaptcha, ValidCaptcha } from './captcha'
import type { WantedFocus } from './follow_focus'
import { signupText } from './answer_texts'

/** The sign-up of a customer. It signs nobody in: the server says how to go on. */
export class SignupCtrl extends Controller {
  /** As the server's customer record names them. */
  Signup = { Title: '', FirstName: '', LastName: '', CustomerMobile: '', EmailID: '' }
  Captcha = newCaptcha()
  Compare = ''
  Error = ''
  focus: WantedFocus | null = null

  constructor(private readonly shell: Shell) {
    super()
  }

  GenerateSingupCaptcha() {
    this.Captcha = newCaptcha()
    this.Compare = ''
  }

  async GotoCreateCustomer() {
    if (this.shell.root.waiting) return
    if (!ValidCaptcha(this.Compare, this.Captcha)) {
      this.Error = 'Please enter the characters as shown'
      this.GenerateSingupCaptcha()
      this.focus = { field: 'txtSignupCaptcha' }
      return
    }
    closeAccountDialog(this.shell)
    const options = { bearer: true, blocking: true }
    const outcome = await this.shell.server.post('Account/CreateCustomer', this.Signup, options)
    this.shell.tellAnswer(outcome, signupText(outcome))
  }
}
