import type { PaymentBase } from '@/payment/payment_base'
import { PaymentChoice } from '@/payment/payment_choice'
import { outcomeText } from '@/payment/payment_outcome'
import { isPaidElsewhere } from '@/payment/find_orders'
import { forgetOrder, giveUp, idOf, isReceived, readOrder } from '@/payment/orders'
import { CL } from '@/localisation/localisation'
import { screenPath } from '@/shell/address'
import { hundredths } from '@/shell/money'
import { readAmount, toList, toText } from '@/shell/outside_values'
import { newId } from '@/shell/request_header'
import { Controller } from '@/shell/screen'
import { isAnswered } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { onItsAccount, orderAnswer } from './confirm_call'
import { handOver, isStillAgreed, orderer, type Orderer } from './hand_over'
import type { OrderAnswer, PaidPayment } from './ordered_product'
import { PaidOrder } from './PaidOrder'
import { chargeRows } from './price_rows'
import type { PriceRow } from './PriceSummary.vue'

/** What is due for a reference. */
interface LinkInfo {
  Amount: number
  CusName: string
  Email: string
}

/** Milliseconds. */
const ANSWERED_WITHIN = 30_000

/** The agency sends a customer a link that names a reference and a mobile number; here the amount due is paid. */
export class PaymentCollectionCtrl extends Controller {
  readonly ProcessID = newId()
  readonly payment: PaymentChoice
  /** Shown once a payment has been made or tried. */
  readonly order: PaidOrder
  ReferenceNo = ''
  MobileNumber = ''
  /** Shown once the reference is known to the agency. */
  info: LinkInfo | null = null
  /** It is being found out what the screen shows. */
  loading = true

  constructor(private readonly shell: Shell) {
    super()
    this.payment = new PaymentChoice(shell)
    this.order = new PaidOrder(shell, {
      flow: 'link',
      texts: {
        confirming: 'One moment please',
        confirmed: 'Payment received',
        unanswered: 'Payment received, not yet recorded',
        again: 'Record the payment',
      },
      confirm: (payment) => this.recordPayment(payment),
      renew: (base) => this.renew(base),
      chooseAgain: (base) => {
        const { local, now } = shell.platform
        // The link orders it anew.
        giveUp(local, idOf({ base }), now().getTime())
        this.openLink(base.BookRefNo, base.CustomerMobile)
      },
    })
  }

  async start() {
    const { order } = this
    void this.payment.InitPG()
    const link = this.GetMetaSearchdata()
    await order.arrive(link?.ReferenceNo)
    const { payment } = order
    // A failure that was told once does not keep the entry form away.
    if (!link && payment?.seen && payment.outcome.kind === 'unpaid') order.close()
    // Another device may have paid what is not paid here.
    if (link && !(payment && isReceived(payment))) {
      Object.assign(this, link)
      await this.CallPayentInfo()
    }
    this.loading = false
  }

  get charges(): PriceRow[] {
    return chargeRows(this.payment.Gateway_Charges)
  }

  get TotalCost() {
    return hundredths(this.info!.Amount + this.payment.Gateway_Charges)
  }

  /** Why the last payment failed, if it did. */
  get failure(): string {
    const { state, payment } = this.order
    if (!payment || state !== 'unpaid' || payment.outcome.kind !== 'unpaid') return ''
    return payment.outcome.text || outcomeText(payment.outcome, payment.base)
  }

  /** "refno=…&Mobile=…" of the address. */
  private GetMetaSearchdata() {
    const link = /^\/PaymentCollection\/refno=([^&?]*)&Mobile=([^&?]*)/.exec(screenPath(this.shell.href))
    return link && { ReferenceNo: link[1]!, MobileNumber: link[2]! }
  }

  /** The entry form opens the same address as the agency's link. */
  RedirectPaymentDetails() {
    if (this.ValidateReferenceNo()) this.openLink(this.ReferenceNo.toUpperCase(), this.MobileNumber)
    else this.ReferenceNo = ''
  }

  private openLink(reference: string, mobile: string) {
    this.shell.LoadPage(`PaymentCollection/refno=${reference}&Mobile=${mobile}`)
  }

  private ValidateReferenceNo(): boolean {
    const isValid = /^(?=.*[a-z])(?=.*\d)[a-z\d]+$/i.test(this.ReferenceNo)
    if (!isValid) void this.shell.dialogs.tell('Invalid Reference Number')
    return isValid
  }

