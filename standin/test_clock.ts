import { afterEach, vi } from 'vitest'

/** Every test begins at the same time of the same day. */
const setClock = () => void vi.setSystemTime('2027-01-10T12:00:00')
setClock()
afterEach(() => {
  vi.useRealTimers()
  setClock()
})
