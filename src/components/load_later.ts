import { promiseTimeout } from '@vueuse/core'
import { Notify } from 'quasar'
import { defineAsyncComponent, type AsyncComponentLoader, type Component } from 'vue'
import { CL } from '@/localisation/localisation'
import { unlessLeft } from '@/platform/unless_left'

/** Milliseconds until what got no connection is asked for again. */
const PAUSE = 1000

/** How many parts wait for a connection; one notice speaks for all of them. */
let waiting = 0
let endNotice = () => {}

/**
 * A step, sheet or dialog whose code is loaded when it is first wanted, and what stands there `meanwhile`. Without a
 * connection that is said, and it comes as soon as there is one.
 */
export const loadLater = <T extends Component>(load: AsyncComponentLoader<T>, meanwhile?: Component) =>
  defineAsyncComponent<T>({
    loader: () => unlessLeft(load()).catch(() => loadOnceConnected(load)),
    loadingComponent: meanwhile,
    delay: 100,
  })

async function loadOnceConnected<T>(load: () => Promise<T>): Promise<T> {
  if (!waiting++)
    endNotice = Notify.create({
      message: CL('There is no connection. What you have opened comes as soon as there is one.'),
      color: 'negative',
      position: 'top',
      timeout: 0,
    })
  for (;;) {
    await promiseTimeout(PAUSE)
    const loaded = await load().catch(() => undefined)
    if (!loaded) continue
    if (!--waiting) endNotice()
    return loaded
  }
}
