import { shallowRef } from 'vue'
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

/** Counts the failed checks of all forms: each one leads to the first mistake on the screen. */
export const failedForms = shallowRef(0)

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
    if (first) this.showFaults()
    return first?.text
  }

  protected showFaults() {
    this.failedChecks++
    failedForms.value++
  }
}

/** For `v-bind`: the mistake of one field, in the chosen language. A field that is told of one has no rule of its own. */
export function markOf<Field extends string>(faults: readonly Fault<Field>[], field: Field) {
  const text = faults.find((fault) => fault.field === field)?.text
  return { error: text !== undefined, errorMessage: text && CL(text) }
}
