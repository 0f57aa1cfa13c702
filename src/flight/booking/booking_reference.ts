import type { KeyStore } from '@/platform/storage'

/** The agency's references of a blocked booking and of its insurance; empty as long as there are none. */

const keyOf = (processId: string) => `BookingRefNo_${processId}`
const insuranceKeyOf = (processId: string) => `InsBookingRefNo_${processId}`

export const readBookingRef = (local: KeyStore, processId: string) => local.read(keyOf(processId)) ?? ''

export const writeBookingRef = (local: KeyStore, processId: string, reference: string) =>
  local.write(keyOf(processId), reference)

export const forgetBookingRef = (local: KeyStore, processId: string) => local.remove(keyOf(processId))

export const readInsuranceRef = (local: KeyStore, processId: string) =>
  local.read(insuranceKeyOf(processId)) ?? ''

export const writeInsuranceRef = (local: KeyStore, processId: string, reference: string) =>
  local.write(insuranceKeyOf(processId), reference)
