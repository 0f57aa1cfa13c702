import { CL } from '@/localisation/localisation'
import { isPan } from '@/components/field_rules'
import { toText } from '@/shell/outside_values'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { isConfirmed, isCorporate, verificationFault, type PanType } from './pan_rules'
import { captionOf, type PassengerForm } from './passenger'

/** The PANs of a booking: each traveller's own, one for the whole family, a company's or sponsor's, or none. */
export class PanEntry extends Controller {
  Pan_Type: PanType
  /** "Copy PAN for all pax" is ticked. */
  copyToAll = false
  /** The dialog about the documents that a company's PAN, or none, calls for. */
  documentsOpen = false
  acknowledged = false
  /** What came of asking the verification service, by PAN and name: see `keyOf`. */
  private answers: Record<string, 'awaited' | 'verified'> = {}

  constructor(
    private readonly shell: Shell,
    /** Those of the whole booking. */
    private readonly forms: PassengerForm[],
  ) {
    super()
    this.Pan_Type = shell.root.SelectedCountry.toUpperCase() === 'IN' ? 'Personal' : 'Foreigner'
  }

  get ApplyCorporatePan() {
    return isCorporate(this.Pan_Type)
  }

  get ApplyForeignNationals() {
    return this.Pan_Type === 'Foreigner'
  }

  /** "Corporate / Sponsor PAN" ticked or unticked. */
  ApplyCorporate(ticked: boolean) {
    this.begin(ticked ? 'Corporate/Business' : 'Personal')
  }

  /** "Foreign Nationals" ticked or unticked. */
  ApplyForeign(ticked: boolean) {
    this.begin(ticked ? 'Foreigner' : 'Personal')
  }

  /** Closes the documents dialog; whoever cancels it books with personal PANs. */
  closeDocuments(agreed: boolean) {
    if (!agreed) this.begin('Personal')
    else if (this.acknowledged) this.documentsOpen = false
  }

  /** Whether this form has to give a PAN. */
  isAsked({ fields, Pax_type, Pax_Id }: PassengerForm) {
    if (!fields.includes('Pancard_Number')) return false
    if (Pax_type !== 'ADT') return true
    return !this.ApplyForeignNationals && (!this.ApplyCorporatePan || Pax_Id === 1)
  }

  /** The PAN that the traveller books with. */
  numberOf(form: PassengerForm) {
    return this.holderOf(form).passenger.Pancard_Number
  }

  PANVerified(form: PassengerForm) {
    return this.stateOf(this.holderOf(form)) === 'verified'
  }

  isAwaited(form: PassengerForm) {
    return this.stateOf(form) === 'awaited'
  }

  /** Takes what is typed; a complete PAN of an adult is verified at once. */
  enter(form: PassengerForm, number: string) {
    form.passenger.Pancard_Number = number
    if (form.Pax_type === 'ADT' && number.length === 10) return this.VerifyPANSignzy(form)
  }

  /** The verification has to be asked for again: the name has changed, or no answer came. */
  isOpen(form: PassengerForm) {
    const { Config } = this.shell
    const complete = form.Pax_type === 'ADT' && isPan(form.passenger.Pancard_Number)
    return complete && Config.PANCardVerify && !this.PANVerified(form) && !this.isAwaited(form)
  }

  /** A person's PAN may stand for everybody who travels along. */
  get copyOffered() {
    const first = this.forms[0]!
    const personal = this.PANVerified(first) || /^...P/i.test(first.passenger.Pancard_Number)
    return this.forms.length > 1 && !this.ApplyCorporatePan && personal
  }

  /** Everybody books with the first adult's PAN, as long as that is verified and his own. */
  get copied() {
    return this.copyToAll && !this.ApplyCorporatePan && this.stateOf(this.forms[0]!) === 'verified'
  }

  fault(form: PassengerForm): string | undefined {
    if (!this.isAsked(form)) return undefined
    const PAN = this.numberOf(form)
    if (!PAN) return CL('Please Enter Pax {name} PanCardNo', { name: captionOf(form) })
    if (!isPan(PAN)) return CL('Invalid {name} PANCard Number', { name: form.number })
    const unverified = form.Pax_type === 'ADT' && this.shell.Config.PANCardVerify && !this.PANVerified(form)
    return unverified ? CL('Please Verify Pax {name} PanCard Number', { name: captionOf(form) }) : undefined
  }

  /** Has the agency compare the PAN's holder with the adult's name. */
  async VerifyPANSignzy(form: PassengerForm) {
    const { dialogs, server, Config } = this.shell
    const asked = { ...form.passenger }
    const key = this.keyOf(form)
    const fault = verificationFault(form, this.Pan_Type)
    if (fault) dialogs.ShowError(fault)
    if (fault || !Config.PANCardVerify || this.answers[key]) return
    this.answers[key] = 'awaited'
    const request = { number: asked.Pancard_Number.trim() }
    const answer = await server.post('RetailerAccount/SIGNZYPANVerification', request, { header: 'none' })
    delete this.answers[key]
    // The answer is about the PAN and the name of then.
    if (this.keyOf(form) !== key) return
    const data = toText(answer.data)
    const isKnown = answer.kind === 'success' ? data : data.includes('Not Found')
    if (!isKnown) return this.shell.tellAnswer(answer)
    if (isConfirmed(data, asked, this.Pan_Type)) this.answers[key] = 'verified'
    else {
      form.passenger.Pancard_Number = ''
      const text = CL('PAN Card Verification failed for {name}', {
        name: captionOf(form).replace(' ', ''),
      })
      void dialogs.tell(text, undefined, { kind: 'pan' })
    }
  }

  private begin(type: PanType) {
    this.Pan_Type = type
    this.documentsOpen = type !== 'Personal'
    this.acknowledged = false
    this.forms[0]!.passenger.Pancard_Number = ''
  }

  private holderOf(form: PassengerForm) {
    return this.copied ? this.forms[0]! : form
  }

  private stateOf(form: PassengerForm) {
    return this.answers[this.keyOf(form)]
  }

  /** Any change of the PAN or of the name ends a verification. */
  private keyOf({ passenger }: PassengerForm) {
    const { Pancard_Number, First_Name, Last_Name } = passenger
    return [this.Pan_Type, Pancard_Number, First_Name, Last_Name].join('|').toUpperCase()
  }
}
