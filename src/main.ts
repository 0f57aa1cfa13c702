import { createBrowserPhone } from '@browser_phone'
import { unlessLeft } from './platform/unless_left'
import { startClient } from './start'

// Without its screen the client has no dialogs of its own to say so.
unlessLeft(startClient(window.phoneBridge ?? createBrowserPhone())).catch(async () => {
  window.alert('Please Try Again')
  // Without a connection the page itself would get lost, too.
  if (!navigator.onLine) await new Promise((resolve) => window.addEventListener('online', resolve))
  window.location.reload()
})
