/** The web view's cookies as one text to read and single cookies to write. */
export interface CookieJar {
  all(): string
  write(cookie: string): void
}

export const webCookies: CookieJar = {
  all: () => document.cookie,
  // Assigning to `document.cookie` sets this one cookie and leaves the others in place.
  write: (cookie) => void (document.cookie = cookie),
}

export function memoryCookies(content: Record<string, string> = {}): CookieJar {
  const cookies = new Map(Object.entries(content))
  return {
    all: () => [...cookies].map(([name, value]) => `${name}=${value}`).join('; '),
    write: (cookie) => {
      const [pair = '', ...attributes] = cookie.split(';')
      const name = pair.slice(0, pair.indexOf('='))
      const expiry = attributes.find((text) => text.trim().startsWith('expires='))?.split('=')[1]
      // A past date removes the cookie; with none, or one that parses to NaN, it is stored. The
      // value starts after the first "=", so "a=b=c" keeps "b=c" under "a".
      if (expiry && Date.parse(expiry) < Date.now()) cookies.delete(name)
      else cookies.set(name, pair.slice(pair.indexOf('=') + 1))
    },
  }
}
