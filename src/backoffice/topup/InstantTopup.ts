import type { RetailerBalance } from '@/account/account_state'
import type { Fetched } from '@/account/Fetched'
import { sendForm } from '@/account/send_form'
import { handOver, isTotalAgreed, orderer } from '@/checkout/hand_over'
import { PaidOrder } from '@/checkout/PaidOrder'
import type { PriceRow } from '@/checkout/PriceSummary.vue'
import { CheckedForm, faultsOf } from '@/components/CheckedForm'
import { unfinishedOrders } from '@/payment/find_orders'
import { forgetOrder, idOf } from '@/payment/orders'
import type { PaymentBase } from '@/payment/payment_base'
import { PaymentChoice } from '@/payment/payment_choice'
import type { PGInfo } from '@/payment/payment_modes'
import { parseJson } from '@/platform/storage'
import { hundredths } from '@/shell/money'
import { toList, toText } from '@/shell/outside_values'
import { newId } from '@/shell/request_header'
import type { Shell } from '@/shell/shell'

/** Pays money into the agent's wallet at once. */
export class InstantTopup extends CheckedForm {
  InstantAmount = ''
  InstantRemarks = ''
  readonly payment: PaymentChoice
  /** Shown once a payment has been made or tried. */
  readonly order: PaidOrder<null, { Remarks: string }>
  private modes: Promise<unknown> = Promise.resolve()

  constructor(
    private readonly shell: Shell,
    private readonly processId: string,
    balance: Fetched<RetailerBalance>,
    /** Leads back to the form. */
    private readonly show: () => void,
  ) {
    super()
    this.payment = new PaymentChoice(shell, () => Number(this.InstantAmount) || undefined)
    this.order = new PaidOrder(shell, {
      flow: 'topUp',
      texts: {
        confirming: 'One moment please',
        confirmed: 'Your wallet has been topped up',
        unanswered: '',
        again: '',
      },
      // The agency puts the money into the wallet by itself.
      confirm: () => {
        void balance.load()
        return Promise.resolve({ state: 'confirmed', data: null })
      },
      renew: () => this.retry(),
      chooseAgain: (base) => this.fillAgain(base),
    })
  }

  async start() {
    this.modes = this.payment.InitPG()
    await this.CheckPayment()
  }

  /** The form has been opened: the first mode on offer is chosen until the agent takes another. */
  async open() {
    await this.modes
    const [first] = this.payment.AvailablePGMode
    if (first && !this.payment.PG_Mode) await this.payment.ChangePGMode(first)
  }

  clear() {
    this.InstantAmount = this.InstantRemarks = ''
    this.failedChecks = 0
  }

  get payable() {
    return hundredths(Number(this.InstantAmount) + this.payment.Gateway_Charges)
  }

  /** What is paid in all, where the mode costs something; nothing while another amount is typed. */
  get price(): { rows: PriceRow[]; total: PriceRow } | null {
    const { Gateway_Charges, isPriced } = this.payment
    if (!(Gateway_Charges > 0) || !isPriced) return null
    const rows = [
      { label: 'Amount', amount: Number(this.InstantAmount) },
      { label: 'Charges', amount: Gateway_Charges },
    ]
    return { rows, total: { label: 'Total', amount: this.payable } }
  }

  /** Registers the top-up with the agency, and pays for it. */
  async InstantPayment() {
    const { payment } = this
    if (this.busy || this.check()) return
    await this.doOnce(async () => {
      if (!(await isTotalAgreed(this.shell, payment, () => this.payable, 'INR'))) return
      const TransactionID = await this.register()
      if (TransactionID) await this.pay(TransactionID)
    })
  }

  /** What the gateway says of a paid top-up; where that is a record, what the payment server does. */
  get message() {
    const outcome = this.order.payment?.outcome
    if (outcome?.kind !== 'paid') return ''
    return outcome.data && !parseJson(outcome.data) ? outcome.data : outcome.text
  }

  protected findFaults() {
    return faultsOf({
      InstantAmount: !(Number(this.InstantAmount) > 0) && 'Please Enter Instant Amount',
      InstantRemarks: !this.InstantRemarks.trim() && 'Please Enter Remarks',
    })
  }

  /** Back from the payment, or opened later: how it has ended is told once. */
  private async CheckPayment() {
    const { shell, order } = this
    const [open] = unfinishedOrders(shell, 'topUp')
    if (open) await order.arrive(idOf(open))
  }

  /** Gives the transaction id; nothing, after saying so, when there is none. */
  private async register(): Promise<string | undefined> {
    const { shell, payment, processId } = this
    const answer = await sendForm<{ TransactionID?: unknown }[] | null>(
      shell,
      'RetailerAccount/InstantTopupRequest',
      {
        RequestType: 1,
        Amount: Number(this.InstantAmount),
        TransactionID: '',
        BankConfirmationNo: '',
        Remarks: this.InstantRemarks,
        Payment_Data: '',
        Payment_Gateway: payment.PG_Mode,
        GatewayCharges: payment.Gateway_Charges,
      },
      // Nothing is paid by it yet.
      { processId, bearer: true, once: false },
    )
    if (!answer) return undefined
    if (answer.kind !== 'success') {
      this.clear()
      return void shell.tellAnswer(answer)
    }
    const TransactionID = toText(toList(answer.data)[0]?.TransactionID)
    if (!TransactionID) void shell.dialogs.tell('Unknown Error Occured While Checking Transaction')
    return TransactionID
  }

  private async pay(BookRefNo: string) {
    const { shell, payment, order } = this
    const { CustomerMobile = '', FirstName = '', EmailID = '' } = shell.root.UserInfo ?? {}
    // Each attempt is an order of its own.
    const processId = newId()
    const outcome = await handOver(shell, 'topUp', payment, {
      title: BookRefNo,
      purchase: BookRefNo,
      details: { Remarks: this.InstantRemarks },
      ...orderer(shell, processId),
      CustomerMobile,
      CustomerName: FirstName,
      CustomerEmail: EmailID,
      BookRefNo,
      TotalAmount: this.InstantAmount,
      SSRFlag: '0',
    })
    // A failure has been told, and the form is still there.
    if (outcome?.kind === 'unpaid') forgetOrder(shell.platform.local, processId)
    else if (outcome) await order.arrive(processId)
  }

  /** Each attempt is a top-up of its own, so that whatever arrives ends in the wallet. */
  private async retry() {
    await this.order.chooseAgain()
    if (!this.order.payment) await this.InstantPayment()
    return null
  }

  private async fillAgain({ TotalAmount, PGInfo }: PaymentBase) {
    const { Remarks = '' } = this.order.payment?.details ?? {}
    this.order.close()
    this.show()
    this.InstantAmount = String(TotalAmount)
    this.InstantRemarks = Remarks
    await this.modes
    const isSame = (mode: PGInfo) =>
      mode.GatewayID === PGInfo.GatewayID && mode.PaymentTypeCode === PGInfo.PaymentTypeCode
    await this.payment.ChangePGMode(this.payment.AvailablePGMode.find(isSame) ?? PGInfo)
  }
}
