import { CheckedForm, faultsOf } from '@/components/CheckedForm'
import { Latest } from '@/shell/screen'
import { isUndecided } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import {
  blankAddress,
  citiesOf,
  isCopyOf,
  nowhere,
  placesOf,
  readAreas,
  type Address,
  type Place,
} from './address'
import type { AddressPart, AddressTexts } from './address_texts'

/** An address: two lines are typed, and the pin code brings the rest to choose from. */
export class AddressForm extends CheckedForm {
  /** The pin code is being looked up. */
  waiting = false
  /** Why it could not be. */
  note = ''
  private readonly lookup = new Latest()

  constructor(
    private readonly shell: Shell,
    private readonly processId: string,
    readonly values: Address,
    private readonly texts: AddressTexts,
    /** The communication address, where it can be taken over. */
    readonly source?: AddressForm,
  ) {
    super()
  }

  get areas() {
    return placesOf(this.values.rows, 'Area')
  }
  get districts() {
    return placesOf(this.values.rows, 'District')
  }
  get cities() {
    return citiesOf(this.values.rows, this.values.District)
  }

  setPincode(Pincode: string) {
    this.lookup.drop()
    this.waiting = false
    this.note = ''
    Object.assign(this.values, nowhere(), { Pincode })
    if (Pincode.length === 6) void this.CustomerPincode()
  }

  /** Looks the pin code up. */
  async CustomerPincode() {
    const { shell, processId, values } = this
    const { Pincode } = values
    this.note = this.CustomerPincodeValidation()
    if (this.note) return
    this.waiting = true
    const answer = await this.lookup.of(
      shell.server.post('InsuranceBooking/GetPincode', { Pincode }, { processId }),
    )
    if (!answer) return
    this.waiting = false
    const rows = answer.kind === 'success' ? readAreas(answer.data) : []
    const [first] = rows
    if (first) {
      const { Area, State, Country } = first
      Object.assign(values, { rows, Area, State, Country })
    } else if (isUndecided(answer)) {
      this.note = 'Please Try Again'
      shell.tellAnswer(answer)
    } else this.note = answer.text || 'Please Enter Valid Pincode'
  }

  /** Why the pin code cannot be looked up. */
  private CustomerPincodeValidation() {
    const { Pincode } = this.values
    if (!Pincode) return this.texts.noPincode
    return Pincode.length === 6 ? '' : this.texts.shortPincode
  }

  chooseDistrict(District: Place) {
    this.values.District = District
    this.values.City = this.cities[0] ?? null
  }

  /** It is the communication address still: a change of either ends that, and leaves what was taken over. */
  get isSame(): boolean {
    const { source, values } = this
    return source !== undefined && isCopyOf(values, source.values)
  }

  /** The pin code is complete, and nothing is known about it. */
  get isUnknown() {
    return this.values.Pincode.length === 6 && !this.values.rows.length && !this.waiting
  }

  /** Nothing about it has to be looked at. */
  get isFolded() {
    return this.isSame && !this.waiting && !this.note && !this.faults.length
  }

  /** The tick "same address": it waits for a whole one. Without it the address is another one, and starts empty. */
  takeOver(isCopy: boolean) {
    const { source, values } = this
    if (isCopy && source!.check()) return
    this.lookup.drop()
    this.waiting = false
    this.note = ''
    Object.assign(values, isCopy ? { ...source!.values, isCopy } : blankAddress())
  }

  protected findFaults() {
    const { values, texts, note, waiting } = this
    const missing = (part: AddressPart) => !values[part] && texts[part]
    const isKnown = values.rows.length > 0
    const City = missing('City')
    return faultsOf({
      Address: missing('Address'),
      Address2: missing('Address2'),
      // What follows from the pin code shows only once that is known.
      Pincode:
        missing('Pincode') ||
        (isKnown
          ? missing('State') || missing('Country')
          : note ||
            this.CustomerPincodeValidation() ||
            (waiting ? 'Looking up the pin code' : 'Please Enter Valid Pincode')),
      Area: isKnown && missing('Area'),
      // The cities are those of the district.
      District: isKnown && (missing('District') || (!values.District && City)),
      City: isKnown && Boolean(values.District) && City,
    })
  }
}
