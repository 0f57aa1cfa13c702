import { execFileSync, spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']

/**
 * The Chromium for the journeys: the one that CHROMIUM names, else one on the PATH, else Debian's package,
 * which is installed where this runs as root.
 */
export function findChromium(): string {
  const found = process.env.CHROMIUM ?? onPath()
  if (found) return found
  if (process.getuid?.() === 0 && !spawnSync('apt-get', ['--version']).error) {
    execFileSync('apt-get', ['update'], { stdio: 'ignore' })
    execFileSync('apt-get', ['install', '-y', 'chromium', 'fonts-noto-core'], {
      stdio: 'ignore',
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    })
    const installed = onPath()
    if (installed) return installed
  }
  throw new Error('The journeys need Chromium: install it, or name it in the environment variable CHROMIUM')
}

function onPath() {
  const folders = (process.env.PATH ?? '').split(delimiter)
  return folders.flatMap((folder) => NAMES.map((name) => join(folder, name))).find(existsSync)
}
