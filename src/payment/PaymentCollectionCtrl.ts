import { createPaymentBase, type PaymentBase } from './payment_base'
import { PaymentChoice } from './payment_choice'
import type { PGInfo } from './payment_modes'
import { readPaymentOutcome, type EndedPayment } from './payment_result'
import { finishPayment } from './running_payment'
import { screenPath } from '@/shell/address'
import { newId } from '@/shell/request_header'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { InitiatePayment } from './payment_road'

/** What is due for a reference. */
interface LinkInfo {
  Amount: number | string
  CusName: string
  Email: string
}

/** The agency sends a customer a link that names a reference and a mobile number; here the amount due is paid. */
export class PaymentCollectionCtrl extends Controller {
  readonly ProcessID = newId()
  readonly payment: PaymentChoice
  ReferenceNo = ''
  MobileNumber = ''
  /** Shown once the reference is known to the agency. */
  info: LinkInfo | null = null
  /** Shown once a payment has been made or tried. */
  result: EndedPayment | null = null
  /** The agency's server has the payment against the reference. */
  isRecorded = false
  /** Something is asked for that decides what the screen shows. */
  loading = true
  /** A payment or a check of one is under way. */
  busy = false

  constructor(private readonly shell: Shell) {
    super()
    this.payment = new PaymentChoice(shell)
  }

  async start() {
    void this.payment.InitPG()
    const link = this.GetMetaSearchdata()
    await this.ConfirmBooking(link?.ReferenceNo)
    if (link && !this.result) {
      Object.assign(this, link)
      await this.CallPayentInfo()
    }
    this.loading = false
  }

  get TotalCost() {
    return Number(this.info?.Amount ?? 0) + this.payment.Gateway_Charges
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
    const answer = await this.shell.server.post<{ Table?: LinkInfo[] }>(
      'Payment/GetPaymentLinkInfo',
      { refNo: this.ReferenceNo, MobileNo: this.MobileNumber },
      { header: 'none' },
    )
    const [info] = (answer.kind === 'success' && answer.data?.Table) || []
    if (info) this.info = info
    else if (answer.kind === 'noAnswer') void this.shell.dialogs.tell('Please Try Again')
    else {
      this.clearForm()
      void this.shell.dialogs.tell('Requested data not found for the given details')
    }
  }

  clearForm() {
    this.result = null
    this.ReferenceNo = ''
    this.MobileNumber = ''
  }

  ChangePGMode(mode: PGInfo) {
    void this.payment.ChangePGMode(mode)
  }

  async CallPayment() {
    const { shell, info } = this
    if (!info) return
    if (!this.payment.PG_Mode) return shell.dialogs.ShowError('Please Select Payment Mode')
    await this.pay(
      await createPaymentBase(shell, 'link', this.payment, {
        Header: shell.GetHeader(this.ProcessID),
        CustomerMobile: this.MobileNumber,
        CustomerName: info.CusName,
        CustomerEmail: info.Email,
        BookRefNo: this.ReferenceNo,
        TotalAmount: info.Amount,
      }),
    )
  }

  private async pay(base: PaymentBase) {
    this.busy = true
    const outcome = await InitiatePayment(this.shell, base)
    this.busy = false
    return outcome
  }

  /** Shows how a payment stands: the one for this reference, or the last one. */
  async ConfirmBooking(reference?: string) {
    const payment = await readPaymentOutcome(this.shell, 'link', reference)
    if (!payment) return
    // A failure that was told once does not keep the entry form away.
    if (payment.seen && payment.outcome.kind === 'unpaid' && !reference) return
    this.result = payment
    await this.recordPayment()
  }

  /** Has money that was received checked once more. */
  async checkAgain() {
    this.busy = true
    await this.ConfirmBooking(this.result?.base.BookRefNo)
    this.busy = false
  }

  /** A received payment is recorded against its reference, as often as that takes. */
  async recordPayment() {
    const { shell, result } = this
    if (result?.outcome.kind !== 'paid') return
    const { base, outcome } = result
    this.loading = true
    const answer = await shell.server.post(
      'Payment/UpdatePaymentResponse',
      { PaymentData: outcome.data, Payment_Gateway: base.PGInfo, Booking_RefNo: base.BookRefNo },
      { processId: this.ProcessID },
    )
    this.isRecorded = answer.kind === 'success'
    if (this.isRecorded) finishPayment(shell.platform.local, base.Header.ProcessId)
    this.loading = false
  }

  /** The same payment again. */
  async RetryPayment() {
    if (!this.result) return
    const { base } = this.result
    if (await this.pay(base)) await this.ConfirmBooking(base.BookRefNo)
  }

  /** After a failure: the amount due with all payment modes. */
  chooseOtherMode() {
    if (!this.result) return
    const { base } = this.result
    finishPayment(this.shell.platform.local, base.Header.ProcessId)
    this.openLink(base.BookRefNo, base.CustomerMobile)
  }
}
