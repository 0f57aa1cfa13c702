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

export function webAddressBar(): AddressBar {
  return {
    href: () => window.location.href,
    open: (address, post) => {
      const openHere = () => {
        window.location.assign(address)
        if (address.startsWith('#')) window.location.reload()
      }
      const go = post ? postedForm(address, post) : openHere
      leavePage()
      go()
      return new Promise(() => {})
    },
    replace: (address) => window.history.replaceState(window.history.state, '', address),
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
