import type { Config } from '@/shell/config'
import type { Gateway } from '../payment_modes'

/** Milliseconds. Nobody who wants to pay waits longer for a checkout. */
const LOADED_WITHIN = 30_000

const loading = new Map<string, Promise<void>>()

/** Loads a gateway's own checkout into the page, once; rejects when it cannot be had. */
export function loadCheckout(config: Config, gateway: Gateway | undefined, logo = ''): Promise<void> {
  const { CardScript, HostedScript, WebScript } = config.Checkouts
  // The phone app has a card checkout of its own.
  if (gateway === 'card' && config.ChannelId !== '4') return loadScript(CardScript)
  if (gateway === 'web') return loadScript(WebScript)
  if (gateway === 'hosted')
    return loadScript(HostedScript, { id: 'bolt', 'bolt-logo': logo, color: '#227af8' })
  return Promise.resolve()
}

function loadScript(address: string, attributes: Record<string, string> = {}): Promise<void> {
  const begun = loading.get(address)
  if (begun) return begun
  const script = document.createElement('script')
  const loaded = new Promise<void>((resolve, reject) => {
    script.addEventListener('load', () => resolve())
    script.addEventListener('error', reject)
    setTimeout(reject, LOADED_WITHIN)
  }).catch(() => {
    // The next attempt may have a connection.
    loading.delete(address)
    script.remove()
    throw new Error(`Not loaded: ${address}`)
  })
  for (const [name, value] of Object.entries(attributes)) script.setAttribute(name, value)
  script.src = address
  document.head.append(script)
  loading.set(address, loaded)
  return loaded
}
