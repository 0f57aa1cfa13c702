import type { Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { closeAccountDialog } from './account_state'
import { corporateSignupFault, corporateSignupRequest, emptyCorporateSignup } from './corporate_signup'
import { answerText, tellAnswer } from './tell_answer'

interface CreatedCorporate {
  Table1?: { Column1?: string }[]
}

/** An agency's request for a corporate account, on its own screen or in a dialog. */
export class CorporateSignupCtrl {
  Signup = emptyCorporateSignup()
  ConfirmEnquiry = false
  sending = false
  /** Counts the forms of one screen: a new one begins without the old one's messages. */
  formNumber = 1
  private knownPincode = ''

  constructor(
    private readonly shell: Shell,
    /** The dialog asks for more, looks the pin code up and closes once it has sent. */
    readonly inDialog = false,
  ) {}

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
    if (this.sending) return
    this.sending = true
    await this.send()
    this.sending = false
  }

  private async send() {
    const { shell, inDialog } = this
    if (inDialog && !(await this.isPincodeKnown('Please enter the valid Pincode'))) return
    const fault = corporateSignupFault(this.Signup, this.ConfirmEnquiry)
    if (fault) return void shell.dialogs.tell(fault)
    const request = corporateSignupRequest(this.Signup)
    const outcome = await shell.server.post('Account/CreateCorporate', request, { blocking: true })
    if (inDialog) closeAccountDialog(shell)
    else if (outcome.kind === 'success') this.ClearFields()
    void tellAnswer(shell, outcome, createdText(outcome))
  }

  /** A lookup counts for its own pin code only. */
  private async isPincodeKnown(otherwise: string): Promise<boolean> {
    const { Pincode } = this.Signup
    if (Pincode === this.knownPincode) return true
    const outcome = await this.shell.server.post('Account/GetPincode', { Pincode })
    if (Pincode !== this.Signup.Pincode) return false
    if (outcome.kind === 'success') this.knownPincode = Pincode
    else void tellAnswer(this.shell, outcome, outcome.kind === 'noAnswer' ? '' : otherwise)
    return outcome.kind === 'success'
  }
}

function createdText(outcome: Outcome) {
  const created = outcome.kind === 'success' ? (outcome.data as CreatedCorporate).Table1?.[0]?.Column1 : ''
  return created || answerText(outcome)
}
