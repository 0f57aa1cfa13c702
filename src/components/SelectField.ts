import { QSelect } from 'quasar'
import type { GlobalComponents } from 'vue'

const select = QSelect as unknown as { props: Record<string, object> }

/** A `QSelect` whose list opens under its field. By itself it fills a phone's screen with a dialog that has no name. */
export default {
  ...select,
  props: {
    ...select.props,
    behavior: { type: String, default: 'menu' },
    outlined: { type: Boolean, default: true },
  },
} as unknown as GlobalComponents['QSelect']
