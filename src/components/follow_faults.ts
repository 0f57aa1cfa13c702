import { nextTick, watch, type Ref } from 'vue'
import type { CheckedForm } from './CheckedForm'

/** After each failed check of the form, the first field with a mistake comes into view and takes the focus. */
export function followFaults(form: CheckedForm, place: Readonly<Ref<HTMLElement | null>>) {
  watch(
    () => form.failedChecks,
    async (count) => {
      if (!count) return
      await nextTick()
      const field = place.value?.querySelector('.q-field--error, button.fault')
      const control = field?.closest('button') ?? field?.querySelector<HTMLElement>('input, button')
      control?.focus({ preventScroll: true })
      field?.scrollIntoView({ block: 'center', behavior: 'smooth' })
    },
    { immediate: true },
  )
}
