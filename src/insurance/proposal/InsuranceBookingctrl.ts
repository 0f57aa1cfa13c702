import { watch } from 'vue'
import { sendForm } from '@/account/send_form'
import { handOver } from '@/checkout/hand_over'
import type { PriceRow } from '@/checkout/PriceSummary.vue'
import { isBegun, readOpenOrder, showOrder } from '@/payment/orders'
import { PaymentChoice } from '@/payment/payment_choice'
import { isNotBought } from '@/payment/payment_road'
import { serverDate } from '@/shell/dates'
import { hundredths } from '@/shell/money'
import { readTexts, toList, toNumber, toText } from '@/shell/outside_values'
import { newId } from '@/shell/request_header'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import type { PolicyDetails } from '../confirmation/InsuranceConfirmationctrl'
import { processOf, readPurchase, writePurchase, type InsuranceCoverage } from '../insurance_record'
import { tellInsurer } from '../insurance_server'
import { tempBookingRequest } from './blocking_request'
import { blankEntries, type Entries } from './entries'
import { childCount, insuredParts } from './insured_parts'
import { Proposal, type Step } from './Proposal'
import { proposalDrafts } from './proposal_draft'

/** The proposal for the chosen plan, page by page, down to its payment. */
export class InsuranceBookingctrl extends Controller {
  readonly ProcessID = newId()
  readonly choice: PaymentChoice
  /** The plan with which the proposal was opened, whatever another tab quotes by now. */
  private purchase!: InsuranceCoverage
  proposal: Proposal | null = null
  /** The open page, and the last one that may be opened. */
  page = 0
  reached = 0
  /** The proposal as it was last blocked: unchanged, it is not blocked again. */
  private blocked = { request: '', Booking_RefNo: '' }

  constructor(private readonly shell: Shell) {
    super()
    // The mode alone has its price.
    this.choice = new PaymentChoice(shell, (mode) => mode)
    this.choice.biller = { BillerID: 0, SupplierID: 0, SubBillerCode: 0 }
  }

  async start() {
    const { shell } = this
    const purchase = readPurchase(shell)
    if (!purchase) return shell.LoadPage('InsuranceSearch')
    if (!purchase.PremiumDetailsList) return shell.LoadPage('InsurancePremium')
    const order = readOpenOrder(shell.platform.local, toText(purchase.PaymentDetails?.ProcessID))
    if (order && isBegun(order)) return showOrder(shell, order)
    this.purchase = purchase
    this.open()
    await this.choice.InitPG()
  }

  /** Takes up what was filled in before. For another plan it begins at the first page again. */
  private open() {
    const { shell, purchase, ProcessID } = this
    const draft = proposalDrafts.read(shell).find(({ id }) => id === processOf(purchase))
    this.proposal = new Proposal(shell, ProcessID, purchase, draft?.entries ?? this.newEntries())
    const key = purchase.PremiumDetailsList!.Premium_Key
    if (draft?.purchase.PremiumDetailsList!.Premium_Key === key) {
      this.page = draft.page
      this.reached = draft.reached
    }
    watch(
      () => shell.root.UserInfo,
      () => this.takeUser(),
    )
    watch(
      () => [this.proposal!.entries, this.page],
      () => this.keep(),
      { deep: true },
    )
  }

  private newEntries(): Entries {
    const entries = blankEntries()
    const { Customer_Mobile } = this.purchase.CoverageDetailsRequest.CoverageDetails
    entries.contact.CustomerMobileNumber = toText(Customer_Mobile)
    return entries
  }

  /** Somebody has signed in. */
  private takeUser() {
    const { contact } = this.proposal!.entries
    contact.CustomerMobileNumber ||= toText(this.customer?.CustomerMobile)
  }

  /** Who buys for themselves; agents buy for others. */
  private get customer() {
    const { root, isAgent } = this.shell
    return isAgent ? null : root.UserInfo
  }

  private keep() {
    const { shell, purchase, proposal, page, reached } = this
    const { entries } = proposal!
    proposalDrafts.keep(shell, { id: processOf(purchase), purchase, entries, page, reached })
  }

  back() {
    if (this.page) this.page--
    else this.ChangePlan()
  }

  /** Another plan, or another quote. What was filled in stays. */
  ChangePlan() {
    this.shell.LoadPage('InsurancePremium')
  }

  get pages() {
    return this.proposal!.pages
  }

  /** The open page. */
  get current() {
    return this.pages[this.page] ?? this.pages.at(-1)!
  }

  get plan() {
    const { TripName = '', TravellerName = '', PremiumDetailsList } = this.purchase
    return { TripName, TravellerName, PlanName: PremiumDetailsList!.PremiumDetail.PlanName }
  }

  /** The insured person was quoted with another birth date. The insurer judges. */
  get birthDiffers() {
    const { DOB } = this.purchase.CoverageDetailsRequest.CoverageDetails
    const insured = this.proposal!.entries.InsurerCreation.DOB
    return Boolean(insured && DOB) && serverDate(insured) !== DOB
  }

  /** "BookingContinue": on to the next page, once this one is right. */
  BookingContinue() {
    const { proposal, current } = this
    if (!proposal!.isComplete(current)) return
    if (current.step === 1) void this.GetCustomer()
    this.page++
    this.reached = Math.max(this.reached, this.page)
  }

  /** A tap on a step that has been reached. */
  Insurancecollapse(step: Step) {
    const page = this.pages.findIndex((one) => one.step === step)
    if (page <= this.reached) this.page = page
  }

