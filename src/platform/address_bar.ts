import { promiseTimeout } from '@vueuse/core'
import { postedForm } from './post_form'
import { leavePage } from './unless_left'

/** The client's own address. Opening one always starts the client afresh, also when it is the open one. */
export interface AddressBar {
  href(): string
  /**
   * Opens an address, one that wants fields as a posted form: throws where that must not be. Ends with the page that it
   * was called on, which never hears of it.
   */
  open(address: string, post?: Record<string, unknown>): Promise<void>
  /** Writes the address that leads to what is already on show, without a fresh start. */
  replace(address: string): void
}

/** Milliseconds until an address that was out of reach is tried again, and in which an answer counts. */
const PAUSE = 1000
const ANSWERED_WITHIN = 10_000

export function webAddressBar(): AddressBar {
  /** Without a connection the browser's own error page would take the client's place. One that was lost may go again. */
  let isDoubtful = !navigator.onLine
  window.addEventListener('offline', () => (isDoubtful = true))
  let isWaiting = false

  async function leave(address: string, go: () => void) {
    // What was opened first may tell of a payment: nothing that this page still does takes its place.
    if (isWaiting) return
    if (isDoubtful) {
      isWaiting = true
      const reached = reach(address)
      leavePage(reached)
      await reached
      isWaiting = false
      isDoubtful = false
    }
    leavePage()
    go()
  }

  return {
    href: () => window.location.href,
    open: (address, post) => {
      const openHere = () => {
        window.location.assign(address)
        if (address.startsWith('#')) window.location.reload()
      }
      void leave(address, post ? postedForm(address, post) : openHere)
      return new Promise(() => {})
    },
    replace: (address) => window.history.replaceState(window.history.state, '', address),
  }
}

/** Waits until there is a way to the address. Outside the client its site is asked: the address itself may count once. */
async function reach(address: string) {
  const { origin } = new URL(address, window.location.href)
  const ask = () =>
    origin === window.location.origin
      ? window.reachClient()
      : fetch(origin, { mode: 'no-cors', cache: 'no-store' })
  const isReached = () =>
    Promise.race([ask(), promiseTimeout(ANSWERED_WITHIN, true)]).then(
      () => true,
      () => false,
    )
  while (!(await isReached())) await promiseTimeout(PAUSE)
}

/** Remembers what was opened, for tests. */
export function memoryAddressBar(href = 'https://app.example/index.html'): AddressBar & { opened: string[] } {
  let current = href
  const opened: string[] = []
  return {
    opened,
    href: () => current,
    open: async (address) => {
      opened.push(address)
      current = new URL(address, current).href
    },
    replace: (address) => void (current = new URL(address, current).href),
  }
}
