/*
 * Closes an account in two requests to the same endpoint: the first asks for a code and starts the
 * countdown, the second carries the typed code and, once it succeeds, ends the login. Both go
 * through one DialogCalls, so a press while a call runs gives no outcome and changes nothing here.
 * stop() ends the timer and the calls together.
 */
import { Data_ECode } from '@/shell/ciphering'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { OpenLoginModel } from './account_dialogs'
import { CodeCountdown } from './code_countdown'
import { DialogCalls } from './dialog_calls'
import { LogoutCurrentUser } from './logout'

/** Closes the account once a one-time code has confirmed it. */
export class DeactivateAccountCtrl extends Controller {
  OTP = ''
  /** The dialog for the code is open. */
  codeAsked = false
  readonly countdown: CodeCountdown
  readonly calls: DialogCalls

  constructor(private readonly shell: Shell) {
    super()
    this.countdown = new CodeCountdown(shell.platform.now)
    this.calls = new DialogCalls(shell)
  }

  get UserInfo() {
    return this.shell.root.UserInfo
  }

  start() {
    if (!this.UserInfo) OpenLoginModel(this.shell, 'DeactivateAccount')
  }

  stop() {
    this.countdown.stop()
    this.calls.stop()
  }

  /** 0 asks for a code, 1 closes the account with the code typed. */
  async Duser(Type: 0 | 1) {
    const mobile = this.UserInfo?.CustomerMobile
    const Header = this.shell.GetHeader()
    const login = { Header, UserName: mobile, CustomerId: mobile, Error: '', Type }
    const request = {
      Header,
      EncryptedStr: Data_ECode(this.shell, Type === 1 ? { ...login, OTP: this.OTP } : login),
    }
    const outcome = await this.calls.post('Account/DUserinfo', request, { bearer: true })
    // Without an answer the typed code stays for another try; once an answer comes, even a
    // refusal, it is emptied below.
    if (!outcome || outcome.kind === 'noAnswer') return
    this.OTP = ''
    if (outcome.kind !== 'success') return
    if (Type === 0) {
      this.codeAsked = true
      this.countdown.start()
      return
    }
    this.codeAsked = false
    // Awaited, so that the logout starts only after the telling has finished.
    await this.shell.tellOutcome(outcome)
    await LogoutCurrentUser(this.shell, false)
  }
}
