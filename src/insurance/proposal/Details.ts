import { CheckedForm, faultsOf } from '@/components/CheckedForm'
import { CL } from '@/localisation/localisation'
import { genderOf } from '@/travellers/passenger'
import { fieldFault, type Field, type Fields } from './proposal_fields'

/** One subject of the proposal: its fields, and what was filled in. */
export class Details extends CheckedForm {
  constructor(
    private readonly fields: Fields,
    readonly values: Record<string, string>,
    /** Which of several children. */
    private readonly number = 0,
  ) {
    super()
  }

  /** The fields that are asked for now. */
  get shown(): [name: string, field: Field][] {
    return Object.entries(this.fields).filter(([, { after }]) => !after || this.values[after] === 'true')
  }

  /** A title brings its gender, which can still be changed. */
  choose(name: string, code: string) {
    const { values } = this
    values[name] = code
    if (name === 'Salutation') values.Gender = genderOf(code) ?? values.Gender!
  }

  protected findFaults() {
    const { number, values } = this
    const textOf = (name: string, field: Field) => {
      const text = fieldFault(field, values[name] ?? '')
      return text && CL(text, { number })
    }
    return faultsOf(Object.fromEntries(this.shown.map(([name, field]) => [name, textOf(name, field)])))
  }
}
