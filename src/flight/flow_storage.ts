import { paymentFlows } from '@/payment/payment_flows'
import { isPaymentOpen } from '@/payment/running_payment'
import type { KeyStore } from '@/platform/storage'
import type { Platform } from '@/platform/platform'
import { DEFENCE_KEY } from './search_form/defence_details'

/** What bookings on their way keep, each under a key that ends in its process id. */
const flowKeys = [
  'AirlineSearchResult_',
  'ChangeFlight_Request_',
  paymentFlows.flight.record(''),
  'BookingRefNo_',
  'InsBookingRefNo_',
  'VI_',
  'VisaResearch_',
]

/** What only the last search and booking keep. */
const lastKeys = [
  'ChangeFlight_Request',
  'lobjTicketingResponse',
  'OngoingDate',
  'SwiperArray',
  'BlockingReq',
  DEFENCE_KEY,
]

/**
 * Forgets the searches and bookings that were left, as every new beginning does. One whose payment has begun
 * stays until its result is final: the traveller may have paid.
 */
export function ClearOldStorage({ local, run }: Pick<Platform, 'local' | 'run'>) {
  for (const store of [local, run]) {
    clearFlows(store, (processId) => isPaymentOpen(local, processId))
    for (const key of lastKeys) store.remove(key)
  }
}

/** Removes the records of all flows but those to keep. */
export function clearFlows(store: KeyStore, keep: (processId: string) => boolean) {
  for (const key of store.keys()) {
    const start = flowKeys.find((flowKey) => key.startsWith(flowKey))
    if (start && !keep(key.slice(start.length))) store.remove(key)
  }
}
