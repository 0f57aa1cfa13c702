import { promiseTimeout, until } from '@vueuse/core'
import { Notify } from 'quasar'
import {
  computed,
  defineAsyncComponent,
  defineComponent,
  h,
  onUnmounted,
  reactive,
  watch,
  type AsyncComponentLoader,
  type Component,
} from 'vue'
import { CL } from '@/localisation/localisation'
import { unlessLeft } from '@/platform/unless_left'

/** Milliseconds until what got no connection is asked for again. */
const PAUSE = 1000

interface Part {
  /** It got no connection. */
  isLost: boolean
}

/** Places on the screen whose part is still on its way. */
const gaps = reactive(new Set<{ part: Part }>())

/** Something that was opened isn't there yet: nobody goes on past what they have not seen. */
export const isIncomplete = computed(() => gaps.size > 0)

/**
 * A step, sheet or dialog whose code is loaded when it is first wanted, and what stands there `meanwhile`. Without a
 * connection that is said, and it comes as soon as there is one.
 */
export function loadLater<T extends Component>(load: AsyncComponentLoader<T>, meanwhile?: Component) {
  const part = reactive({ isLost: false })
  return defineAsyncComponent<T>({
    loader: () => unlessLeft(load()).catch(() => loadOnceConnected(load, part)),
    loadingComponent: gapOf(part, meanwhile),
    delay: 100,
  })
}

const gapOf = (part: Part, meanwhile?: Component) =>
  defineComponent(() => {
    const gap = { part }
    gaps.add(gap)
    onUnmounted(() => gaps.delete(gap))
    return () => meanwhile && h(meanwhile)
  })

async function loadOnceConnected<T>(load: () => Promise<T>, part: Part): Promise<T> {
  const isWanted = () => [...gaps].some((gap) => gap.part === part)
  for (;;) {
    part.isLost = true
    await promiseTimeout(PAUSE)
    // Nobody waits for what was closed again, and by the time it is opened there may be a connection.
    part.isLost = isWanted()
    await until(isWanted).toBe(true)
    const loaded = await load().catch(() => undefined)
    if (loaded) return loaded
  }
}

/** One notice speaks for all of them. */
let endNotice = () => {}
watch(
  () => [...gaps].some(({ part }) => part.isLost),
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
