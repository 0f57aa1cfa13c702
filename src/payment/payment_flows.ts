import type { Shell } from '@/shell/shell'
import { screenAddress } from '@/shell/site_base'

/** Something that can be paid for: what the server calls it, where its record stands and who shows the result. */
export interface PaymentFlow {
  ModuleID: number
  TransactionType?: number
  /** Screen that shows the result; after a "=" at its end stands the process id. */
  returns: string
  /** Storage key of the flow's record, in which a checkout's result is written; "_" at its end as above. */
  record?: string
  /** The record is itself the payment, instead of holding it under `PaymentDetails`. */
  flat?: boolean
}

export const paymentFlows = {
  flight: { ModuleID: 1, TransactionType: 0, returns: 'FlightConfirmation/refno=', record: 'FO_' },
  services: {
    ModuleID: 1,
    TransactionType: 1,
    returns: 'History',
    record: 'FlightPostSSRObject',
    flat: true,
  },
  reschedule: {
    ModuleID: 1,
    TransactionType: 2,
    returns: 'flights/Reschedule=2',
    record: 'FlightRescheduleObject',
  },
  link: { ModuleID: 1, TransactionType: 3, returns: 'PaymentCollection' },
  addOn: { ModuleID: 24, TransactionType: 4, returns: 'addon', record: 'lobjPaymentObject' },
  bus: { ModuleID: 2, returns: 'BusConfirmation' },
  hotel: { ModuleID: 3, returns: 'HotelConfirmation' },
  visa: { ModuleID: 9, TransactionType: 0, returns: 'VisaConfirmation/refno=' },
  topUp: { ModuleID: 10, returns: 'TopupRequest', record: 'TopUpObject' },
  insurance: { ModuleID: 13, returns: 'InsuranceConfirmation' },
} satisfies Record<string, PaymentFlow>

export type FlowName = keyof typeof paymentFlows

/** The flow of a payment, by what the server calls it: a number or the same as text. */
export function flowOf(payment: { ModuleID: unknown; TransactionType?: unknown }): PaymentFlow | undefined {
  return Object.values<PaymentFlow>(paymentFlows).find(
    (flow) =>
      String(flow.ModuleID) === String(payment.ModuleID) &&
      (flow.TransactionType === undefined ||
        String(flow.TransactionType) === String(payment.TransactionType)),
  )
}

/** "FO_" → "FO_" and the process id; a key or path that stands for itself stays. */
export const withId = (text: string, processId: string) => (/[_=]$/.test(text) ? text + processId : text)

/** Where the payment server or a gateway brings the user back to. */
export const returnAddress = (shell: Shell, flow: PaymentFlow, processId: string) =>
  screenAddress(shell, withId(flow.returns, processId))
