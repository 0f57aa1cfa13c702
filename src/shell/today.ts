import { useIntervalFn } from '@vueuse/core'
import { readonly, ref, watch } from 'vue'
import { screenDate } from './dates'
import { useShell } from './shell'

/** Today as "DD/MM/YYYY", for what may stay open over midnight. */
export function useToday() {
  const { platform } = useShell()
  const today = ref(screenDate(platform.now()))
  useIntervalFn(() => (today.value = screenDate(platform.now())), 1000)
  return readonly(today)
}

/** The same for a form, in which no day stays chosen that has passed. */
export function followToday(form: { followToday(): void }) {
  const today = useToday()
  watch(today, () => form.followToday(), { immediate: true })
  return today
}
