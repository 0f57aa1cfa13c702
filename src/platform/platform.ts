import { memoryAddressBar, webAddressBar, type AddressBar } from './address_bar'
import { aloneOnPhone } from './alone'
import { memoryCookies, webCookies, type CookieJar } from './cookies'
import type { PhoneBridge } from './phone_bridge'
import { memoryStore, webStore, type KeyStore } from './storage'
import { unlessLeft } from './unless_left'

/** Everything outside the client, handed to the shell at start. */
export interface Platform {
  address: AddressBar
  /** Kept until it is removed. */
  local: KeyStore
  /** Kept until the app ends. */
  run: KeyStore
  cookies: CookieJar
  phone: PhoneBridge
  alone: typeof aloneOnPhone
  fetch: typeof fetch
  /** Nothing that is sent now leaves the phone. */
  isOffline(): boolean
  unlessLeft: typeof unlessLeft
  now(): Date
}

export function webPlatform(phone: PhoneBridge): Platform {
  return {
    address: webAddressBar(),
    local: webStore(() => window.localStorage),
    run: webStore(() => window.sessionStorage),
    cookies: webCookies,
    phone,
    alone: aloneOnPhone,
    fetch: (...request) => window.fetch(...request),
    isOffline: () => !navigator.onLine,
    unlessLeft,
    now: () => new Date(),
  }
}

/** A platform in memory; tests replace the members they are about. */
export function memoryPlatform(members: Partial<Platform> & Pick<Platform, 'phone' | 'fetch'>): Platform {
  return {
    address: memoryAddressBar(),
    local: memoryStore(),
    run: memoryStore(),
    cookies: memoryCookies(),
    alone: (_, action) => action(),
    isOffline: () => false,
    unlessLeft: (answer) => answer,
    now: () => new Date(),
    ...members,
  }
}
