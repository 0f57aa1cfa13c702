import type { KeyStore } from '@/platform/storage'

/**
 * The page-flow marker, which all products share: a booking screen opens only when something has been chosen, leads
 * to the result once the traveller has left for a gateway, and a result is shown once.
 */
const KEY = 'PreviousCtrl'

const steps = { search: 'choosing', paymentgateway: 'paying', payment: 'shown' } as const

/** Where the traveller is; nothing when no booking screen may open. */
export const flowStep = (local: KeyStore) => steps[local.read(KEY) as keyof typeof steps] ?? null

/** Another product's booking ends where a new search begins. */
export const clearFlowStep = (local: KeyStore) => local.remove(KEY)

/** Something can be chosen and booked. */
export const markChoosing = (local: KeyStore) => local.write(KEY, 'search')

/** What is paid after a booking has markers of its own, which open nothing. */
export type PayingMarker = 'paymentgateway' | 'RSpayment' | 'Payment_Gateway'

/** The traveller leaves for a gateway. */
export const markPaying = (local: KeyStore, marker: PayingMarker) => local.write(KEY, marker)

/** The result of a booking has been shown. */
export const markShown = (local: KeyStore) => local.write(KEY, 'payment')

/** True for the first screen after a shown result: nothing of that booking may lie under the next one. */
export function leaveResult(local: KeyStore): boolean {
  const isShown = flowStep(local) === 'shown'
  if (isShown) markChoosing(local)
  return isShown
}
