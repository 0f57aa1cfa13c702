import type { KeyStore } from '@/platform/storage'

/** The agency's reference of a blocked booking; empty as long as nothing is blocked. */

const keyOf = (processId: string) => `BookingRefNo_${processId}`

export const readBookingRef = (local: KeyStore, processId: string) => local.read(keyOf(processId)) ?? ''

export const writeBookingRef = (local: KeyStore, processId: string, reference: string) =>
  local.write(keyOf(processId), reference)
