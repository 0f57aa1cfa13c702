import type { Shell } from '@/shell/shell'
import { screenAddress } from '@/shell/site_base'

/** Something that can be paid for: what the server calls it, who shows the result, and what is special about it. */
export interface PaymentFlow {
  ModuleID: number
  TransactionType?: number
  /** Screen that shows the result. */
  returns(processId: string): string
  /** Screen that tells of a checkout that failed. Without one the traveller stays where the payment began. */
  fails?(processId: string): string
  /** Storage key of the flow's record, in which a checkout's result is written. */
  record?(processId: string): string
  /** The record is itself the payment, instead of holding it under `PaymentDetails`. */
  flat?: boolean
  /** A payment that is pending marks the booking in the record, too: it must not be made again. */
  marksBooking?: boolean
  /** The result that a checkout's own page brings is wanted whole, not only the gateway's answer in it. */
  wholeResult?: boolean
  /** The request for a checkout names the product in its header. */
  ProductID?: number
  /** Amounts are in rupees, whatever country is selected. */
  inRupees?: boolean
}

export const paymentFlows = {
  flight: {
    ModuleID: 1,
    TransactionType: 0,
    returns: (id) => `FlightConfirmation/refno=${id}`,
    fails: (id) => `paymentfailure?refno=${id}`,
    record: (id) => `FO_${id}`,
    marksBooking: true,
  },
  services: {
    ModuleID: 1,
    TransactionType: 1,
    returns: () => 'History',
    record: () => 'FlightPostSSRObject',
    flat: true,
  },
  reschedule: {
    ModuleID: 1,
    TransactionType: 2,
    returns: () => 'flights/Reschedule=2',
    record: () => 'FlightRescheduleObject',
    wholeResult: true,
  },
  link: { ModuleID: 1, TransactionType: 3, returns: () => 'PaymentCollection', inRupees: true },
  addOn: { ModuleID: 24, TransactionType: 4, returns: (id) => `addon/refno=${id}` },
  bus: { ModuleID: 2, returns: () => 'BusConfirmation' },
  hotel: { ModuleID: 3, returns: () => 'HotelConfirmation' },
  visa: {
    ModuleID: 9,
    TransactionType: 0,
    returns: (id) => `VisaConfirmation/refno=${id}`,
    record: (id) => `VI_${id}`,
    inRupees: true,
  },
  topUp: {
    ModuleID: 10,
    returns: () => 'TopupRequest',
    record: () => 'TopUpObject',
    ProductID: 10,
    inRupees: true,
  },
  insurance: { ModuleID: 13, returns: () => 'InsuranceConfirmation' },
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

/** Where the payment server or a gateway brings the user back to. */
export const returnAddress = (shell: Shell, flow: PaymentFlow, processId: string) =>
  screenAddress(shell, flow.returns(processId))
