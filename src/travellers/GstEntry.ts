import { CheckedForm, faultsOf } from '@/components/CheckedForm'
import { GSTValidation } from '@/components/field_rules'
import type { GstDetails } from '@/shell/user_record'

/** A GST registration that the customer has saved with the agency. */
export interface GstRegistration {
  GSTINHolderName: string
  GSTINNumber: string
  GSTINAddress: string
}

/** The company to which a booking's invoice is made out, if any. */
export class GstEntry extends CheckedForm {
  /** The fare can't be booked without. */
  GSTMandatory = false
  private wanted = false
  /** The customer's registrations. */
  GSTDetails: GstRegistration[] = []
  SelectedGSTMode: 'GSTNew' | 'GSTExist' = 'GSTNew'
  GSTEntryName = ''
  GSTEntryNumber = ''
  GSTEntryAddress = ''

  /** The traveller wants it, or the fare does: what only a fare wanted goes with that fare. */
  get ApplyGST() {
    return this.wanted || this.GSTMandatory
  }
  set ApplyGST(wanted) {
    this.wanted = wanted
  }

  /** The registrations as they are known now. The first one stands in the form until the traveller changes that. */
  takeRegistrations(registrations: GstRegistration[] | null | undefined) {
    const first = !this.GSTDetails.length && !this.GSTEntryName && !this.GSTEntryNumber
    this.GSTDetails = registrations ?? []
    if (first && this.GSTDetails.length) this.ChangeGSTMode(0)
  }

  /** 0 takes the first saved registration, 1 an empty form. */
  ChangeGSTMode(option: 0 | 1) {
    this.SelectedGSTMode = option ? 'GSTNew' : 'GSTExist'
    this.ChangeGST(option ? undefined : this.GSTDetails[0])
  }

  ChangeGST(registration: GstRegistration | undefined) {
    this.GSTEntryName = registration?.GSTINHolderName ?? ''
    this.GSTEntryNumber = registration?.GSTINNumber ?? ''
    this.GSTEntryAddress = registration?.GSTINAddress ?? ''
  }

  /** As it was filled in, for a fresh start. */
  get filledIn() {
    const { wanted, SelectedGSTMode, GSTEntryName, GSTEntryNumber, GSTEntryAddress } = this
    return { wanted, SelectedGSTMode, GSTEntryName, GSTEntryNumber, GSTEntryAddress }
  }
  fillIn(filledIn: GstEntry['filledIn'] | undefined) {
    Object.assign(this, filledIn)
  }

  /** As a profile has it. */
  get typed(): GstDetails {
    return {
      GSTINNumber: this.GSTEntryNumber.toUpperCase(),
      GSTINHolderName: this.GSTEntryName,
      GSTINHolderAddress: this.GSTEntryAddress,
    }
  }

  /** For the booking request. */
  get details() {
    const { ApplyGST } = this
    return {
      GST: ApplyGST,
      GST_Number: ApplyGST ? this.GSTEntryNumber.toUpperCase() : '',
      GST_HolderName: ApplyGST ? this.GSTEntryName : '',
      GST_Address: ApplyGST ? this.GSTEntryAddress : '',
    }
  }

  protected findFaults() {
    if (!this.ApplyGST) return []
    return faultsOf({
      GSTEntryName: !this.GSTEntryName.trim() && 'Please Enter Valid GST Company Name',
      GSTEntryNumber: !GSTValidation(this.GSTEntryNumber) && 'Please Enter Valid GST Number',
      GSTEntryAddress: !this.GSTEntryAddress.trim() && 'Please Enter Valid GST Address',
    })
  }
}
