import { CL } from '@/localisation/localisation'
import { Controller } from '@/shell/screen'

/** A mistake, told beside the field that it is about. */
export interface Fault<Field extends string = string> {
  field: Field
  text: string
}

/** What a rule says of a field; anything empty when all is right. */
export type Message = string | false | undefined

/** One fault for each field that has something to say. */
export const faultsOf = <Field extends string>(texts: Partial<Record<Field, Message>>): Fault<Field>[] =>
  (Object.entries(texts) as [Field, Message][]).flatMap(([field, text]) => (text ? { field, text } : []))

/**
 * A part of a screen that people fill in. From the first failed check on, each mistake shows beside its field until it
 * is mended; each failed check brings the first one into view.
 */
export abstract class CheckedForm<F extends Fault = Fault> extends Controller {
  failedChecks = 0

  /** Everything that is wrong now, in the order of the fields. */
  protected abstract findFaults(): F[]

  /** What shows beside the fields. */
  get faults(): F[] {
    return this.failedChecks ? this.findFaults() : []
  }

  /** What keeps people from going on; nothing when all is right. */
  check(): string | undefined {
    const [first] = this.findFaults()
    if (first) this.failedChecks++
    return first?.text
  }
}

/** For `v-bind`: the mistake of one field, as Quasar's fields show it, in the chosen language. */
export function markOf<Field extends string>(faults: readonly Fault<Field>[], field: Field) {
  const text = faults.find((fault) => fault.field === field)?.text
  return { error: text !== undefined, errorMessage: text && CL(text) }
}
