import { OrderResultCtrl } from '@/checkout/OrderResultCtrl'
import { fnOpenLink } from '@/shell/documents'
import { newId } from '@/shell/request_header'
import type { Shell } from '@/shell/shell'
import type { InsuredPlan, PolicyDetails } from '../insurance_record'
import { tellInsurer } from '../insurance_server'
import { fetchPolicy, insuranceOrder, type Policy } from './insurance_order'

/** What became of a proposal: paid or not, issued or not, and the policy as a document. */
export class InsuranceConfirmationctrl extends OrderResultCtrl<Policy, PolicyDetails> {
  constructor(
    shell: Shell,
    /** Of what this screen asks the insurer. */
    private readonly ProcessID = newId(),
  ) {
    super(shell, insuranceOrder(shell, ProcessID), 'InsuranceSearch')
  }

  get policy(): Policy | null {
    const { answer } = this.order
    return answer?.state === 'confirmed' ? answer.data : null
  }

  /** What is insured, as long as the phone knows it. */
  get plan(): Partial<InsuredPlan> | undefined {
    return this.policy ?? this.order.payment?.details?.plan
  }

  /** The agency has to see to it: nobody knows how it stands, or it is paid and refused. */
  get isOurs(): boolean {
    const { state, isPaid } = this.order
    return state === 'unanswered' || (state === 'refused' && isPaid)
  }

  /** What the insurer adds to a refusal, for whoever wants to know. */
  get detail(): string | undefined {
    const { answer } = this.order
    return answer?.state === 'refused' ? answer.error.Error_InnerException : undefined
  }

  /** The policy as PDF. */
  async GeneratePolicy() {
    await this.doOnce(async () => {
      const { shell, order, ProcessID } = this
      const payment = order.payment!
      const answer = await fetchPolicy(shell, ProcessID, payment)
      const content = answer.kind === 'success' && answer.data?.Filler1
      if (!content) return tellInsurer(shell, answer)
      const document = `data:application/pdf;base64,${content}`
      await fnOpenLink(shell, `Policy_${payment.base.BookRefNo}`, document, 'application/pdf')
    })
  }
}
