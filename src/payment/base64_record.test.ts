/*
 * Pins down the format of payment records in both directions, including the fallbacks for bytes
 * that are not UTF-8 and for text that is not Base64.
 */
import { expect, test } from 'vitest'
import { decodeRecord, encodeRecord } from './base64_record'

test('texts of Latin letters travel byte for byte, all others as the same record', () => {
  const latin = JSON.stringify({ name: 'José', sum: 12.5 })
  expect(encodeRecord(latin)).toBe(btoa(latin))
  const any = { name: 'மீரா محمد', note: '₹ 😀' }
  expect(JSON.parse(atob(encodeRecord(JSON.stringify(any))))).toEqual(any)
})

test('records are read as the client and as servers write them', () => {
  const text = '{"name":"José ₹"}'
  const written = btoa(String.fromCharCode(...new TextEncoder().encode(text)))
  expect(decodeRecord(written)).toBe(text)
  // Here é is the single byte E9, which is no UTF-8 before a quote, so the Latin-1 reading is
  // kept.
  expect(decodeRecord(btoa('{"name":"José"}'))).toBe('{"name":"José"}')
  expect(decodeRecord('no Base64!')).toBe('')
})
