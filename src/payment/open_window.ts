import type { BrowserWindow } from '@/platform/phone_bridge'
import type { Shell } from '@/shell/shell'

let PginAppBrowser: BrowserWindow | null = null

/** The payment window while one is open. */
export const openPaymentWindow = () => PginAppBrowser

export function holdPaymentWindow(opened: BrowserWindow) {
  PginAppBrowser = opened
  opened.on('exit', () => (PginAppBrowser = null))
}

/** Until it is released, the back key asks whether to give up the payment that is under way. */
export function holdBackKey(shell: Shell) {
  const { root, dialogs } = shell
  const text = 'Are you sure you want to cancel this payment?'
  const release = shell.onBack(async () => {
    // Nothing can be cancelled any more; the check that is under way ends soon.
    if (root.paying === 'received') return
    if (!(await dialogs.ask({ text, ok: 'Yes', cancel: 'No' }))) return
    if (PginAppBrowser) return PginAppBrowser.close()
    if (root.paying !== 'begun') return
    release()
    shell.goBack()
  })
  return release
}
