import { button, closeTopPanel, element, FrameWindow } from './browser_window'
import type { PhoneBridge } from './phone_bridge'
import { isWebAddress } from './web_address'

/**
 * A phone for clients that run in a browser: the same bridge, with the browser's own means behind it.
 * The Escape key is the phone's back key. Its captions are the phone's own, not texts of the client.
 */
export function createBrowserPhone(): PhoneBridge {
  let pressBack = () => {}
  // Kept here, since the client sends its new windows to the phone later.
  const openTab = window.open.bind(window)
  const statusBar = element('div', 'phone-status-bar')
  document.body.append(statusBar)

  const pressKey = (event: KeyboardEvent) => {
    // The browser itself closes its own dialogs on this key.
    if (event.key !== 'Escape' || document.querySelector('dialog[open]')) return
    event.stopImmediatePropagation()
    if (!closeTopPanel()) pressBack()
  }
  // Before the page, which never sees a phone's back key.
  window.addEventListener('keydown', pressKey, { capture: true })

  return {
    ready: Promise.resolve(),
    onBackKey: (handler) => void (pressBack = handler),
    statusBar: {
      overlaysWebView: (overlay) => (statusBar.hidden = overlay),
      backgroundColor: (color) => (statusBar.style.background = color),
    },
    openWindow: (address, options = {}) => {
      const target = new URL(address, window.location.href).href
      if (!isWebAddress(target)) throw new TypeError(`Not a web address: ${address}`)
      return new FrameWindow(target, options, (page) => openTab(page, '_blank', 'noopener'))
    },
    ask: askOverAll,
    openCardCheckout: async (options) => (await import('./browser_checkout')).openBrowserCheckout(options),
    openStorePage: (address) => void openTab(address, '_blank', 'noopener'),
    exitApp: () => {
      window.close()
      const end = element('div', 'phone-end', 'You have left the app.')
      end.append(button('Open it again', () => window.location.reload()))
      document.body.append(end)
    },
    saveFile: (_folder, name, content) => Promise.resolve(download(name, content)),
    share: shareFile,
    print: printPage,
  }
}

function askOverAll(question: string, yes: string, no: string): Promise<boolean> {
  return new Promise((resolve) => {
    const dialog = element('dialog', 'phone-question', question)
    dialog.append(
      button(yes, () => dialog.close('yes')),
      button(no, () => dialog.close()),
    )
    dialog.addEventListener('close', () => {
      dialog.remove()
      resolve(dialog.returnValue === 'yes')
    })
    document.body.append(dialog)
    dialog.showModal()
  })
}

/** From a hidden frame where no script runs. */
function printPage(page: string) {
  document.getElementById('PrintFrame')?.remove()
  const frame = element('iframe', '')
  frame.id = 'PrintFrame'
  frame.ariaHidden = 'true'
  frame.style.cssText = 'position:fixed;width:0;height:0;border:0'
  frame.setAttribute('sandbox', 'allow-same-origin allow-modals')
  frame.srcdoc = page
  frame.addEventListener('load', () => frame.contentWindow?.print())
  document.body.append(frame)
}

function download(name: string, content: Blob) {
  const link = element('a', '')
  link.href = URL.createObjectURL(content)
  link.download = name
  link.click()
  // The browser reads the address after this task.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}

/** The browser's share sheet, or a download where it has none. */
async function shareFile(subject: string, address: string) {
  const content = await (await fetch(address)).blob()
  const file = new File([content], `${subject}.${content.type.split('/')[1]}`, { type: content.type })
  const message = { title: subject, files: [file] }
  if (!navigator.canShare?.(message)) return download(file.name, file)
  try {
    await navigator.share(message)
  } catch (error) {
    // Closing the sheet is an answer too; anything else must not lose the file.
    if ((error as Error).name !== 'AbortError') download(file.name, file)
  }
}
