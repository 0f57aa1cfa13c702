/** The parts of the client's address that screens read. The screen path stands behind "#". */

/** "/flights/origin=DEL&…", as written in the address: nothing is decoded. */
export function screenPath(href: string): string {
  const hash = href.indexOf('#')
  const path = hash < 0 ? '' : href.slice(hash + 1)
  return path.startsWith('/') ? path : `/${path}`
}

/** The first piece of the screen path in lower case: "flights", "flightbooking", "" for home. */
export function screenName(href: string): string {
  return (screenPath(href).split(/[/?]/)[1] ?? '').toLowerCase()
}

/** What follows the screen's name, as written: the results query, "refno=…", a link's hash. */
export function screenParameter(href: string): string {
  return /^\/[^/?]*\/(.*)/s.exec(screenPath(href))?.[1] ?? ''
}

/**
 * A named parameter of the address: its name follows "?" or "&" and is compared without regard to letter
 * case; the value keeps its letters. Nothing when it is absent.
 */
export function addressParameter(href: string, name: string): string | null {
  const wanted = name.toLowerCase()
  for (const piece of href.split(/[?&]/).slice(1)) {
    const [pair = ''] = piece.split('#')
    const equals = pair.indexOf('=')
    const key = equals < 0 ? pair : pair.slice(0, equals)
    if (key.toLowerCase() === wanted) return equals < 0 ? '' : decodeValue(pair.slice(equals + 1))
  }
  return null
}

/** Looks the name up in the lower-cased address: the value comes back in lower case. */
export function GetURLParameter(href: string, name: string): string | null {
  return name === name.toLowerCase() ? addressParameter(href.toLowerCase(), name) : null
}

/** The text after the last "name=" of the address; the whole address without one. */
export function GetParameterByName(href: string, name: string): string {
  const at = href.lastIndexOf(`${name}=`)
  return at < 0 ? href : href.slice(at + name.length + 1)
}

/** The process id that a flow's address carries after "refno=", or nothing. */
export function flowId(href: string): string | null {
  if (!href.includes('refno=')) return null
  return GetParameterByName(href, 'refno').split(/[?&#/]/)[0] || null
}

const SOURCES = new Map([
  ['travolic', '4'],
  ['jetcost', '5'],
  ['tsz', '7'],
])
const MARKS: [texts: string[], type: number][] = [
  [['skyscanner_redirectid'], 0],
  [['wego_click_id'], 1],
  [['kayakclickid'], 2],
  [['adult', 'flightnumber', 'slice'], 6],
]

/** The meta-search partner whose link the traveller came by, as the server knows it: some by a text, some by a number. */
export function MetaURLType(href: string): string | number {
  const address = href.toLowerCase()
  const marked = MARKS.find(([texts]) => texts.every((text) => address.includes(text)))
  return SOURCES.get(GetURLParameter(href, 'utm_source') ?? '') ?? marked?.[1] ?? 3
}

function decodeValue(value: string): string {
  try {
    return decodeURIComponent(value.replaceAll('+', ' '))
  } catch {
    return value
  }
}
