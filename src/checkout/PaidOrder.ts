import { openLogin } from '@/account/account_dialogs'
import { findOrder, isOfUser, isToTell, markTab, showOrder, unmarkTab } from '@/payment/find_orders'
import {
  endOrder,
  idOf,
  isBegun,
  isReceived,
  isUnchanged,
  noteOrder,
  readOrder,
  type Order,
} from '@/payment/orders'
import { isChargedAtGateway, isFromWallet, type PaymentBase } from '@/payment/payment_base'
import { paymentFlows, type FlowName, type PaymentFlow } from '@/payment/payment_flows'
import type { PaymentOutcome } from '@/payment/payment_outcome'
import { readPaymentOutcome, tellUnkept, type EndedOrder } from '@/payment/payment_result'
import { isNotBought, isSureNotPaid } from '@/payment/earlier_payments'
import { InitiatePayment } from '@/payment/payment_road'
import { screenPath } from '@/shell/address'
import type { ErrorHeader } from '@/shell/dialogs'
import { hundredths } from '@/shell/money'
import { Controller } from '@/shell/screen'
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
  | {
      state: 'refused'
      error: ErrorHeader
      /** The money has gone back, or never came: it can be paid again. */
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

/** Milliseconds. Later answers still count, but nobody has to watch for them. */
const ANSWERED_WITHIN = 60_000

/** Milliseconds after a request that got no answer. By then the agency's record shows whether it was heard. */
const HEARD_WITHIN = 5 * 60_000

/**
 * The way of every order after its payment, by gateway and wallet alike: arrive, read how the payment stands, have the
 * order confirmed once, and say what came of it. Without an answer the order stays on record, and the next step is
 * offered.
 */
export class PaidOrder<Data = unknown, Details = unknown> extends Controller {
  /** "unpaid": its payment is not confirmed. The others say how the order stands. Nothing without an order. */
  state: 'confirming' | 'unpaid' | OrderAnswer['state'] | null = null
  /** The order, and how its payment stands. */
  payment: EndedOrder<Details> | null = null
  answer: OrderAnswer<Data> | null = null
  /** Each request has its number: of earlier ones only a confirmation counts. */
  private run = 0

  constructor(
    private readonly shell: Shell,
    readonly product: OrderedProduct<Data, Details>,
  ) {
    super()
  }

  /** Back from the payment, or opened again: `of` is the process id or the booking reference, if one is known. */
  async arrive(of?: string) {
    if (this.state === 'confirming') return
    this.state = 'confirming'
    const { shell, product } = this
    const found = findOrder(shell, product.flow, of)
    if (found && isToTell(shell, found) && !this.mayShow(found, of)) {
      shell.root.othersOrder = this
      unmarkTab(shell)
    }
    const payment = await readPaymentOutcome(shell, product.flow, found ? idOf(found) : of)
    this.payment = payment as EndedOrder<Details> | null
    if (!payment) this.state = null
    else if (payment.outcome.kind !== 'paid') this.state = 'unpaid'
    else if (this.mayAsk(payment)) await this.ask(false)
    else this.show({ state: 'unanswered' })
  }

  /** Asked once more after a missing answer. */
  async confirm() {
    const { payment } = this
    if (!payment || this.state === 'confirming') return
    if (this.mayAsk(payment)) await this.ask(true)
    else this.login()
  }

  /** Only its owner sees an order, but for whoever has come with a link to it. */
  private mayShow(order: Order, of?: string): boolean {
    const { hasLinks }: PaymentFlow = paymentFlows[this.product.flow]
    return isOfUser(this.shell, order) || Boolean(of && hasLinks)
  }

  /** A wallet pays only for its owner. What a gateway has paid is confirmed whoever uses the client now. */
  private mayAsk(order: Order): boolean {
    // Another tab may have logged out, or somebody else in.
    this.shell.readUser()
    return !isFromWallet(order.base) || isOfUser(this.shell, order)
  }

  /** To the login that it belongs to, which leads back here. */
  login() {
    const { shell } = this
    const { base, owner } = this.payment!
    markTab(shell, idOf({ base }))
    // Only agents order on an account of their own.
    const kind = owner.startsWith(`${base.Header.RetailerId}|`) ? 'agent' : 'customer'
    openLogin(shell, kind, screenPath(shell.href).slice(1))
  }

  /** The same payment again. */
  async RetryPayment() {
    const { payment } = this
    if (payment) await this.doOnce(() => this.retry(payment))
  }

  private async retry(payment: EndedOrder<Details>) {
    const { shell, product } = this
    const { local, now } = shell.platform
    const order = readOrder(local, idOf(payment))
    if (!isUnchanged(order, payment)) return this.showChanged(order)
    const found = isBegun(order) && (await product.find?.(payment))
    if (found && found.state !== 'unanswered') return this.end(found)
    // The agency has given it up: it is chosen anew, at the price of now.
    if (product.chooseAgain && now().getTime() >= order.lapsesAt) return this.chooseAgain()
    const { flow } = product
    if (!(await isNotBought(shell, { flow, purchase: order.purchase, processId: idOf(order) }))) return
    const base = product.renew ? await product.renew(order.base) : order.base
    if (base && (await InitiatePayment(shell, base))) await this.arrive(idOf(payment))
  }

  /** Money has been taken for it, as far as is known. */
  get isPaid(): boolean {
    const { payment, answer } = this
    if (payment?.outcome.kind !== 'paid') return false
    if (isChargedAtGateway(payment.base)) return true
    return isFromWallet(payment.base) && (answer?.state === 'confirmed' || answer?.state === 'pending')
  }

  /** What it comes to, with the gateway's charge. */
  get amount(): number {
    const { TotalAmount, Gateway_Charges } = this.payment!.base
    return hundredths(Number(TotalAmount) + Gateway_Charges)
  }

  /** Money that has arrived is not paid in another way. */
  get mayChooseAgain(): boolean {
    const { product, payment } = this
    return Boolean(product.chooseAgain && payment && !isReceived(payment))
  }

  /** Gives the payment up for another one, once it is sure that nothing was debited. */
  async chooseAgain() {
    const { shell, product, payment } = this
    if (!payment) return
    const { local } = shell.platform
    const order = readOrder(local, idOf(payment))
    if (!isUnchanged(order, payment)) return this.showChanged(order)
    if (isBegun(order) && !(await isSureNotPaid(shell, order))) return
    // What was ordered can still be paid.
    noteOrder(local, idOf(payment), { startedAt: undefined, outcome: undefined })
    await product.chooseAgain?.(payment.base)
  }

  /** Another tab has paid the order in the meantime, or ordered it anew. */
  private showChanged(order: Order | null): void | Promise<void> {
    const { base } = this.payment!
    if (order && order.base.BookRefNo !== base.BookRefNo) return showOrder(this.shell, order)
    return this.arrive(idOf({ base }))
  }

  /** Leaves it as it stands, for another one. */
  close() {
    this.state = this.payment = this.answer = null
  }

  private async ask(isTapped: boolean) {
    const run = ++this.run
    this.state = 'confirming'
    this.answer = null
    const late = setTimeout(() => this.show({ state: 'unanswered' }), ANSWERED_WITHIN)
    // An answer that cannot be read says nothing.
    const payment = this.payment as PaidPayment<Details>
    const unread: OrderAnswer<Data> = { state: 'unanswered' }
    const answer = await this.request(payment, isTapped).catch(() => unread)
    clearTimeout(late)
    // What is confirmed is confirmed, whichever request has brought it about.
    if (answer?.state === 'confirmed' || (run === this.run && !this.isConfirmed)) this.settle(answer)
  }

  private get isConfirmed() {
    return this.answer?.state === 'confirmed'
  }

  /** Has the order confirmed, unless it may have been heard already: then the agency is only asked how it stands. */
  async request(payment: PaidPayment<Details>, isTapped: boolean): Promise<OrderAnswer<Data> | null> {
    const { local, alone } = this.shell.platform
    const { answer, asked } = readOrder(local, idOf(payment)) ?? payment
    const known = !answer && asked && (await this.product.once?.(payment, isTapped))
    const send = () => this.send(payment, isTapped)
    return known || alone(`Order ${idOf(payment)}`, send, (): OrderAnswer<Data> => ({ state: 'unanswered' }))
  }

  /**
   * When the request goes out stands in the order: neither another tab nor a later start asks once more. Only a tap does,
   * where the agency does not know of the last request although that was a while ago.
   */
  private async send(payment: PaidPayment<Details>, isTapped: boolean): Promise<OrderAnswer<Data> | null> {
    const { product, shell } = this
    const { local, now } = shell.platform
    // By now another tab may have gone further.
    const { answer, asked } = readOrder(local, idOf(payment)) ?? payment
    if (answer) {
      product.load?.()
      return answer as OrderAnswer<Data>
    }
    const time = now().getTime()
    if (asked && product.once && !(isTapped && time - asked >= HEARD_WITHIN)) return { state: 'unanswered' }
    const note = (change: Pick<Order, 'asked'>) =>
      noteOrder(local, idOf(Object.assign(payment, change)), change)
    if (!note({ asked: time }) && product.once) tellUnkept(shell, payment)
    const given = await product.confirm(payment)
    // The agency has not looked at it.
    if (!given) note({ asked })
    return given
  }

  private settle(answer: OrderAnswer<Data> | null) {
    if (answer?.state === 'refused' && (isFromWallet(this.payment!.base) || answer.isUnpaid))
      this.showUnpaid(answer.error.Error_Desc)
    else if (answer && answer.state !== 'unanswered') this.end(answer)
    else this.show(answer ?? { state: 'unanswered' })
  }

  /**
   * What the agency refuses it has not taken from the wallet, and what it calls unpaid from nobody: it can be tried again,
   * or paid in another way.
   */
  private showUnpaid(text = '') {
    const outcome: PaymentOutcome = { kind: 'unpaid', text }
    noteOrder(this.shell.platform.local, idOf(this.payment!), { outcome, asked: undefined })
    this.payment = { ...this.payment!, outcome }
    this.state = 'unpaid'
  }

  /** The agency has said how the order stands: that is kept, and told. */
  end(answer: OrderAnswer<Data>) {
    const { local, now } = this.shell.platform
    const id = idOf(this.payment!)
    noteOrder(local, id, { answer })
    endOrder(local, id, now().getTime())
    this.show(answer)
  }

  private show(answer: OrderAnswer<Data>) {
    this.answer = answer
    this.state = answer.state
  }
}
