import { sendForm } from '@/account/send_form'
import {
  handOver,
  hasLapsed,
  isTotalAgreed,
  orderer,
  silentRefusal,
  type Orderer,
} from '@/checkout/hand_over'
import { chargeRows, sumOf } from '@/checkout/price_rows'
import type { PriceRow } from '@/checkout/PriceSummary.vue'
import { showOrder } from '@/payment/find_orders'
import { isPastChanging, readOrder } from '@/payment/orders'
import type { PaymentBase } from '@/payment/payment_base'
import { PaymentChoice } from '@/payment/payment_choice'
import { createPaymentDetails } from '@/payment/payment_details'
import { isNotBought } from '@/payment/earlier_payments'
import { toList, toNumber, toText } from '@/shell/outside_values'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { planOf, processOf, type InsuranceCoverage, type PolicyDetails } from '../insurance_record'
import { askPremium, tellInsurer } from '../insurance_server'
import { tempBookingRequest } from './blocking_request'
import type { Entries } from './entries'
import { insuredPeople } from './insured_parts'
import { giveUpOrder } from './proposal_draft'

/** A proposal that the insurer has. */
interface Blocked {
  by: Orderer
  request: string
  BookRefNo: string
  orderedAt: number
}

type Keep = (change: Partial<InsuranceCoverage>) => boolean

/** Has a complete proposal blocked, and paid for. */
export class ProposalPayment extends Controller {
  readonly choice: PaymentChoice
  /** The proposal as it was last blocked: unchanged, it is not blocked again. */
  private blocked: Blocked | null = null

  constructor(
    private readonly shell: Shell,
    private readonly ProcessID: string,
  ) {
    super()
    // The mode alone has its price.
    this.choice = new PaymentChoice(shell, (mode) => mode)
    this.choice.biller = { BillerID: 0, SupplierID: 0, SubBillerCode: 0 }
  }

  /** What is paid. A single tax is not worth a list. */
  priceRows({ PremiumDetailsList }: InsuranceCoverage): PriceRow[] {
    const { Gross_PremiumValue, PremiumTaxDetails } = PremiumDetailsList!.PremiumDetail
    const taxes = toList(PremiumTaxDetails).map(({ TaxName, TaxAmount }) => ({
      label: toText(TaxName),
      amount: toNumber(TaxAmount),
    }))
    const premium = {
      label: 'Premium with taxes',
      amount: toNumber(Gross_PremiumValue),
      details: taxes.length > 1 ? taxes : undefined,
    }
    return [premium, ...chargeRows(this.choice.Gateway_Charges)]
  }

  payable(purchase: InsuranceCoverage): number {
    return sumOf(this.priceRows(purchase))
  }

  /** `keep` notes what was blocked before the payment begins, and another price. */
  async BookingConfirmation(purchase: InsuranceCoverage, entries: Entries, keep: Keep) {
    await this.doOnce(async () => {
      const { shell, choice, ProcessID: processId } = this
      const order = readOrder(shell.platform.local, processId)
      // Nobody knows yet how its payment has ended, or it is done with.
      if (order && isPastChanging(order)) return showOrder(shell, order)
      if (!(await isTotalAgreed(shell, choice, () => this.payable(purchase), 'INR'))) return
      const bought = { flow: 'insurance', purchase: purchaseOf(purchase, entries), processId } as const
      if (!(await isNotBought(shell, bought))) return
      const orderedAt = this.orderedAt(purchase)
      if (orderedAt && hasLapsed(shell, orderedAt)) return this.priceAnew(purchase, keep)
      const blocked = await this.block(purchase, entries)
      if (!blocked) return
      await handOver(shell, 'insurance', choice, this.orderOf(blocked, purchase, entries), (base) => {
        const isKept = keep(blockedPart(base))
        if (!isKept) void shell.dialogs.tellNoRoom('payment')
        else if (purchase.PaymentDetails?.ProcessID !== processId) giveUpOrder(shell, purchase)
        return isKept
      })
    })
  }

  /** When the proposal was blocked last, perhaps before a reload. */
  private orderedAt({ PaymentDetails }: InsuranceCoverage): number | undefined {
    const { shell, blocked } = this
    const earlier = readOrder(shell.platform.local, toText(PaymentDetails?.ProcessID))
    return (blocked ?? earlier)?.orderedAt
  }

  /** It is blocked anew once the customer has seen what the plan costs now. */
  private async priceAnew(purchase: InsuranceCoverage, keep: Keep) {
    const PremiumDetailsList = await askPremium(this.shell, purchase, planOf(purchase).PlanName)
    if (!PremiumDetailsList) return
    this.blocked = null
    keep({ PremiumDetailsList, PaymentDetails: undefined })
  }

  /** Has the insurer take the proposal. Nothing, after saying why, when it doesn't. */
  private async block(purchase: InsuranceCoverage, entries: Entries): Promise<Blocked | null> {
    const { shell, ProcessID: processId } = this
    const TempBookingRequest = tempBookingRequest(purchase, entries)
    const by = orderer(shell, processId)
    const request = JSON.stringify([by.owner, TempBookingRequest])
    if (this.blocked?.request === request) return this.blocked
    // The insurer forgets what is not paid for: after no answer it may simply be sent again.
    const answer = await sendForm<{ Booking_RefNo?: string }>(
      shell,
      'InsuranceBooking/Blocking',
      { TempBookingRequest },
      { processId, once: false },
    )
    if (!answer) return null
    const BookRefNo = answer.kind === 'success' && toText(answer.data?.Booking_RefNo)
    if (BookRefNo)
      return (this.blocked = { by, request, BookRefNo, orderedAt: shell.platform.now().getTime() })
    answer.text ||= silentRefusal(answer)
    tellInsurer(shell, answer)
    return null
  }

  private orderOf({ BookRefNo, orderedAt, by }: Blocked, purchase: InsuranceCoverage, entries: Entries) {
    const { CustomerCreation: proposer, InsurerCreation: insured, contact } = entries
    const plan = planOf(purchase)
    const details: PolicyDetails = { plan, draft: processOf(purchase) }
    return {
      title: `${plan.PlanName}, ${insured.FirstName} ${insured.LastName}`,
      purchase: purchaseOf(purchase, entries),
      details,
      ...by,
      CustomerMobile: contact.CustomerMobileNumber,
      CustomerName: `${proposer.FirstName} ${proposer.LastName}`,
      CustomerEmail: proposer.EmailID,
      BookRefNo,
      orderedAt,
      TotalAmount: purchase.PremiumDetailsList!.PremiumDetail.Gross_PremiumValue,
    }
  }
}

const blockedPart = (base: PaymentBase): Partial<InsuranceCoverage> => {
  const PaymentDetails = createPaymentDetails(base)
  return {
    BlockingResponse: { Booking_RefNo: base.BookRefNo },
    Payment_Mode: PaymentDetails.PaymentMode,
    Booking_Done: false,
    PaymentDetails: { ProcessID: base.Header.ProcessId, ...PaymentDetails },
  }
}

/** What is bought: this plan for these people at that time. */
function purchaseOf(purchase: InsuranceCoverage, entries: Entries): string {
  const people = insuredPeople(purchase, entries).map(({ name }) => name)
  const { Travel_Start_Date } = purchase.CoverageDetailsRequest.CoverageDetails
  return [planOf(purchase).PlanName, Travel_Start_Date, ...people].join().toUpperCase()
}
