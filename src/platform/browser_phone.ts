import type { PhoneBridge } from './phone_bridge'

/** A phone for clients that run in a browser: the same bridge, with the browser's own means behind it. */
export function createBrowserPhone(): PhoneBridge {
  return {
    ready: Promise.resolve(),
    on: () => () => {},
    statusBar: { overlaysWebView: () => {}, backgroundColor: () => {} },
    openWindow: (address) => {
      window.open(address, '_blank', 'noopener')
      return { on: () => () => {}, executeScript: () => Promise.resolve(undefined), close: () => {} }
    },
    openStorePage: () => {},
    exitApp: () => {},
    saveFile: () => Promise.resolve(),
    share: () => Promise.resolve(),
  }
}
