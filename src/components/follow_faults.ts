import { nextTick, watch } from 'vue'
import { failedForms } from './CheckedForm'

/**
 * Whenever a form is found wanting, the first mistake on the screen comes into view and takes the focus. The client
 * calls this once, for all forms: one that fails may have its page or sheet opened by that.
 */
export function followFaults() {
  watch(failedForms, async () => {
    await nextTick()
    // A sheet that has just opened is drawn one frame later.
    requestAnimationFrame(leadToFault)
  })
}

function leadToFault() {
  const sheets = [...document.querySelectorAll('.q-dialog')].reverse()
  const faults = [...sheets, document].map((place) => place.querySelector('.q-field--error, button.fault'))
  const field = faults.find(Boolean)
  const control = field?.closest('button') ?? field?.querySelector<HTMLElement>('input, textarea, button')
  control?.focus({ preventScroll: true })
  field?.scrollIntoView({ block: 'center', behavior: 'smooth' })
}
