import { leavePage } from './unless_left'

/** The client's own address. Opening one always starts the client afresh, also when it is the open one. */
export interface AddressBar {
  href(): string
  open(address: string): void
  /** Writes the address that leads to what is already on show, without a fresh start. */
  replace(address: string): void
}

export const webAddressBar: AddressBar = {
  href: () => window.location.href,
  open: (address) => {
    leavePage()
    window.location.assign(address)
    if (address.startsWith('#')) window.location.reload()
  },
  replace: (address) => window.history.replaceState(window.history.state, '', address),
}

/** The page that is open, from the start. */
export function reloadPage() {
  leavePage()
  window.location.reload()
}

/** Remembers what was opened, for tests. */
export function memoryAddressBar(href = 'https://app.example/index.html'): AddressBar & { opened: string[] } {
  let current = href
  const opened: string[] = []
  return {
    opened,
    href: () => current,
    open: (address) => {
      opened.push(address)
      current = new URL(address, current).href
    },
    replace: (address) => void (current = new URL(address, current).href),
  }
}
