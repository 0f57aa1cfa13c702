import { CL } from '@/localisation/localisation'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { isAgent } from '@/shell/user_record'
import { ChangePasswordModal } from './account_dialogs'
import { closeAccountDialog, type LoginTarget, type UserKind } from './account_state'
import { CaptchaCheck, WRONG_CAPTCHA } from './captcha'
import { CodeCountdown } from './code_countdown'
import { DialogCalls } from './dialog_calls'
import type { WantedFocus } from './follow_focus'
import { GetUserInfo, lastLogin, requestToken, type Credentials, type Refusal } from './sign_in'
import { answerText } from './answer_texts'

/** The ways in which a one-time code travels, as the server names them. */
const DELIVERY = {
  sms: { OTPOption: '1', TemplateID: '1' },
  whatsapp: { OTPOption: '2', TemplateID: '2' },
}

/** The login of customers and agents, by password or by one-time code. */
export class LoginCtrl extends Controller {
  CustomerId: string
  Passwordtemp = ''
  OTP = ''
  byCode = false
  /** A code is on its way, and the server's text about it. */
  ShowOTP = false
  OTPmessage = ''
  Error = ''
  /** Lines shown in place of the form while the login runs. */
  progress: string[] = []
  focus: WantedFocus | null = null
  readonly calls: DialogCalls
  readonly countdown: CodeCountdown
  readonly captcha: CaptchaCheck | null

  constructor(
    private readonly shell: Shell,
    readonly kind: UserKind,
    /** The screen that opens after the login. */
    private readonly target: LoginTarget,
    /** Characters have to be typed before a code is sent. */
    hasCaptcha = false,
  ) {
    super()
    this.CustomerId = lastLogin(shell, kind)
    this.calls = new DialogCalls(shell)
    this.countdown = new CodeCountdown(shell.platform.now)
    this.captcha = hasCaptcha ? new CaptchaCheck() : null
  }

  stop() {
    this.calls.stop()
    this.countdown.stop()
  }

  ShowLogin() {
    this.byCode = false
    this.reset()
  }

  ShowOTPForm() {
    this.byCode = true
    this.reset()
  }

  /** The form's one button: asks for a code first where one is needed. */
  submit() {
    return this.byCode && !this.ShowOTP ? this.GenerateOTP() : this.GotoLogin()
  }

  async GenerateOTP(delivery: keyof typeof DELIVERY = 'sms') {
    const { CustomerId, captcha } = this
    // Whoever has got a code may ask for another by the countdown.
    if (captcha && !this.ShowOTP && !captcha.passes()) {
      this.Error = WRONG_CAPTCHA
      this.focus = { field: 'txtCaptcha' }
      return
    }
    this.Error = ''
    const request = { MobileNumber: CustomerId, ...DELIVERY[delivery] }
    const outcome = await this.calls.post('Account/GenerateOTP', request)
    captcha?.GenerateCaptcha()
    // By now the user may have turned to the password or to another number.
    if (outcome?.kind !== 'success' || !this.byCode || this.CustomerId !== CustomerId) return
    this.ShowOTP = true
    this.OTPmessage = answerText(outcome)
    this.countdown.start()
    this.focus = { field: 'txtOTP' }
  }

  async GotoLogin() {
    if (this.progress.length) return
    const { signal } = this.calls
    const typed: Credentials = {
      kind: this.kind,
      CustomerId: this.CustomerId,
      Passwordtemp: this.Passwordtemp,
      OTP: this.byCode ? this.OTP : null,
    }
    this.Error = ''
    this.progress = ['We are authenticate your account']
    const proof = await requestToken(this.shell, typed, signal)
    if (!('access_token' in proof)) return this.HideLoginLoader(proof)
    this.progress = ['Login Successful', 'Loading your profile...']
    const user = await GetUserInfo(this.shell, typed, proof, signal)
    if (signal.aborted) return
    this.Passwordtemp = this.OTP = ''
    this.progress = []
    closeAccountDialog(this.shell)
    if (!user) return
    // Nothing begins for them on a page that is left.
    if (this.target) this.shell.LoadPage(this.target)
    else if (this.target === '' && isAgent(user)) this.shell.LoadPage('home')
    else this.shell.followUser()
  }

  /** Brings the form back with what the server said. */
  private async HideLoginLoader({ error, error_description: text }: Refusal) {
    if (this.calls.signal.aborted) return
    this.progress = []
    if (this.byCode) {
      this.OTP = ''
      this.Error = text
      await this.shell.dialogs.tell(text)
      this.focus = { field: 'txtOTP' }
    } else if (error === '26') {
      if (await this.shell.dialogs.ask({ text })) ChangePasswordModal(this.shell, this.kind, this.CustomerId)
    } else {
      this.Error = error && error !== '23' ? CL('{text}, Please enter valid mobile number', { text }) : text
      this.focus = { field: 'txtPassword' }
    }
  }

  private reset() {
    this.Error = this.OTP = this.OTPmessage = this.Passwordtemp = ''
    this.ShowOTP = false
    this.captcha?.GenerateCaptcha()
    this.countdown.stop()
  }
}
