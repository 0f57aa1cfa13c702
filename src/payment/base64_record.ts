import { toBase64 } from '@/platform/base64'
import { addressParameter } from '@/shell/address'

/** A parameter in Base64, whose "+" stands in the address as it is. */
export const base64Parameter = (href: string, name: string) =>
  addressParameter(href, name)?.replaceAll(' ', '+')

/**
 * Payment records travel as Base64 with one byte per letter. Letters beyond Latin-1 have no such byte, so they
 * are written as the escapes of JSON: the receiver reads the same record.
 */
export function encodeRecord(json: string): string {
  const latin = json.replace(
    /[^\0-\xff]/g,
    (letter) => `\\u${letter.charCodeAt(0).toString(16).padStart(4, '0')}`,
  )
  return toBase64(Uint8Array.from(latin, (letter) => letter.charCodeAt(0)))
}

/** Reads what `encodeRecord` wrote, and UTF-8 as servers write it; the empty text for no Base64. */
export function decodeRecord(text: string): string {
  let binary: string
  try {
    binary = atob(text)
  } catch {
    return ''
  }
  const bytes = Uint8Array.from(binary, (letter) => letter.charCodeAt(0))
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return binary
  }
}
