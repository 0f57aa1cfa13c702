/*
 * Enciphers text with a passphrase as Base64 and reads it back. Both directions derive the same
 * key and vector from the passphrase and the salt, which travels in the output: eight bytes of
 * marker, eight of salt, then the ciphertext.
 */
import { cbc } from '@noble/ciphers/aes.js'
import { md5, sha1 } from '@noble/hashes/legacy.js'
import { bytesToHex, concatBytes, randomBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { fromBase64, toBase64 } from './base64'

const MARKER = utf8ToBytes('Salted__')

/** The symmetric cipher shared with the booking server: OpenSSL's salted form, key derived with MD5. */
export function encrypt(text: string, passphrase: string, salt = randomBytes(8)): string {
  const { key, vector } = deriveKey(passphrase, salt)
  return toBase64(concatBytes(MARKER, salt, cbc(key, vector).encrypt(utf8ToBytes(text))))
}

/** Throws when the text was not enciphered with this passphrase. */
export function decrypt(cipherText: string, passphrase: string): string {
  const bytes = fromBase64(cipherText)
  const { key, vector } = deriveKey(passphrase, bytes.slice(8, 16))
  // A wrong key can by chance leave valid padding; `fatal` then makes bytes that are not UTF-8
  // throw instead of becoming replacement characters.
  return new TextDecoder('utf-8', { fatal: true }).decode(cbc(key, vector).decrypt(bytes.slice(16)))
}

export const sha1Hex = (text: string) => bytesToHex(sha1(utf8ToBytes(text)))

function deriveKey(passphrase: string, salt: Uint8Array) {
  let block = new Uint8Array()
  let derived = new Uint8Array()
  // Each MD5 round gives 16 bytes and feeds the next, so three rounds fill the 48 needed: 32 for
  // the key, 16 for the vector.
  while (derived.length < 48) {
    block = md5(concatBytes(block, utf8ToBytes(passphrase), salt))
    derived = concatBytes(derived, block)
  }
  return { key: derived.slice(0, 32), vector: derived.slice(32, 48) }
}
