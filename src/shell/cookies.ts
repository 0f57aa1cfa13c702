import type { CookieJar } from '@/platform/cookies'

const DAY = 86_400_000

/** The value of a cookie as stored; the empty text without one. */
export function getCCookie(cookies: CookieJar, name: string): string {
  const pair = cookies
    .all()
    .split(/;\s*/)
    .find((text) => text.startsWith(`${name}=`))
  return pair?.slice(name.length + 1) ?? ''
}

/** Writes a cookie of the whole site for that many days. */
export function setCCookie(cookies: CookieJar, host: string, name: string, value: string, days: number) {
  const expires = new Date(Date.now() + days * DAY).toUTCString()
  cookies.write(`${name}=${value};expires=${expires};domain=${host.replace('www', '')};path=/`)
}

/** The same for a text with any letters; one that was written as it is can be read, too. */
export function readCookieText(cookies: CookieJar, name: string): string {
  const value = getCCookie(cookies, name)
  try {
    return decodeURIComponent(value)
  } catch {
    return value
  }
}

/** Keeps a text for that many days; only what a cookie cannot hold takes more room. */
export function writeCookieText(cookies: CookieJar, name: string, text: string, days: number) {
  const expires = new Date(Date.now() + days * DAY).toUTCString()
  cookies.write(`${name}=${text.replace(/[^!-~]|[%;]/gu, encodeURIComponent)};expires=${expires}`)
}

export function DeleteCCookie(cookies: CookieJar, name: string) {
  cookies.write(`${name}=;expires=Thu, 01 Jan 1970 00:00:01 GMT`)
}
