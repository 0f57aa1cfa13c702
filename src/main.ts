import { createBrowserPhone } from '@browser_phone'
import { startClient } from './start'

// Without its screen the client has no dialogs of its own to say so.
startClient(window.phoneBridge ?? createBrowserPhone()).catch(() => window.alert('Please Try Again'))
