import type { BrowserWindow } from '@/platform/phone_bridge'

let PginAppBrowser: BrowserWindow | null = null

/** The payment window while one is open. The back key asks before it closes it: that cancels the payment. */
export const openPaymentWindow = () => PginAppBrowser

export function holdPaymentWindow(opened: BrowserWindow) {
  PginAppBrowser = opened
  opened.on('exit', () => (PginAppBrowser = null))
}
