import dayjs from 'dayjs'
import { watch } from 'vue'
import { CheckedForm } from '@/components/CheckedForm'
import { daysBetween, SCREEN_DATE, screenDate } from '@/shell/dates'
import type { Shell } from '@/shell/shell'
import { birthDays } from '../birth_days'
import {
  processOf,
  readPurchase,
  writePurchase,
  type CoverageAnswer,
  type InsuranceCoverage,
} from '../insurance_record'
import { askInsurer, askPremium } from '../insurance_server'
import { travellerOf, travellerTypes, tripsOf } from '../insurance_types'
import { readPlans } from './plans'
import {
  birthField,
  endDate,
  namesOf,
  newQuote,
  questionsFor,
  quoteDetails,
  quoteFaults,
  type Quote,
} from './quote'

/** The quote: what it is asked for with, and the plans that answer it. */
export class InsurancePremiumctrl extends CheckedForm {
  private purchase!: InsuranceCoverage
  /** Nothing until a trip or a traveller has been picked. */
  quote: Quote | null = null
  /** The first day was moved beyond the last one. */
  private isLate = false
  /** The form lies open, though there are plans. */
  editing = false

  constructor(private readonly shell: Shell) {
    super()
  }

  start() {
    const { shell } = this
    const purchase = readPurchase(shell)
    if (!purchase) return shell.LoadPage('InsuranceSearch')
    const { Traveller_Type, Trip_Type } = purchase.CoverageDetailsRequest.CoverageDetails
    const types = { TravellerType: String(Traveller_Type), TripType: Number(Trip_Type) }
    this.purchase = purchase
    // An agent's own number is not that of the customer.
    const mobile = shell.isAgent ? '' : shell.root.UserInfo?.CustomerMobile
    this.quote = purchase.Quote ?? newQuote(types, this.today, mobile)
    // What is filled in is kept at every change: for a reload, and for another plan.
    watch(
      () => this.quote,
      (Quote) => writePurchase(shell, { ...this.purchase, Quote: Quote! }),
      { deep: true },
    )
    // Plans for a day that has passed are no offer: the form says so.
    if (this.isAnswered && this.check()) this.editing = true
  }

  back() {
    if (this.ShowPremiumSelect) this.editing = true
    else this.shell.LoadPage('InsuranceSearch')
  }

  private get today() {
    return screenDate(this.shell.platform.now())
  }

  get TripTypeList() {
    return tripsOf(this.quote!.TravellerType)
  }

  get questions() {
    return questionsFor(this.quote!)
  }

  /** The plans belong to the quote that they answer: once it says something else they are gone. */
  get isAnswered() {
    const { CoverageDetails } = this.purchase.CoverageDetailsRequest
    return JSON.stringify(quoteDetails(this.quote!)) === JSON.stringify(CoverageDetails)
  }

  get ShowPremiumSelect() {
    return this.isAnswered && !this.editing
  }

  get plans() {
    return readPlans(this.purchase.CoverageDetailsList)
  }

  get names() {
    return namesOf(this.quote!)
  }

  get birthDates() {
    const { ages } = travellerOf(this.quote!.TravellerType) ?? travellerTypes[0]!
    return birthDays(this.shell.platform.now(), ages)
  }

  get travelDates() {
    const first = this.today
    return { first, last: screenDate(dayjs(first, SCREEN_DATE).add(5, 'year')), opensOn: first }
  }

  get birth() {
    return this.quote![birthField(this.quote!)]
  }
  set birth(date: string) {
    this.quote![birthField(this.quote!)] = date
  }

  /** What looks wrong about the dates. The insurer judges. */
  get datesRemark(): string {
    const { Travel_Start_Date: start, Travel_End_Date: end, Max_Cover_SingleTrip_days: days } = this.quote!
    if (!start || !end) return ''
    // Without a number of days the last day follows a late first one.
    if (!this.questions.days)
      return start === end ? 'The policy covers one day only. Please choose the last day.' : ''
    return days && daysBetween(start, end) !== Number(days)
      ? 'The dates cover another number of days than you have entered. The insurer may refuse that.'
      : ''
  }

  /** The end follows from the start and the number of days; a family has no such number. */
  get disableEndDate() {
    return this.isLate && this.questions.days
  }

  /** Another traveller goes where such a one can. */
  LoadTripTypes(traveller: string) {
    this.quote!.TravellerType = traveller
    this.quote!.TripType = tripsOf(traveller)[0]!.id
  }

  fnFromDatecng(start: string) {
    const quote = this.quote!
    const isFirst = !quote.Travel_Start_Date
    quote.Travel_Start_Date = start
    const end = endDate(quote, 'start')
    this.isLate ||= end !== quote.Travel_End_Date
    quote.Travel_End_Date = end
    // Days that were typed before count from now on.
    if (this.questions.days && (isFirst || this.isLate)) this.ChangeEndDate(quote.Max_Cover_SingleTrip_days)
  }

  ChangeEndDate(days: string) {
    const quote = this.quote!
    quote.Max_Cover_SingleTrip_days = days
    quote.Travel_End_Date = endDate(quote, 'days')
  }

  /** Nobody who lives abroad is insured: the answer is taken back. */
  NRIPolicyMsg() {
    void this.shell.dialogs.tell('Policy cannot be issued as the proposer is a non-resident Indian')
    this.quote!.Residing_In_India = ''
  }

  ShowImmigrationPolicy() {
    void this.shell.dialogs.tell(
      'Please note on an immigration visa, you can avail the insurance for a maximum of 60days',
    )
  }

  protected findFaults() {
    return quoteFaults(this.quote!, this.today)
  }

  async CalculatePremium() {
    if (this.check()) return
    await this.doOnce(() => this.GetCoverageDetails())
  }

  private async GetCoverageDetails() {
    const { shell, purchase } = this
    const processId = processOf(purchase)
    const CoverageDetails = quoteDetails(this.quote!)
    const CoverageDetailsList = await askInsurer<CoverageAnswer>(
      shell,
      'InsuranceCalculate/CoverageDetails',
      { CoverageDetails },
      processId,
    )
    if (!CoverageDetailsList) return
    const CoverageDetailsRequest = { Header: shell.GetHeader(processId), CoverageDetails }
    // The plan that was chosen before has another price now.
    this.keep({ CoverageDetailsRequest, CoverageDetailsList, PremiumDetailsList: undefined })
    this.editing = false
  }

  /** Asks for the price of a plan, and goes on to its proposal. */
  async SelectPremium(PlanName: string) {
    if (this.check()) return void (this.editing = true)
    await this.doOnce(async () => {
      const { shell, purchase } = this
      const PremiumDetailsList = await askPremium(shell, purchase, PlanName)
      if (PremiumDetailsList && this.keep({ PremiumDetailsList })) shell.LoadPage('InsuranceBooking')
    })
  }

  private keep(change: Partial<InsuranceCoverage>): boolean {
    const { shell, quote, names } = this
    this.purchase = { ...this.purchase, ...change, ...names, Email: quote!.Email, Quote: quote! }
    const isKept = writePurchase(shell, this.purchase)
    if (!isKept) void shell.dialogs.tellNoRoom()
    return isKept
  }
}
