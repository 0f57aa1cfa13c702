import { promiseTimeout } from '@vueuse/core'
import { postedForm } from './post_form'
import { leavePage } from './unless_left'

/** The client's own address. Opening one always starts the client afresh, also when it is the open one. */
export interface AddressBar {
  href(): string
  /**
   * Opens an address, one that wants fields as a posted form: throws where that must not be. Ends with the page that it
   * was called on, or tells a while later that this one has stayed.
   */
  open(address: string, post?: Record<string, unknown>): Promise<'stayed' | void>
  /** Writes the address that leads to what is already on show, without a fresh start. */
  replace(address: string): void
}

/** Milliseconds until an address that was out of reach is tried again, after a failure and without an answer. */
const PAUSE = 1000
const ANSWERED_WITHIN = 10_000
/** Milliseconds for which another site is asked while the phone is connected: some answer nobody but their own pages. */
const ASKED_FOR = 15_000
/** Milliseconds after which a page that is still there can be used again: the next one could not be had. */
const GONE_WITHIN = 30_000
/** The same for a posted form, which may tell of a payment: a slow server is not interrupted. */
const POSTED_WITHIN = 120_000

export function webAddressBar(): AddressBar {
  /** Without a connection the browser's own error page would take the client's place. One that was lost may go again. */
  let isDoubtful = !navigator.onLine
  window.addEventListener('offline', () => (isDoubtful = true))
  /** The end of what waits for a connection. */
  let waiting: Promise<unknown> | null = null

  async function leave(address: string, go: () => void, goneWithin: number) {
    // What was opened first may tell of a payment: nothing that this page still does takes its place.
    if (waiting) return void (await waiting)
    const gone = leaveOnceReached(address, go, goneWithin)
    if (isDoubtful) waiting = gone
    return gone
  }

  async function leaveOnceReached(address: string, go: () => void, goneWithin: number) {
    if (isDoubtful) {
      const reached = reach(address)
      leavePage(reached)
      await reached
      waiting = null
      isDoubtful = false
    }
    leavePage()
    go()
    await promiseTimeout(goneWithin)
    return 'stayed' as const
  }

  return {
    href: () => window.location.href,
    open: (address, post) => {
      const openHere = () => {
        window.location.assign(address)
        if (address.startsWith('#')) window.location.reload()
      }
      if (post) return leave(address, postedForm(address, post), POSTED_WITHIN)
      return leave(address, openHere, GONE_WITHIN)
    },
    replace: (address) => window.history.replaceState(window.history.state, '', address),
  }
}

/** Waits until there is a way to the address. Outside the client its site is asked: the address itself may count once. */
async function reach(address: string) {
  const { origin } = new URL(address, window.location.href)
  const isOwn = origin === window.location.origin
  const ask = () => (isOwn ? window.reachClient() : fetch(origin, { mode: 'no-cors', cache: 'no-store' }))
  let isReached = false
  for (let since = Date.now(); ; await promiseTimeout(PAUSE)) {
    const answered = ask().then(
      () => void (isReached = true),
      () => {},
    )
    await Promise.race([answered, promiseTimeout(ANSWERED_WITHIN)])
    // On a slow line it may be the answer to an earlier try.
    if (isReached) return
    if (isOwn || !navigator.onLine) since = Date.now()
    else if (Date.now() - since >= ASKED_FOR) return
  }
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
