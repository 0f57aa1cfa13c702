import { CheckedForm, faultsOf } from '@/components/CheckedForm'
import type { Shell } from '@/shell/shell'
import { MobileNumberValidate, ticketMailFault, withoutPrefix } from './contact_checks'

/** Where the agency reaches whoever books. */
export class ContactDetails extends CheckedForm {
  PaxMobileNumber: string
  /** The calling code that the number was typed with: with another one it is somebody else's. */
  MobileCode: string
  EmailID: string
  /** The profile that was taken last. */
  private profile: string

  constructor(protected readonly shell: Shell) {
    super()
    this.profile = this.readProfile()
    this.MobileCode = shell.root.MobileCode
    this.PaxMobileNumber = shell.root.UserInfo?.CustomerMobile ?? ''
    this.EmailID = shell.root.UserInfo?.EmailID ?? ''
  }

  private readProfile() {
    const { CustomerMobile = '', EmailID = '' } = this.shell.root.UserInfo ?? {}
    return [CustomerMobile, EmailID].join()
  }

  /** Somebody has signed in, or changed the profile. What was typed stays for whoever only logs in again. */
  takeUser() {
    const user = this.shell.root.UserInfo
    const profile = this.readProfile()
    if (!user || profile === this.profile) return
    this.profile = profile
    this.MobileCode = this.shell.root.MobileCode
    this.PaxMobileNumber = user.CustomerMobile ?? ''
    this.EmailID = user.EmailID ?? ''
  }

  /** The same where only what is still empty follows the login. */
  fillFromUser() {
    const user = this.shell.root.UserInfo
    this.PaxMobileNumber ||= user?.CustomerMobile ?? ''
    this.EmailID ||= user?.EmailID ?? ''
  }

  /**
   * A login's own number stays as it is: the agency finds their bookings by it. So does one of a country where the agency
   * doesn't sell: there a 0 may belong to it.
   */
  override check() {
    const { root, Config } = this.shell
    const isKnown = Config.Country.some(({ CountryMobileCode }) => CountryMobileCode === root.MobileCode)
    if (isKnown && this.PaxMobileNumber !== root.UserInfo?.CustomerMobile)
      this.PaxMobileNumber = withoutPrefix(this.PaxMobileNumber, root.MobileCode)
    return super.check()
  }

  protected findFaults() {
    const { PaxMobileNumber, EmailID } = this
    return faultsOf({
      PaxMobileNumber: MobileNumberValidate(PaxMobileNumber, this.shell.root.MobileCode),
      EmailID: ticketMailFault(EmailID),
    })
  }
}
