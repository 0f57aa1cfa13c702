import { promiseTimeout } from '@vueuse/core'
import { Notify } from 'quasar'
import { computed, defineAsyncComponent, ref, type AsyncComponentLoader, type Component } from 'vue'
import { CL } from '@/localisation/localisation'
import { unlessLeft } from '@/platform/unless_left'

/** Milliseconds until what got no connection is asked for again. */
const PAUSE = 1000

/** How many parts wait for a connection; one notice speaks for all of them. */
const waiting = ref(0)
let endNotice = () => {}

/** Something that was opened isn't there yet: nobody goes on past what they have not seen. */
export const isIncomplete = computed(() => waiting.value > 0)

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
  if (!waiting.value++)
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
    if (!--waiting.value) endNotice()
    return loaded
  }
}
