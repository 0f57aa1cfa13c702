import { CheckedForm, faultsOf } from '@/components/CheckedForm'
import type { Shell } from '@/shell/shell'
import { MobileNumberValidate, ticketMailFault } from './contact_checks'

/** Where the agency reaches whoever books. */
export class ContactDetails extends CheckedForm {
  PaxMobileNumber: string
  /** Of the country in which the number is typed: it goes out with it, whatever country is chosen then. */
  MobileCode: string
  EmailID: string

  constructor(protected readonly shell: Shell) {
    super()
    this.MobileCode = shell.root.MobileCode
    this.PaxMobileNumber = shell.root.UserInfo?.CustomerMobile ?? ''
    this.EmailID = shell.root.UserInfo?.EmailID ?? ''
  }

  /** Somebody has signed in, or changed the profile. */
  takeUser() {
    const user = this.shell.root.UserInfo
    if (!user) return
    this.PaxMobileNumber = user.CustomerMobile ?? ''
    this.EmailID = user.EmailID ?? ''
  }

  /** The same where only what is still empty follows the login. */
  fillFromUser() {
    const user = this.shell.root.UserInfo
    this.PaxMobileNumber ||= user?.CustomerMobile ?? ''
    this.EmailID ||= user?.EmailID ?? ''
  }

  protected findFaults() {
    const { PaxMobileNumber, EmailID } = this
    return faultsOf({
      PaxMobileNumber: MobileNumberValidate(PaxMobileNumber, this.shell.root.MobileCode),
      EmailID: ticketMailFault(EmailID),
    })
  }
}
