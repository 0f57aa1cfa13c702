import { onItsAccount, paidWith } from '@/checkout/confirm_call'
import type { OrderAnswer, OrderedProduct } from '@/checkout/ordered_product'
import { readOrder, type Order } from '@/payment/orders'
import { toText } from '@/shell/outside_values'
import { errorOf, isLoginMissing, type Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { endPurchase, type InsuredPlan, type PolicyDetails } from '../insurance_record'
import { openProposal, proposalDrafts } from '../proposal/proposal_draft'

/** An issued policy. The numbers are missing where the insurer's answer was lost: the document has them. */
export interface Policy extends Partial<InsuredPlan> {
  Policy_Number: string
  Invoice_Number: string
}

/** A proposal from its payment to the policy. */
export function insuranceOrder(shell: Shell, processId: string): OrderedProduct<Policy, PolicyDetails> {
  /** The insurer has everything now: nothing that was filled in stays on the phone. */
  function end({ base, details }: Order<PolicyDetails>, answer: Outcome) {
    endPurchase(shell, base.BookRefNo, answer)
    proposalDrafts.remove(shell, ({ id }) => id === details?.draft)
  }

  function issued(
    order: Order<PolicyDetails>,
    answer: Extract<Outcome<Partial<Policy> | null>, { kind: 'success' }>,
  ): OrderAnswer<Policy> {
    end(order, answer)
    const data = {
      ...order.details?.plan,
      Policy_Number: toText(answer.data?.Policy_Number),
      Invoice_Number: toText(answer.data?.Invoice_Number),
    }
    return { state: 'confirmed', data }
  }

  return {
    flow: 'insurance',
    texts: {
      confirming: 'Your policy is being issued',
      confirmed: 'You are insured',
      refused: 'The policy could not be issued',
      unanswered: 'Your policy is not confirmed yet',
      again: 'Check again',
    },
    async confirm(order) {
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
        { bearer: true, ...onItsAccount(shell, order), processId },
      )
      if (answer.kind === 'noAnswer') return { state: 'unanswered' }
      if (isLoginMissing(answer)) {
        shell.tellAnswer(answer)
        return null
      }
      if (answer.kind === 'success') return issued(order, answer)
      // What was to come from the wallet can be paid in another way.
      if (Payment_Mode === 'Payment_Gateway') end(order, answer)
      return { state: 'refused', error: errorOf(answer) }
    },
    /** The insurer books at every request. After one without an answer only the policy itself tells, once wanted. */
    async once(order, isTapped) {
      if (!isTapped) return { state: 'unanswered' }
      const answer = await fetchPolicy(shell, processId, order)
      if (answer.kind === 'success') return issued(order, { ...answer, data: null })
      if (answer.kind === 'supplier') return { state: 'unanswered', text: errorOf(answer).Error_Desc }
      shell.tellAnswer(answer)
      return { state: 'unanswered' }
    },
    /** The insurer may have issued it after all. */
    async find(order) {
      const answer = await fetchPolicy(shell, processId, order)
      return answer.kind === 'success' ? issued(order, { ...answer, data: null }) : null
    },
    chooseAgain({ Header }) {
      const order = readOrder<PolicyDetails>(shell.platform.local, Header.ProcessId)
      return openProposal(shell, order?.details?.draft)
    },
  }
}

export const fetchPolicy = (
  shell: Shell,
  processId: string,
  order: Order,
): Promise<Outcome<{ Filler1?: string } | null>> =>
  shell.server.post(
    'InsuranceConfirmation/GeneratePolicy',
    { InsuranceRequeryRequest: { Booking_RefNo: order.base.BookRefNo } },
    { bearer: true, ...onItsAccount(shell, order), processId },
  )
