import { watch } from 'vue'
import { showOrder } from '@/payment/find_orders'
import { isBegun, readOpenOrder } from '@/payment/orders'
import { FormatDate, isEarlier, SCREEN_DATE, screenDate, SERVER_DATE, serverDate } from '@/shell/dates'
import { readTexts, toText } from '@/shell/outside_values'
import { newId } from '@/shell/request_header'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { genderOf, titleFor, titles } from '@/travellers/passenger'
import { planOf, processOf, readPurchase, writePurchase, type InsuranceCoverage } from '../insurance_record'
import { DAY_OVER } from '../quote/quote'
import { blankEntries, type Entries } from './entries'
import { insuredPeople } from './insured_parts'
import { Proposal, type Step } from './Proposal'
import { proposalDrafts } from './proposal_draft'
import { ProposalPayment } from './ProposalPayment'

/** The proposal for the chosen plan, page by page, down to its payment. */
export class InsuranceBookingctrl extends Controller {
  readonly ProcessID = newId()
  readonly payment: ProposalPayment
  /** The plan with which the proposal was opened, whatever another tab quotes by now. */
  private purchase!: InsuranceCoverage
  proposal: Proposal | null = null
  /** The open page, and the last one that may be opened. */
  page = 0
  reached = 0

  constructor(private readonly shell: Shell) {
    super()
    this.payment = new ProposalPayment(shell, this.ProcessID)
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
    await this.payment.choice.InitPG()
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
    // Whoever leaves while it is being ordered does not learn of it.
    if (this.payment.busy) return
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
    return planOf(this.purchase)
  }

  get people() {
    return insuredPeople(this.purchase, this.proposal!.entries)
  }

  get priceRows() {
    return this.payment.priceRows(this.purchase)
  }

  get payable() {
    return this.payment.payable(this.purchase)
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

  /** A tap on a step that has been reached. Forwards it leads as far as all is right. */
  Insurancecollapse(step: Step) {
    if (this.payment.busy) return
    const { pages, proposal, page: from } = this
    const to = pages.findIndex((one) => one.step === step)
    if (to > this.reached) return
    const unfinished = pages.findIndex((one, page) => page >= from && page < to && !proposal!.isComplete(one))
    this.page = unfinished < 0 ? to : unfinished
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
    const Salutation = titleFor(titles.ADT, toText(user.Title))
    Object.assign(CustomerCreation, {
      ...(Salutation && { Salutation, Gender: genderOf(Salutation) }),
      FirstName,
      LastName,
      CustomerMobileNumber: toText(user.CustomerMobile),
      EmailID: toText(user.Email ?? user.EmailID),
    })
    await proposal!.takeAddress({ Address, Address2: LandMark, Pincode }, Area)
  }

  /** It lay open until after the first day of the trip. */
  private get isOver() {
    const start = FormatDate(this.plan.Travel_Start_Date, SERVER_DATE, SCREEN_DATE)
    return isEarlier(start, screenDate(this.shell.platform.now()))
  }

  /** "Pay" */
  async BookingConfirmation() {
    const { shell, proposal } = this
    const unfinished = this.pages.findIndex((page) => !proposal!.isComplete(page))
    if (unfinished >= 0) return void (this.page = unfinished)
    if (this.isOver) {
      await shell.dialogs.tell(DAY_OVER)
      return this.ChangePlan()
    }
    await this.payment.BookingConfirmation(this.purchase, proposal!.entries, (change) => {
      this.purchase = { ...this.purchase, ...change }
      this.keep()
      return writePurchase(shell, this.purchase)
    })
  }
}