  /** Fills in who buys the policy, from the profile, while nothing has been typed. */
  private async GetCustomer() {
    const { customer: user, proposal } = this
    const { CustomerCreation } = proposal!.entries
    if (!user || JSON.stringify(CustomerCreation) !== JSON.stringify(blankEntries().CustomerCreation)) return
    const { FirstName, LastName, Address, LandMark, Pincode, Area } = readTexts(user, [
      'FirstName',
      'LastName',
      'Address',
      'LandMark',
      'Pincode',
      'Area',
    ])
    Object.assign(CustomerCreation, {
      FirstName,
      LastName,
      CustomerMobileNumber: toText(user.CustomerMobile),
      EmailID: toText(user.Email ?? user.EmailID),
    })
    await proposal!.takeAddress({ Address, Address2: LandMark, Pincode }, Area)
  }

  private get premium() {
    return this.purchase.PremiumDetailsList!.PremiumDetail
  }

  /** What is paid. A single tax is not worth a list. */
  get priceRows(): PriceRow[] {
    const { Gross_PremiumValue, PremiumTaxDetails } = this.premium
    const taxes = toList(PremiumTaxDetails).map(({ TaxName, TaxAmount }) => ({
      label: toText(TaxName),
      amount: toNumber(TaxAmount),
    }))
    const { Gateway_Charges } = this.choice
    const charge = { label: 'Convenience Fees (Non Refundable)', amount: Gateway_Charges }
    return [
      {
        label: 'Premium with taxes',
        amount: toNumber(Gross_PremiumValue),
        details: taxes.length > 1 ? taxes : undefined,
      },
      ...(Gateway_Charges ? [charge] : []),
    ]
  }

  get payable() {
    return hundredths(this.priceRows.reduce((total, { amount }) => total + amount, 0))
  }

  /** "Pay" */
  async BookingConfirmation() {
    await this.doOnce(async () => {
      const { shell, choice, proposal, ProcessID: processId } = this
      const unfinished = this.pages.findIndex((page) => !proposal!.isComplete(page))
      if (unfinished >= 0) return void (this.page = unfinished)
      if (!(await choice.settle())) return
      const { purchaseName: purchase } = this
      if (!(await isNotBought(shell, { flow: 'insurance', purchase, processId }))) return
      const Booking_RefNo = await this.block()
      if (Booking_RefNo) await this.pay(Booking_RefNo)
    })
  }

  /** What is bought: this plan for these people at that time. */
  private get purchaseName() {
    const { purchase, proposal, premium } = this
    const { InsurerCreation: insured, ChildCreation } = proposal!.entries
    const parts = insuredParts(purchase)
    const children = ChildCreation.slice(0, childCount(parts, proposal!.entries))
    const { Travel_Start_Date } = purchase.CoverageDetailsRequest.CoverageDetails
    return [
      premium.PlanName,
      Travel_Start_Date,
      `${insured.FirstName} ${insured.LastName}`,
      ...(parts.spouse ? [insured.SpouseFirstName] : []),
      ...children.map(({ childName }) => childName),
    ]
      .join()
      .toUpperCase()
  }

  /** Gives the reference of the proposal; nothing, after saying so, when there is none. */
  private async block(): Promise<string | undefined> {
    const { shell, purchase, blocked, ProcessID: processId } = this
    const TempBookingRequest = tempBookingRequest(purchase, this.proposal!.entries)
    const request = JSON.stringify(TempBookingRequest)
    if (blocked.request === request) return blocked.Booking_RefNo
    // The insurer forgets what is not paid for: after no answer it may simply be sent again.
    const answer = await sendForm<{ Booking_RefNo?: string }>(
      shell,
      'InsuranceBooking/Blocking',
      { TempBookingRequest },
      { processId, once: false },
    )
    if (!answer) return undefined
    const Booking_RefNo = answer.kind === 'success' && toText(answer.data?.Booking_RefNo)
    if (!Booking_RefNo) return void tellInsurer(shell, answer)
    this.blocked = { request, Booking_RefNo }
    return Booking_RefNo
  }

  private async pay(Booking_RefNo: string) {
    const { shell, choice, premium, plan, ProcessID } = this
    const { CustomerCreation: proposer, InsurerCreation: insured, contact } = this.proposal!.entries
    const details: PolicyDetails = { ...plan, draft: processOf(this.purchase) }
    const ordered = {
      title: `${premium.PlanName}, ${insured.FirstName} ${insured.LastName}`,
      purchase: this.purchaseName,
      details,
      Header: shell.GetHeader(ProcessID),
      CustomerMobile: contact.CustomerMobileNumber,
      CustomerName: `${proposer.FirstName} ${proposer.LastName}`,
      CustomerEmail: proposer.EmailID,
      BookRefNo: Booking_RefNo,
      TotalAmount: premium.Gross_PremiumValue,
    }
    await handOver(shell, 'insurance', choice, ordered, () => this.keepBlocked(Booking_RefNo))
  }

  private keepBlocked(Booking_RefNo: string): boolean {
    const { shell, choice, premium, ProcessID } = this
    const Payment_Mode = choice.PG_Mode ? 'Payment_Gateway' : 'PrePaid_Money'
    this.purchase = {
      ...this.purchase,
      BlockingResponse: { Booking_RefNo },
      Payment_Mode,
      Booking_Done: false,
      PaymentDetails: {
        ProcessID,
        PaymentMode: Payment_Mode,
        PaymentStatus: 0,
        PaymentData: '',
        PaymentGateway: choice.PG_Mode ?? 'PrePaid_Money',
        TotalAmount: premium.Gross_PremiumValue,
        Gateway_Charges: 0,
      },
    }
    this.keep()
    const isKept = writePurchase(shell, this.purchase)
    if (!isKept) void shell.dialogs.tellNoRoom('payment')
    return isKept
  }
}
