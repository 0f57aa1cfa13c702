/*
 * Holds the call-back form and sends its request. A request passes the check, goes out with the
 * current visa question, and ends in a thank-you that empties and closes the form, or in the
 * agency's message with the input left in place.
 */
import { sendForm } from '@/account/send_form'
import { CheckedForm, faultsOf } from '@/components/CheckedForm'
import { mobileMessage } from '@/components/field_rules'
import { toText } from '@/shell/outside_values'
import type { Shell } from '@/shell/shell'
import { readTables, visaCall } from './visa_record'

/** What the agency's visa expert is asked about. */
interface VisaQuestion {
  PassportIssuingCountry: string
  DestinationCounrtyCode: string
  /** "Tourist Visa" */
  PurposeVisaType: string
}

/** Asks the agency to ring back: by the number alone, or in a form that takes a name, too. */
export class CallBack extends CheckedForm {
  RCallName = ''
  RCallMobileNumber = ''
  /** The form with the name is open. */
  open = false

  constructor(
    private readonly shell: Shell,
    private readonly question: () => VisaQuestion,
    private readonly processId?: string,
  ) {
    super()
  }

  ShowCallBackModal() {
    this.clear()
    this.open = true
  }

  async RequestCallBack() {
    if (this.check()) return
    const { shell, processId, open } = this
    // The question is asked at the moment of sending, so later choices are included. The name goes
    // along only if its form is open.
    const request = {
      RCMobileNumber: this.RCallMobileNumber,
      RCName: open ? this.RCallName : undefined,
      ...this.question(),
    }
    const answer = await sendForm(shell, 'Trading/InsertRequestCallback', request, { ...visaCall, processId })
    if (!answer) return
    // An answer of another kind leaves no row, so it falls through to the failure message below,
    // worded by the answer's own text.
    const row = answer.kind === 'success' ? readTables(answer.data).Table?.[0] : undefined
    if (toText(row?.Status) === '11') {
      this.clear()
      this.open = false
      void shell.dialogs.tell('Thank you. Our visa expert will call you shortly.')
    } else shell.tellAnswer(answer, toText(row?.StatusDesc) || answer.text)
  }

  protected findFaults() {
    const { RCallName, RCallMobileNumber, open, shell } = this
    return faultsOf({
      RCallName: open && !RCallName.trim() && 'Please Enter the Name',
      RCallMobileNumber: !RCallMobileNumber
        ? 'Please Enter the Mobile Number'
        : mobileMessage(RCallMobileNumber, shell.root.MobileCode) && 'Please Enter Valid Mobile Number',
    })
  }

  private clear() {
    this.RCallName = this.RCallMobileNumber = ''
    // The count of failed checks goes back with the fields, or a reopened form would start with
    // the earlier attempts counted.
    this.failedChecks = 0
  }
}
