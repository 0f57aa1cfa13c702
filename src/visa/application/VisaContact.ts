import { faultsOf } from '@/components/CheckedForm'
import { isMail, mobileMessage } from '@/components/field_rules'
import { ContactDetails } from '@/travellers/ContactDetails'

/** Where the agency's visa team reaches whoever applies: at any address, also where no ticket would be sent to. */
export class VisaContact extends ContactDetails {
  protected override findFaults() {
    const { PaxMobileNumber, EmailID, shell } = this
    return faultsOf({
      PaxMobileNumber: !PaxMobileNumber
        ? 'Please Enter the Mobile Number'
        : mobileMessage(PaxMobileNumber, shell.root.MobileCode) && 'Please Enter Valid Mobile Number',
      EmailID: !EmailID ? 'Please Enter the Email Id' : !isMail(EmailID) && 'Please Enter Valid Email Id',
    })
  }
}
