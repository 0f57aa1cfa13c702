import { createBrowserPhone } from '@browser_phone'
import { unlessLeft } from './platform/unless_left'
import { startClient } from './start'

// What stands there already tells why this phone can't start it.
if (!document.querySelector('#app > *'))
  unlessLeft(startClient(window.phoneBridge ?? createBrowserPhone())).catch((error) => {
    // Without its screen the client has no dialogs of its own to say so.
    window.startFailed()
    throw error
  })
