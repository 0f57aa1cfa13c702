import type { PaymentBase } from '@/payment/payment_base'
import type { FlowName } from '@/payment/payment_flows'
import { readPaymentOutcome, tellUnkept, type EndedPayment } from '@/payment/payment_result'
import { InitiatePayment, isSureNotPaid } from '@/payment/payment_road'
import type { PaymentOutcome } from '@/payment/payment_outcome'
import { finishPayment, isReceived, latestPayment, writePayment } from '@/payment/running_payment'
import type { ErrorHeader } from '@/shell/dialogs'
import { Controller } from '@/shell/screen'
import { errorOf, isLoginMissing, type Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'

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
  | { state: 'refused'; error: ErrorHeader }
  /** Nobody knows yet. */
  | { state: 'unanswered'; text?: string }

/** A payment whose money has arrived. */
export type PaidPayment = EndedPayment & { outcome: Extract<PaymentOutcome, { kind: 'paid' }> }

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
}

/** What a product gives: its confirm call and its texts, and how it is paid again if that is special. */
export interface OrderedProduct<Data = unknown> {
  flow: FlowName
  texts: OrderTexts
  /**
   * Asks the agency for what was paid. Without a payment the wallet pays, or nothing is due. Gives nothing when the
   * agency did not look at the request.
   */
  confirm(payment: PaidPayment | null): Promise<OrderAnswer<Data> | null>
  /**
   * The flow's own record of the answer. With it the order is asked for once only, whatever is opened again: it
   * reads "pending" from before the request leaves until the answer is in.
   */
  record?: {
    read(): OrderAnswer<Data> | null
    write(answer: OrderAnswer<Data> | null): boolean
  }
  /** What another attempt pays. Nothing when it cannot go on like this: then the product has seen to the rest. */
  renew?(base: PaymentBase): PaymentBase | null | Promise<PaymentBase | null>
  /** Leads to where the payment can be chosen anew. */
  chooseAgain?(base: PaymentBase): void | Promise<void>
}

/** Milliseconds. Later answers still count, but nobody has to watch for them. */
const ANSWERED_WITHIN = 60_000

/**
 * The way of every order after its payment: arrive, read how the payment stands, have the order confirmed once, and
 * say what came of it. Without an answer the payment stays on record, and the next step is offered.
 */
export class PaidOrder<Data = unknown> extends Controller {
  /** "unpaid": its payment is not confirmed. The others say how the order stands. Nothing without an order. */
  state: 'confirming' | 'unpaid' | OrderAnswer['state'] | null = null
  /** The payment at a gateway. */
  payment: EndedPayment | null = null
  answer: OrderAnswer<Data> | null = null
  /** Another payment is under way. */
  busy = false
  /** Each request has its number: of earlier ones only a confirmation counts. */
  private run = 0

  constructor(
    private readonly shell: Shell,
    readonly product: OrderedProduct<Data>,
  ) {
    super()
  }

  /** Back from a gateway, or opened again: `of` is the process id or the booking reference, if one is known. */
  async arrive(of?: string) {
    if (this.state === 'confirming') return
    if (this.showRecord()) return this.leave(of)
    this.state = 'confirming'
    this.payment = await readPaymentOutcome(this.shell, this.product.flow, of)
    if (!this.payment) this.state = null
    else if (this.payment.outcome.kind !== 'paid') this.state = 'unpaid'
    // It may have been opened twice.
    else if (!this.showRecord()) await this.ask()
  }

  /** Paid from the wallet, or for nothing; or asked once more after a missing answer. */
  async confirm() {
    if (this.state !== 'confirming' && !this.showRecord()) await this.ask()
  }

  /** The same payment again. */
  async RetryPayment() {
    const { shell, product, payment } = this
    if (this.busy || !payment) return
    this.busy = true
    const base = product.renew ? await product.renew(payment.base) : payment.base
    const outcome = base && (await InitiatePayment(shell, base))
    this.busy = false
    if (outcome) await this.arrive(payment.base.BookRefNo)
  }

  /** Money that has arrived is not paid in another way. */
  get mayChooseAgain(): boolean {
    const { product, payment } = this
    return Boolean(product.chooseAgain && payment && !isReceived(payment))
  }

  /** Gives the payment up for another one, once it is sure that nothing was debited. */
  async chooseAgain() {
    const { shell, product, payment } = this
    if (!payment || (payment.outcome.kind !== 'unpaid' && !(await isSureNotPaid(shell)))) return
    finishPayment(shell.platform.local, payment.base.Header.ProcessId)
    await product.chooseAgain?.(payment.base)
  }

  /** Leaves it as it stands, for another one. */
  close() {
    this.state = this.payment = this.answer = null
  }

  /** Nobody has to come back for what is on record, even if the client was closed before the answer came. */
  private leave(of?: string) {
    const { local } = this.shell.platform
    const payment = latestPayment(local, this.product.flow, of)
    if (payment) writePayment(local, { ...payment, seen: true })
  }

  private async ask() {
    const { product, payment } = this
    const run = ++this.run
    this.state = 'confirming'
    this.answer = null
    this.write({ state: 'pending' })
    const late = setTimeout(() => this.show({ state: 'unanswered' }), ANSWERED_WITHIN)
    // An answer that cannot be read says nothing.
    const answer = await product
      .confirm(payment as PaidPayment | null)
      .catch((): OrderAnswer<Data> => ({ state: 'unanswered' }))
    clearTimeout(late)
    // What is confirmed is confirmed, whichever request has brought it about.
    const isOpen = run === this.run && !isConfirmed(this.answer)
    if (isOpen || isConfirmed(answer)) this.settle(answer)
  }

  private settle(answer: OrderAnswer<Data> | null) {
    const { payment } = this
    const { local } = this.shell.platform
    if (answer?.state !== 'unanswered') {
      this.write(answer)
      if (answer && payment) finishPayment(local, payment.base.Header.ProcessId)
    } else if (payment && this.product.record) {
      // It stays on record, but there is nothing left to come back for.
      writePayment(local, { ...payment, seen: true })
    }
    if (answer || payment) this.show(answer ?? { state: 'unanswered' })
    else this.state = null
  }

  private show(answer: OrderAnswer<Data>) {
    // What is asked for once only is up to the agency now.
    const kept = answer.state === 'unanswered' ? this.product.record?.read() : null
    this.answer = kept ?? answer
    this.state = this.answer.state
  }

  private showRecord(): boolean {
    const answer = this.product.record?.read()
    if (answer) this.show(answer)
    return Boolean(answer)
  }

  private write(answer: OrderAnswer<Data> | null) {
    const isLost = this.product.record?.write(answer) === false
    if (isLost && this.payment) tellUnkept(this.shell, this.payment)
  }
}

const isConfirmed = (answer: OrderAnswer | null) => answer?.state === 'confirmed'

/** The usual meaning of the agency's answer to a confirm call. */
export function orderAnswer<Data>(outcome: Outcome<Data>): OrderAnswer<Data> | null {
  if (outcome.kind === 'success') return { state: 'confirmed', data: outcome.data }
  if (isLoginMissing(outcome)) return null
  return outcome.kind === 'noAnswer' ? { state: 'unanswered' } : { state: 'refused', error: errorOf(outcome) }
}
