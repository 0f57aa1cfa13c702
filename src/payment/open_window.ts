import { CL } from '@/localisation/localisation'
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
  const { root, platform } = shell
  const release = shell.onBack(async () => {
    // Nothing can be cancelled any more; the check that is under way ends soon.
    if (root.paying === 'received') return
    // A question of the client's own would stand behind the window.
    const question = CL('Are you sure you want to cancel this payment?')
    if (!(await platform.phone.ask(question, CL('Yes'), CL('No')))) return
    if (PginAppBrowser) return PginAppBrowser.close()
    if (root.paying !== 'begun') return
    release()
    shell.goBack()
  })
  return release
}
