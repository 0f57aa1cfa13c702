import { startClient } from './start'

// Without its screen the client has no dialogs of its own to say so.
startClient().catch(() => window.alert('Please Try Again'))