  private async CallPayentInfo() {
    if (!this.ValidateReferenceNo()) return this.clearForm()
    const due = await this.askDue(this.ReferenceNo, this.MobileNumber)
    if (due === 'nothing') this.tellNothingDue()
    else if (due !== 'unknown') this.info = due
    else if (!this.order.payment) void this.shell.dialogs.tell('Please Try Again')
  }

  /** What has to be paid for a reference now. */
  private async askDue(refNo: string, MobileNo: string): Promise<LinkInfo | 'nothing' | 'unknown'> {
    const answer = await this.shell.server.post<{ Table?: Record<keyof LinkInfo, unknown>[] } | null>(
      'Payment/GetPaymentLinkInfo',
      { refNo, MobileNo },
      { header: 'none', within: ANSWERED_WITHIN },
    )
    if (!isAnswered(answer)) return 'unknown'
    const [row] = toList(answer.kind === 'success' ? answer.data?.Table : [])
    if (!row) return 'nothing'
    const Amount = readAmount(row.Amount)
    if (Amount === undefined) return 'unknown'
    return Amount > 0 ? { Amount, CusName: toText(row.CusName), Email: toText(row.Email) } : 'nothing'
  }

  /** With it ends what was tried here. */
  private tellNothingDue() {
    const { shell, order, info } = this
    const detail = order.payment || info ? CL('It may have been paid in the meantime.') : undefined
    const { local } = shell.platform
    const tried = order.payment && readOrder(local, idOf(order.payment))
    if (tried && !isReceived(tried) && !isPaidElsewhere(shell, tried)) forgetOrder(local, idOf(tried))
    this.clearForm()
    void shell.dialogs.tell('Requested data not found for the given details', detail)
  }

  clearForm() {
    this.order.close()
    this.info = null
    this.ReferenceNo = ''
    this.MobileNumber = ''
  }

  async CallPayment() {
    if (this.info && this.payment.isChosen()) await this.doOnce(() => this.payDue())
  }

  private async payDue() {
    const { shell, payment } = this
    const by = orderer(shell, this.ProcessID)
    const shown = this.TotalCost
    if (!(await payment.settle())) return
    const due = await this.findDue(this.ReferenceNo, this.MobileNumber)
    if (!due) return
    this.info = due
    if (await isStillAgreed(shell, shown, this.TotalCost, 'INR')) await this.pay(due, by)
  }

  /** Asked before anything is charged: another phone may have paid it in the meantime, or the amount has changed. */
  private async findDue(refNo: string, MobileNo: string): Promise<LinkInfo | null> {
    const due = await this.askDue(refNo, MobileNo)
    if (due === 'nothing') this.tellNothingDue()
    else if (due === 'unknown') void this.shell.dialogs.tell('Please Try Again')
    else return due
    return null
  }

  private async pay({ Amount, CusName, Email }: LinkInfo, by: Orderer) {
    const { shell, order, payment, ReferenceNo } = this
    const outcome = await handOver(shell, 'link', payment, {
      title: ReferenceNo,
      // People write it in either case.
      purchase: ReferenceNo.toUpperCase(),
      ...by,
      CustomerMobile: this.MobileNumber,
      CustomerName: CusName,
      CustomerEmail: Email,
      BookRefNo: ReferenceNo,
      TotalAmount: Amount,
    })
    // After a failure the modes are still there to choose from.
    if (outcome && outcome.kind !== 'unpaid') await order.arrive(this.ProcessID)
  }

  /** Another attempt pays what is due now. */
  private async renew(base: PaymentBase): Promise<PaymentBase | null> {
    const due = await this.findDue(base.BookRefNo, base.CustomerMobile)
    if (!due) return null
    const total = hundredths(due.Amount + base.Gateway_Charges)
    const isAgreed = await isStillAgreed(this.shell, this.order.amount, total, 'INR')
    return isAgreed ? { ...base, TotalAmount: due.Amount } : null
  }

  /** Enters a received payment against its reference, as often as that takes. */
  private async recordPayment(payment: PaidPayment): Promise<OrderAnswer | null> {
    const { base, outcome } = payment
    const answer = orderAnswer(
      await this.shell.server.post(
        'Payment/UpdatePaymentResponse',
        { PaymentData: outcome.data, Payment_Gateway: base.PGInfo, Booking_RefNo: base.BookRefNo },
        { ...onItsAccount(this.shell, payment), processId: this.ProcessID },
      ),
    )
    if (answer?.state !== 'refused') return answer
    // A reference that is paid takes no other entry.
    const due = await this.askDue(base.BookRefNo, base.CustomerMobile)
    return due === 'nothing'
      ? { state: 'confirmed', data: null }
      : { state: 'unanswered', text: answer.error.Error_Desc }
  }
}
