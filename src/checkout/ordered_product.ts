import type { Order } from '@/payment/orders'
import type { PaymentBase } from '@/payment/payment_base'
import type { FlowName } from '@/payment/payment_flows'
import type { PaymentOutcome } from '@/payment/payment_outcome'
import type { ErrorHeader } from '@/shell/dialogs'

/** What came of asking the agency for what was paid. */
export type OrderAnswer<Data = unknown> =
  | {
      state: 'confirmed'
      data: Data
      /** What could not be had of it, in the agency's words. */
      missing?: string
    }
  /** The agency has the order, and its staff finish it. */
  | { state: 'pending'; text?: string }
  | {
      state: 'refused'
      error: ErrorHeader
      /** The agency says that no money has been taken, or that it has gone back: it can be paid again. */
      isUnpaid?: boolean
    }
  /** Nobody knows yet. */
  | { state: 'unanswered'; text?: string }

/** An order whose money has arrived, or that the wallet pays when the agency confirms it. */
export type PaidPayment<Details = unknown> = Order<Details> & {
  outcome: Extract<PaymentOutcome, { kind: 'paid' }>
}

/** Headings of the order's states, and the caption that has it asked for again. */
interface OrderTexts {
  confirming: string
  confirmed: string
  unanswered: string
  again: string
  /** Products whose agency's staff may finish the order. */
  pending?: string
  /** Products that the agency may refuse after all. */
  refused?: string
  /** Where another payment mode needs another step first. */
  choose?: string
}

/** What a product gives: its confirm call and its texts, and how it is paid again if that is special. */
export interface OrderedProduct<Data = unknown, Details = unknown> {
  flow: FlowName
  texts: OrderTexts
  /** Reads the product's own record afresh: another tab may have written into it. */
  load?(): unknown
  /** Asks the agency for what was paid. Gives nothing when the agency did not look at the request. */
  confirm(order: PaidPayment<Details>): Promise<OrderAnswer<Data> | null>
  /**
   * For products whose agency acts at every request: how the order stands whose request got no answer, without asking for
   * it again. Nothing only when the agency's record could be read and shows that it has not been asked for. `isTapped`
   * tells that the user wants to know.
   */
  once?(order: PaidPayment<Details>, isTapped: boolean): Promise<OrderAnswer<Data> | null>
  /** What the bank has not confirmed yet is waited for, and not paid again. */
  awaitsBank?: boolean
  /** How the order stands at the agency, where that can be asked: before it is paid again. */
  find?(order: Order<Details>): Promise<OrderAnswer<Data> | null>
  /** What another attempt pays. Nothing when it cannot go on like this: then the product has seen to the rest. */
  renew?(base: PaymentBase): PaymentBase | null | Promise<PaymentBase | null>
  /** Leads to where the payment can be chosen anew, at the price of then. */
  chooseAgain?(base: PaymentBase): void | Promise<void>
}
