import { decrypt, encrypt } from '@/platform/cipher'
import { parseJson } from '@/platform/storage'
import type { Shell } from './shell'

/** Enciphers a text, or any other value as its JSON, with the key shared with the booking server. */
export const Data_ECode = ({ Config }: Shell, value: unknown): string =>
  encrypt(typeof value === 'string' ? value : JSON.stringify(value), Config.CipherKey)

/** The record in a text that the booking server enciphered; nothing when it can't be read. */
export function Data_Code<T>({ Config }: Shell, cipherText: string): T | null {
  try {
    return parseJson<T>(decrypt(cipherText, Config.CipherKey))
  } catch {
    return null
  }
}
