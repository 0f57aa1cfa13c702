import type { Shell } from './shell'

/** The site's own base, put before its addresses and actions; empty on the phone. */
export function GetPath({ Config, href }: Shell): string {
  if (Config.ChannelId === '4' && !Config.DebugMode) return ''
  return `${new URL(href).origin}/`
}

/** The whole address of a screen: on the phone its path stands behind "#". */
export const screenAddress = (shell: Shell, path: string) =>
  (shell.Config.ChannelId === '4' ? '#' : GetPath(shell)) + path
