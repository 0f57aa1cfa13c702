import { watch } from 'vue'

/** The field that a controller wants the next letter in; a new record asks again. */
export interface WantedFocus {
  field: string
}

/** Gives the field of that element id the focus once it is drawn. */
export function followFocus(wanted: () => WantedFocus | null) {
  watch(wanted, (focus) => focus && document.getElementById(focus.field)?.focus(), { flush: 'post' })
}
