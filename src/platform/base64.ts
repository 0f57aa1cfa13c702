/**
 * Turns bytes or text into Base64 and back, taking text through UTF-8 because btoa refuses
 * characters above 255.
 */
export function toBase64(bytes: Uint8Array): string {
  let binary = ''
  // Spreading a large array into one call can exceed the engine's argument limit.
  for (let start = 0; start < bytes.length; start += 0x8000)
    binary += String.fromCharCode(...bytes.subarray(start, start + 0x8000))
  return btoa(binary)
}

export function fromBase64(text: string): Uint8Array {
  return Uint8Array.from(atob(text), (character) => character.charCodeAt(0))
}

export const textToBase64 = (text: string) => toBase64(new TextEncoder().encode(text))
export const base64ToText = (text: string) => new TextDecoder().decode(fromBase64(text))
