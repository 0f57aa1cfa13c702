import { useIntervalFn } from '@vueuse/core'
import { readonly, ref } from 'vue'
import { screenDate } from './dates'
import { useShell } from './shell'

/** Today as "DD/MM/YYYY", for what may stay open over midnight. */
export function useToday() {
  const { platform } = useShell()
  const today = ref(screenDate(platform.now()))
  useIntervalFn(() => (today.value = screenDate(platform.now())), 1000)
  return readonly(today)
}
