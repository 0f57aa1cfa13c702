import type { PhoneBridge } from './phone_bridge'
import { isWebAddress } from './web_address'

const WITHIN = ['_self', '_parent', '_top']

/**
 * From now on every address that the client opens in a new window, by script or by link, opens in the
 * phone's in-app browser. Addresses that are not of the web stay closed, but for those of the dialler and mail.
 */
export function sendNewWindowsTo(phone: PhoneBridge) {
  const openHere = window.open.bind(window)
  window.open = (address, target, features) => {
    if (target && WITHIN.includes(target)) return openHere(address, target, features)
    openOutside(phone, String(address ?? ''))
    return null
  }
  document.addEventListener('click', (event) => {
    const link = (event.target as Element | null)?.closest?.('a[target=_blank]')
    if (!(link instanceof HTMLAnchorElement) || /^(tel|mailto|sms):/.test(link.href)) return
    event.preventDefault()
    openOutside(phone, link.href)
  })
}

function openOutside(phone: PhoneBridge, address: string) {
  const target = new URL(address, window.location.href).href
  if (isWebAddress(target)) phone.openWindow(target)
}
