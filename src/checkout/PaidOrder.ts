import { isNotBought, isSureNotPaid, payAlone } from '@/payment/earlier_payments'
import { findOrder, isOfUser, isToTell, showOrder, unmarkTab } from '@/payment/find_orders'
import {
  endOrder,
  idOf,
  isBegun,
  isGivenUp,
  isReceived,
  isUnchanged,
  noteOrder,
  readOrder,
  type Order,
} from '@/payment/orders'
import { isChargedAtGateway, isFromWallet } from '@/payment/payment_base'
import { paymentFlows, type PaymentFlow } from '@/payment/payment_flows'
import type { PaymentOutcome } from '@/payment/payment_outcome'
import { readPaymentOutcome, type EndedOrder } from '@/payment/payment_result'
import { InitiatePayment } from '@/payment/payment_road'
import { hundredths } from '@/shell/money'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { forgetOrdered } from '@/travellers/typed_travellers'
import { ANSWERED_WITHIN } from './confirm_call'
import { confirmOnce } from './confirm_once'
import type { OrderAnswer, OrderedProduct, PaidPayment } from './ordered_product'
import { openOwnersLogin } from './owners_login'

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
  /** Id of the order that the agency has been asked about and has yet to answer for, also when that has been closed. */
  asking: string | null = null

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

  /** Another tab may have had it confirmed in the meantime: then that is shown here, too. */
  async follow() {
    const { payment, state } = this
    if (!payment || (state !== 'unpaid' && state !== 'unanswered')) return
    if (readOrder(this.shell.platform.local, idOf(payment))?.answer) await this.arrive(idOf(payment))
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
    openOwnersLogin(this.shell, this.payment!)
  }

  /** The same payment again. */
  async RetryPayment() {
    const { shell, payment } = this
    if (payment)
      await this.doOnce(() => payAlone(shell, payment.base.BookRefNo, () => this.retry(payment), undefined))
  }

  private async retry(payment: EndedOrder<Details>) {
    const { shell, product } = this
    const order = await this.findDue(payment)
    if (!order) return
    // The agency has given it up: it is chosen anew, at the price of now.
    if (product.chooseAgain && shell.platform.now().getTime() >= order.lapsesAt)
      return this.leavePayment(order)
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
    const order = this.payment && (await this.findDue(this.payment))
    if (order) await this.leavePayment(order)
  }

  private async leavePayment(order: Order) {
    const { shell, product } = this
    if (isBegun(order) && !(await isSureNotPaid(shell, order))) return
    // What was ordered can still be paid.
    noteOrder(shell.platform.local, idOf(order), { startedAt: undefined, outcome: undefined })
    await product.chooseAgain?.(order.base)
  }

  /** The order as it is now, if it is still to be paid; else shows what another tab or the agency has made of it. */
  private async findDue(payment: EndedOrder<Details>): Promise<Order | null> {
    const { shell, product } = this
    const { local } = shell.platform
    const id = idOf(payment)
    const known = readOrder(local, id)
    if (known && isGivenUp(known)) {
      // Another one was ordered in its place: that counts, unless it has come to nothing.
      const { flow } = product
      if (!(await isNotBought(shell, { flow, purchase: known.purchase, processId: id }))) return null
      noteOrder(local, id, { endedAt: undefined })
    }
    const order = readOrder(local, id)
    if (!isUnchanged(order, payment)) {
      await this.showChanged(order)
      return null
    }
    const found = isBegun(order) && product.find && (await shell.hold(() => product.find!(payment)))
    if (!found || found.state === 'unanswered') return order
    this.end(found)
    return null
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
    const payment = this.payment as PaidPayment<Details>
    /** Whoever has closed it is told, too. False where another order stands now. */
    const reopen = () => idOf((this.payment ??= payment)) === idOf(payment)
    // Later answers still count, but nobody has to watch for them.
    const late = setTimeout(() => reopen() && this.show({ state: 'unanswered' }), ANSWERED_WITHIN)
    // An answer that cannot be read says nothing.
    const unread: OrderAnswer<Data> = { state: 'unanswered' }
    this.asking = idOf(payment)
    const answer = await confirmOnce(this.shell, this.product, payment, isTapped).catch(() => unread)
    clearTimeout(late)
    const isLast = run === this.run
    if (isLast) this.asking = null
    // What is confirmed is confirmed, whichever request has brought it about.
    if (reopen() && (answer?.state === 'confirmed' || (isLast && !this.isConfirmed))) this.settle(answer)
  }

  private get isConfirmed() {
    return this.answer?.state === 'confirmed'
  }

  private settle(answer: OrderAnswer<Data> | null) {
    if (answer?.state === 'refused' && (answer.isUnpaid || isFromWallet(this.payment!.base)))
      this.showUnpaid({ kind: answer.isUnpaid ? 'unpaid' : 'unknown', text: answer.error.Error_Desc ?? '' })
    else if (answer && answer.state !== 'unanswered') this.end(answer)
    else this.show(answer ?? { state: 'unanswered' })
  }

  /**
   * It can be tried again, or paid in another way. A refusal says nothing about the wallet: unless the agency calls it
   * unpaid, the user is asked about a debit first.
   */
  private showUnpaid(outcome: PaymentOutcome) {
    noteOrder(this.shell.platform.local, idOf(this.payment!), { outcome, asked: undefined, seen: true })
    this.payment = { ...this.payment!, outcome }
    this.state = 'unpaid'
  }

  /** The agency has said how the order stands: that is kept, and told. */
  end(answer: OrderAnswer<Data>) {
    const { local, now } = this.shell.platform
    const id = idOf(this.payment!)
    noteOrder(local, id, { answer })
    endOrder(local, id, now().getTime())
    forgetOrdered(local, id)
    this.show(answer)
  }

  private show(answer: OrderAnswer<Data>) {
    this.answer = answer
    this.state = answer.state
  }
}
