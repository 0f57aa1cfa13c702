import { faultsOf } from '@/components/CheckedForm'
import { isMail, mobileMessage } from '@/components/field_rules'
import { ContactDetails } from '@/travellers/ContactDetails'

/** Where the hotel and the agency reach whoever books. */
export class HotelContact extends ContactDetails {
  protected override findFaults() {
    const { PaxMobileNumber, EmailID } = this
    return faultsOf({
      PaxMobileNumber: mobileFault(PaxMobileNumber, this.shell.root.MobileCode),
      EmailID: !EmailID ? 'Please Enter EmailID' : !isMail(EmailID) && 'Please Enter Valid Email ID',
    })
  }
}

/** Hotels take no Indian number that begins with 6. */
function mobileFault(number: string, MobileCode: string) {
  if (!number) return 'Please Enter Customer Mobile Number'
  if (MobileCode === '91' && /^[0-6]\d{9}$/.test(number))
    return 'Please Enter Customer Mobile Number starting with 9 or 8 or 7'
  return mobileMessage(number, MobileCode) && 'Please Enter Valid Customer Mobile Number'
}
