import { readRecord } from '@/platform/storage'
import { flowId } from './address'
import type { Shell } from './shell'

const CHECK_EVERY = 1000

/** Counts a screen's session down and asks how to go on when it is over. Gives the way to stop. */
export function countSession(shell: Shell, minutes: number, onTick?: (remaining: number) => void) {
  const end = shell.platform.now().getTime() + minutes * 60_000
  const check = () => {
    const remaining = Math.max(0, end - shell.platform.now().getTime())
    onTick?.(remaining)
    if (remaining > 0) return
    clearInterval(timer)
    void ShowSessionconfirmation(shell)
  }
  const timer = setInterval(check, CHECK_EVERY)
  return () => clearInterval(timer)
}

/** Offers fresh results or the way home. The server may have words of its own. */
export async function ShowSessionconfirmation(shell: Shell, text = '') {
  const goOn = await shell.dialogs.ask({
    title: 'Your session has expired',
    text: text || 'Fares and seats may have changed since your search.',
    ok: 'Search again',
    cancel: 'Go to home',
    kind: 'session',
  })
  if (!goOn) return shell.LoadPage('home')
  if (shell.screenName === 'flights') return shell.reload()
  const stored = readRecord<{ QueryString?: string }>(shell.platform.local, `FO_${flowId(shell.href)}`)
  if (stored?.QueryString) shell.LoadPage(`flights/${stored.QueryString}`)
}
