import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { openLogin } from './account_dialogs'
import { closeAccountDialog, type UserKind } from './account_state'
import { DialogCalls } from './dialog_calls'
import type { WantedFocus } from './follow_focus'
import { Logout1 } from './logout'
import { newPasswordFault } from './password_policy'
import { passwordDigest } from './sign_in'
import { answerText } from './answer_texts'

/** The change of a known password: by the signed-in user, or by one whose login demanded it. */
export class ChangePasswordCtrl extends Controller {
  OldPassword = ''
  NewPassword = ''
  ConfirmPassword = ''
  Error = ''
  focus: WantedFocus | null = null
  readonly calls: DialogCalls

  constructor(
    private readonly shell: Shell,
    private readonly kind: UserKind,
    /** The mobile number whose password is changed. */
    private readonly UserName: string,
  ) {
    super()
    this.calls = new DialogCalls(shell)
  }

  stop() {
    this.calls.stop()
  }

  async ResetPWD() {
    const fault = newPasswordFault(this.NewPassword, this.ConfirmPassword)
    this.Error = fault?.text ?? ''
    if (fault) {
      this.focus = { field: `txt${fault.field}chPassword` }
      return
    }
    const outcome = await this.calls.post('Account/ChangePassword', {
      MobileNumber: this.UserName,
      OldPassword: passwordDigest(this.shell, this.OldPassword),
      NewPassword: passwordDigest(this.shell, this.NewPassword),
      PlainPassCode: this.NewPassword,
      OTP: '',
      ChangePasswordFlag: '1',
      B2BFlag: this.kind === 'agent' ? '1' : '0',
    })
    if (!outcome || outcome.kind === 'noAnswer') return
    this.OldPassword = this.NewPassword = this.ConfirmPassword = ''
    const signedIn = Boolean(this.shell.root.UserInfo)
    // Without a login nothing here says whose password it is any more: begin with the number again.
    if (!signedIn) openLogin(this.shell, this.kind)
    if (outcome.kind !== 'success') {
      this.focus = { field: 'txtOldchPassword' }
      return
    }
    if (signedIn) closeAccountDialog(this.shell)
    await this.shell.tellOutcome(outcome, answerText(outcome))
    if (signedIn) await Logout1(this.shell)
  }
}
