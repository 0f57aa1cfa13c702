import type { Shell } from './shell'

const CHECK_EVERY = 1000

/** Counts a screen's session down and asks how to go on when it is over. Gives the way to stop. */
export function countSession(shell: Shell, minutes: number, searchAgain: Shell['searchAgain']) {
  shell.searchAgain = searchAgain
  const end = shell.platform.now().getTime() + minutes * 60_000
  const timer = setInterval(() => {
    if (shell.platform.now().getTime() < end) return
    clearInterval(timer)
    void ShowSessionconfirmation(shell)
  }, CHECK_EVERY)
  return () => clearInterval(timer)
}

/** Offers fresh results, where a search led here, or the way home. The server may have words of its own. */
export async function ShowSessionconfirmation(shell: Shell, text = '') {
  const { searchAgain } = shell
  const outdated = searchAgain
    ? 'Fares and seats may have changed since your search.'
    : 'What you see here may be out of date.'
  const goOn = await shell.dialogs.ask({
    title: 'Your session has expired',
    text: text || outdated,
    ok: searchAgain ? 'Search again' : 'Stay here',
    cancel: 'Go to home',
    kind: 'session',
  })
  if (goOn) searchAgain?.()
  else shell.LoadPage('home')
}
