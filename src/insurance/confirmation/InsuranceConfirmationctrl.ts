import { PaidOrder, paidWith, type OrderAnswer, type PaidPayment } from '@/checkout/PaidOrder'
import { findOrder, idOf, isOfTab, readOrder, unmarkTab, type Order } from '@/payment/orders'
import { fnOpenLink } from '@/shell/documents'
import { toText } from '@/shell/outside_values'
import { markShown } from '@/shell/page_flow'
import { newId } from '@/shell/request_header'
import { Controller } from '@/shell/screen'
import { errorOf, isLoginMissing, type Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { endPurchase, type InsuredPlan, type PolicyDetails } from '../insurance_record'
import { tellInsurer } from '../insurance_server'
import { openProposal, proposalDrafts } from '../proposal/proposal_draft'

/** An issued policy. The numbers are missing where the insurer's answer was lost: the document has them. */
export interface Policy extends Partial<InsuredPlan> {
  Policy_Number: string
  Invoice_Number: string
}

/** What became of a proposal: paid or not, issued or not, and the policy as a document. */
export class InsuranceConfirmationctrl extends Controller {
  readonly ProcessID = newId()
  readonly order: PaidOrder<Policy, PolicyDetails>

  constructor(private readonly shell: Shell) {
    super()
    this.order = new PaidOrder<Policy, PolicyDetails>(shell, {
      flow: 'insurance',
      texts: {
        confirming: 'Your policy is being issued',
        confirmed: 'You are insured',
        refused: 'The policy could not be issued',
        unanswered: 'Your policy is not confirmed yet',
        again: 'Check again',
      },
      confirm: (order) => this.InsuranceBooking(order),
      once: (order, isTapped) => this.findPolicy(order, isTapped),
      chooseAgain: () => openProposal(shell, this.order.payment?.details?.draft),
    })
  }

  async start() {
    const { shell } = this
    const order = findOrder(shell, 'insurance') as Order<PolicyDetails> | null
    // A result that was left is not shown again by itself.
    if (!order || (order.endedAt && !isOfTab(shell, order))) return shell.LoadPage('InsuranceSearch')
    if (!order.startedAt) return openProposal(shell, order.details?.draft)
    markShown(shell.platform.local)
    await this.order.arrive(idOf(order))
  }

  back() {
    this.BacktoInsurance()
  }

  /** To the beginning, for another policy. */
  BacktoInsurance() {
    const { shell, order } = this
    if (order.payment && readOrder(shell.platform.local, idOf(order.payment))?.endedAt) unmarkTab(shell)
    shell.LoadPage('InsuranceSearch')
  }

  get policy(): Policy | null {
    const { answer } = this.order
    return answer?.state === 'confirmed' ? answer.data : null
  }

  get facts() {
    const { PlanName, TripName, TravellerName, Policy_Number, Invoice_Number } = this.policy!
    return [
      ['Plan', PlanName],
      ['Trip', TripName],
      ['Traveller', TravellerName],
      ['Policy No', Policy_Number],
      ['Invoice No', Invoice_Number],
    ].filter((fact): fact is [string, string] => Boolean(fact[1]))
  }

  /** What the insurer adds to a refusal, for whoever wants to know. */
  get detail(): string | undefined {
    const { answer } = this.order
    return answer?.state === 'refused' ? answer.error.Error_InnerException : undefined
  }

  /** Has the paid proposal made a policy. */
  private async InsuranceBooking(order: PaidPayment<PolicyDetails>): Promise<OrderAnswer<Policy> | null> {
    const { shell, ProcessID: processId } = this
    const Booking_RefNo = order.base.BookRefNo
    const { Payment_Mode, Payment_Gateway } = paidWith(order)
    const answer = await shell.server.post<Partial<Policy> | null>(
      'InsuranceConfirmation/Booking',
      {
        Booking_RefNo,
        Payment_Mode,
        Payment_Data: '',
        Payment_Gateway: Payment_Gateway || 'PrePaid_Money',
        CreateProposalRequest: { Booking_RefNo },
      },
      { processId, bearer: true },
    )
    if (answer.kind === 'noAnswer') return { state: 'unanswered' }
    if (isLoginMissing(answer)) {
      shell.tellAnswer(answer)
      return null
    }
    if (answer.kind === 'success') return this.issued(order, answer)
    // What was to come from the wallet can be paid in another way.
    if (Payment_Mode === 'Payment_Gateway') this.end(order, answer)
    return { state: 'refused', error: errorOf(answer) }
  }

  /** The insurer books at every request. After one without an answer only the policy itself tells, once wanted. */
  private async findPolicy(
    order: PaidPayment<PolicyDetails>,
    isTapped: boolean,
  ): Promise<OrderAnswer<Policy>> {
    if (!isTapped) return { state: 'unanswered' }
    const answer = await this.fetchPolicy(order.base.BookRefNo)
    if (answer.kind === 'success') return this.issued(order, { ...answer, data: null })
    if (answer.kind === 'supplier') return { state: 'unanswered', text: errorOf(answer).Error_Desc }
    this.shell.tellAnswer(answer)
    return { state: 'unanswered' }
  }

  private issued(
    order: PaidPayment<PolicyDetails>,
    answer: Extract<Outcome<Partial<Policy> | null>, { kind: 'success' }>,
  ): OrderAnswer<Policy> {
    this.end(order, answer)
    const data = {
      ...order.details?.plan,
      Policy_Number: toText(answer.data?.Policy_Number),
      Invoice_Number: toText(answer.data?.Invoice_Number),
    }
    return { state: 'confirmed', data }
  }

  /** The insurer has everything now: nothing that was filled in stays on the phone. */
  private end({ base, details }: PaidPayment<PolicyDetails>, answer: Outcome) {
    endPurchase(this.shell, base.BookRefNo, answer)
    proposalDrafts.remove(this.shell, ({ id }) => id === details?.draft)
  }

  private fetchPolicy(Booking_RefNo: string): Promise<Outcome<{ Filler1?: string } | null>> {
    const { shell, ProcessID: processId } = this
    return shell.server.post(
      'InsuranceConfirmation/GeneratePolicy',
      { InsuranceRequeryRequest: { Booking_RefNo } },
      { processId, bearer: true },
    )
  }

  /** The policy as PDF. */
  async GeneratePolicy() {
    await this.doOnce(async () => {
      const { shell, order } = this
      const { BookRefNo } = order.payment!.base
      const answer = await this.fetchPolicy(BookRefNo)
      const content = answer.kind === 'success' && answer.data?.Filler1
      if (!content) return tellInsurer(shell, answer)
      const document = `data:application/pdf;base64,${content}`
      await fnOpenLink(shell, `Policy_${BookRefNo}`, document, 'application/pdf')
    })
  }
}
