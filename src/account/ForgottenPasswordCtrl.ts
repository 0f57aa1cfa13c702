/*
 * Resets a forgotten password in two steps that share one DialogCalls. ForgotPWD checks the
 * number, has a code sent and shows the second step; ChangePWD checks the new password, sends it
 * with the code and, on success, leads to the login. The number stays editable state between the
 * steps, so each step reads it afresh. Field focus is requested by setting a record that a watcher
 * picks up.
 */
import { mobileMessage } from '@/components/field_rules'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { openLogin } from './account_dialogs'
import type { UserKind } from './account_state'
import { DialogCalls } from './dialog_calls'
import type { WantedFocus } from './follow_focus'
import { newPasswordFault } from './password_policy'
import { passwordDigest } from './sign_in'
import { answerText } from './answer_texts'

/** A new password by a code that is sent to the registered number. */
export class ForgottenPasswordCtrl extends Controller {
  OTP = ''
  NewPassword = ''
  ConfirmPassword = ''
  /** The second step is shown: code and new password. */
  ShowFPOTP = false
  OTPmessage = ''
  Error = ''
  focus: WantedFocus | null = null
  readonly calls: DialogCalls
  private readonly B2BFlag: 0 | 1

  constructor(
    private readonly shell: Shell,
    private readonly kind: UserKind,
    public MobileNumber: string,
  ) {
    super()
    this.calls = new DialogCalls(shell)
    this.B2BFlag = kind === 'agent' ? 1 : 0
  }

  stop() {
    this.calls.stop()
  }

  /** Asks for a code. */
  async ForgotPWD() {
    const { MobileNumber, B2BFlag } = this
    const wrong = mobileMessage(MobileNumber, this.shell.root.MobileCode)
    this.Error = wrong ? 'Please Enter Valid Registered Number' : ''
    if (wrong) return
    const outcome = await this.calls.post('Account/ForgotPassword', { MobileNumber, B2BFlag })
    // An answer for a number that has been edited meanwhile is dropped: ChangePWD sends the
    // current number, which the code would not belong to.
    if (outcome?.kind !== 'success' || this.MobileNumber !== MobileNumber) return
    this.OTP = this.NewPassword = this.ConfirmPassword = ''
    this.ShowFPOTP = true
    this.OTPmessage = answerText(outcome)
    // A new object each time, because the watch in followFocus compares by identity and would not
    // fire again for the same one.
    this.focus = { field: 'txtOTP' }
  }

  /** Sets the new password with the code. */
  async ChangePWD() {
    const fault = newPasswordFault(this.NewPassword, this.ConfirmPassword)
    if (fault) {
      // The focus is set after the message has been dealt with; a fault in field 'New' would lead
      // to the element txtNewPassword.
      await this.shell.dialogs.tell(fault.text)
      this.focus = { field: `txt${fault.field}Password` }
      return
    }
    const outcome = await this.calls.post('Account/ChangePassword', {
      MobileNumber: this.MobileNumber,
      PlainPassCode: this.NewPassword,
      NewPassword: passwordDigest(this.shell, this.NewPassword),
      OTP: this.OTP,
      ChangePasswordFlag: '2',
      B2BFlag: this.B2BFlag,
    })
    if (!outcome || outcome.kind === 'noAnswer') return
    // An answer of either sort goes back to the first step with everything empty, the number
    // included; only a missing answer keeps the entries.
    this.MobileNumber = this.OTP = this.NewPassword = this.ConfirmPassword = ''
    this.ShowFPOTP = false
    if (outcome.kind !== 'success') return
    openLogin(this.shell, this.kind)
    await this.shell.tellOutcome(outcome, answerText(outcome))
  }
}
