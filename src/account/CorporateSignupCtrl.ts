import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { closeAccountDialog } from './account_state'
import { corporateSignupFault, corporateSignupRequest, emptyCorporateSignup } from './corporate_signup'
import { signupText } from './answer_texts'

/** An agency's request for a corporate account, on its own screen or in a dialog. */
export class CorporateSignupCtrl extends Controller {
  Signup: ReturnType<typeof emptyCorporateSignup>
  ConfirmEnquiry = false
  /** Counts the forms of one screen: a new one begins without the old one's messages. */
  formNumber = 1
  /** The last lookup of a pin code: it counts for that one only, and for nothing once the form is closed. */
  private lookup?: { Pincode: string; known: Promise<boolean> }

  constructor(
    private readonly shell: Shell,
    /** The dialog asks for more, looks the pin code up and closes once it has sent. */
    private readonly inDialog: boolean,
  ) {
    super()
    this.Signup = shell.typed.take('corporate', () => this.Signup) ?? emptyCorporateSignup()
  }

  stop() {
    this.lookup = undefined
  }

  ClearFields() {
    this.Signup = emptyCorporateSignup()
    this.ConfirmEnquiry = false
    this.formNumber++
  }

  /** Looks a pin code up as soon as it is complete. */
  async CheckPincode() {
    if (this.inDialog && this.Signup.Pincode.length === 6)
      await this.isPincodeKnown('Please Enter a valid pincode')
  }

  async GotoCreateCorporate() {
    await this.doOnce(() => this.send())
  }

  private async send() {
    const { shell, inDialog } = this
    if (inDialog && !(await this.isPincodeKnown('Please enter the valid Pincode'))) return
    const fault = corporateSignupFault(this.Signup, this.ConfirmEnquiry)
    if (fault) return void shell.dialogs.tell(fault)
    const request = corporateSignupRequest(this.Signup)
    const outcome = await shell.server.post('Account/CreateCorporate', request, {
      blocking: true,
      forAnybody: true,
    })
    // Without an answer, what was typed is still there for another try.
    if (outcome.kind === 'success') this.ClearFields()
    if (inDialog && outcome.kind !== 'noAnswer') closeAccountDialog(shell)
    void shell.tellOutcome(outcome, signupText(outcome))
  }

  private async isPincodeKnown(otherwise: string): Promise<boolean> {
    const { Pincode } = this.Signup
    if (this.lookup?.Pincode !== Pincode) this.lookup = { Pincode, known: this.lookUp(Pincode, otherwise) }
    return (await this.lookup.known) && this.lookup?.Pincode === this.Signup.Pincode
  }

  private async lookUp(Pincode: string, otherwise: string): Promise<boolean> {
    const outcome = await this.shell.server.post('Account/GetPincode', { Pincode }, { forAnybody: true })
    if (outcome.kind === 'success') return true
    if (this.lookup?.Pincode !== Pincode) return false
    this.lookup = undefined
    this.shell.tellAnswer(outcome, outcome.kind === 'noAnswer' ? '' : otherwise)
    return false
  }
}
