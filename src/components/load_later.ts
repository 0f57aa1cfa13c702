import { promiseTimeout, until } from '@vueuse/core'
import { Notify } from 'quasar'
import {
  computed,
  defineAsyncComponent,
  defineComponent,
  h,
  onUnmounted,
  ref,
  watch,
  type AsyncComponentLoader,
  type Component,
} from 'vue'
import { CL } from '@/localisation/localisation'
import { unlessLeft } from '@/platform/unless_left'

/** Milliseconds until what got no connection is asked for again. */
const PAUSE = 1000

/** Places on the screen whose part is still on its way. */
const gaps = ref(0)
/** Parts that got no connection, on the screen or not. */
const lost = ref(0)

/** Something that was opened isn't there yet: nobody goes on past what they have not seen. */
export const isIncomplete = computed(() => gaps.value > 0)

/**
 * A step, sheet or dialog whose code is loaded when it is first wanted, and what stands there `meanwhile`. Without a
 * connection that is said, and it comes as soon as there is one.
 */
export const loadLater = <T extends Component>(load: AsyncComponentLoader<T>, meanwhile?: Component) =>
  defineAsyncComponent<T>({
    loader: () => unlessLeft(load()).catch(() => loadOnceConnected(load)),
    loadingComponent: gapWith(meanwhile),
    delay: 100,
  })

const gapWith = (meanwhile?: Component) =>
  defineComponent(() => {
    gaps.value++
    onUnmounted(() => gaps.value--)
    return () => meanwhile && h(meanwhile)
  })

async function loadOnceConnected<T>(load: () => Promise<T>): Promise<T> {
  lost.value++
  for (;;) {
    await promiseTimeout(PAUSE)
    // Nobody waits for what was closed again.
    await until(isIncomplete).toBe(true)
    const loaded = await load().catch(() => undefined)
    if (!loaded) continue
    lost.value--
    return loaded
  }
}

/** One notice speaks for all of them. */
let endNotice = () => {}
watch(
  () => isIncomplete.value && lost.value > 0,
  (isWaiting) => {
    endNotice()
    if (isWaiting)
      endNotice = Notify.create({
        message: CL('There is no connection. What you have opened comes as soon as there is one.'),
        color: 'negative',
        position: 'top',
        timeout: 0,
      })
  },
)
