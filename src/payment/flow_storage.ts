import type { Platform } from '@/platform/platform'
import type { KeyStore } from '@/platform/storage'
import { clearOrders, isOrderKept } from './orders'
import { paymentFlows, type FlowName, type PaymentFlow } from './payment_flows'

/**
 * Forgets the searches and bookings that were left, as every new beginning does. One whose order is open stays until its
 * outcome has been told: the traveller may have paid, or still can.
 */
export function ClearOldStorage({ local, run, now }: Pick<Platform, 'local' | 'run' | 'now'>) {
  const time = now().getTime()
  clearOrders(local, time)
  for (const store of [local, run]) {
    clearFlows(store, (processId) => isOrderKept(local, processId, time))
    for (const { lastKeys = [] } of Object.values<PaymentFlow>(paymentFlows))
      for (const key of lastKeys) store.remove(key)
  }
}

/** Removes the records of one product's flows, or of all, but those to keep. */
export function clearFlows(store: KeyStore, keep: (processId: string) => boolean, only?: FlowName) {
  const flows = only ? [paymentFlows[only]] : Object.values(paymentFlows)
  const flowKeys = flows.flatMap((flow: PaymentFlow) => flow.keys ?? [])
  for (const key of store.keys()) {
    const start = flowKeys.find((flowKey) => key.startsWith(flowKey))
    if (start && !keep(key.slice(start.length))) store.remove(key)
  }
}
