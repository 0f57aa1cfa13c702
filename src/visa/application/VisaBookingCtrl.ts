import dayjs from 'dayjs'
import { watch } from 'vue'
import { isTotalAgreed } from '@/checkout/hand_over'
import { chargeRows, sumOf } from '@/checkout/price_rows'
import type { PriceRow } from '@/checkout/PriceSummary.vue'
import { dateCL } from '@/localisation/localisation'
import { isBegun, readOpenOrder } from '@/payment/orders'
import { clearFlowStep, flowStep } from '@/shell/page_flow'
import { newId } from '@/shell/request_header'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import { CallBack } from '../CallBack'
import { offerName } from '../visa_countries'
import type { Section } from '../visa_fields'
import { keepVisaRecord, readVisaRecord, returnMarker } from '../visa_record'
import { applicationDrafts } from './application_draft'
import { readBooking } from './booking_record'
import { VisaApplication } from './VisaApplication'
import { VisaPayment } from './VisaPayment'

/** The sections, and the payment. */
type Step = Section | 4

const titles: Record<Step, string> = {
  1: 'Add basic details',
  2: 'Important Information',
  3: 'Plan Disclaimer',
  4: 'Make Full Payment',
}

/** The application for the visa that was chosen, step by step, down to its payment. */
export class VisaBookingCtrl extends Controller {
  readonly ProcessID = newId()
  readonly payment: VisaPayment
  readonly callBack: CallBack
  application: VisaApplication | null = null
  /** No visa has been chosen. */
  missing = false
  /** An application was taken up again: its pictures have to be added once more. */
  resumed = false
  /** The open step; none when it was folded. */
  open: Step | 0 = 1
  /** The last step that may be opened. */
  reached: Step = 1
  AlertAgree = false
  /** The process id, once a payment has begun. */
  private paying?: string

  constructor(private readonly shell: Shell) {
    super()
    this.payment = new VisaPayment(shell, this.ProcessID)
    this.callBack = new CallBack(
      shell,
      () => {
        const { visa, chosen } = this.application!
        return {
          PassportIssuingCountry: visa.CompanyCountry,
          DestinationCounrtyCode: visa.DestinationCountry,
          PurposeVisaType: chosen.CategoryName,
        }
      },
      this.ProcessID,
    )
  }

  async start() {
    const { shell } = this
    const { local, run } = shell.platform
    // What is filled in is kept at every change.
    watch(
      () => this.application?.draft,
      () => this.keep(),
      { deep: true },
    )
    watch(
      () => shell.root.UserInfo,
      () => this.application?.contact.fillFromUser(),
    )
    const record = await readVisaRecord(run)
    const drafts = applicationDrafts.read(shell)
    const source = (record?.SelectedVisa ? record : drafts[0]) ?? {}
    const { SelectedVisa, CategoryName = '', DocumentRequirements, ProcessID: paying } = source
    const isOpen = (id?: string) => {
      const order = id && readOpenOrder(local, id)
      return Boolean(order && isBegun(order))
    }
    const step = flowStep(local)
    if (isOpen(paying) || (step === 'paying' && paying && readBooking(local, paying)))
      return shell.LoadPage(`VisaConfirmation/refno=${paying}`)
    if (step) return shell.LoadPage('home')
    if (!SelectedVisa?.FareDetails.length) return void (this.missing = true)
    const chosen = { SelectedVisa, CategoryName, DocumentRequirements }
    // What may have been paid for is not applied for again.
    const draft = drafts.find(
      (one) => one.SelectedVisa.SubCategoryID === SelectedVisa.SubCategoryID && !isOpen(one.ProcessID),
    )
    this.resumed = Boolean(draft?.travellers.some(({ details }) => details.ApplicantName))
    this.application = new VisaApplication(shell, chosen, draft)
    await this.payment.choice.InitPG()
  }

  back() {
    if (this.open > 1)
      this.open = this.steps[this.steps.findIndex(({ step }) => step === this.open) - 1]!.step
    else this.ChangeVisaDetails()
  }

  /** The steps that this visa has, in their order. */
  get steps() {
    const { application, reached, payment } = this
    const shown = ([1, 2, 3, 4] as const).filter(
      (step) => step === 1 || step === 4 || application!.fieldsOf(step).length,
    )
    return shown.map((step) => ({
      step,
      title: titles[step],
      locked: step > reached,
      done: step === 4 ? Boolean(payment.choice.PG_Mode) : step < reached,
    }))
  }

  /** A tap on a step's header. */
  Focusselectcollapse(step: Step) {
    if (step > this.reached) return
    this.open = step === 1 && this.open === 1 ? 0 : step
  }

  /** "Next" */
  async Nextcollapse(section: Section) {
    // What is missing can be seen, also where the section was folded.
    if (!this.application!.VisaValidation(section)) return void (this.open = section)
    const next = this.steps.find(({ step }) => step > section)!.step
    if (next === 4 && !(await this.agree())) return
    this.reached = Math.max(next, this.reached) as Step
    this.open = next
  }

  private async agree() {
    this.AlertAgree ||= await this.shell.dialogs.ask({
      title: 'Disclaimer',
      text: 'The embassy alone decides on a visa. Its fees and ours are not refunded when it refuses one, or when details or documents turn out to be wrong. I have checked that everything is as it stands in the passports.',
      ok: 'I Agree',
      cancel: 'Back',
    })
    return this.AlertAgree
  }

  /** What is paid, with what the gateway takes for it. */
  get priceRows(): PriceRow[] {
    const price = this.application!.price!
    return [
      { label: 'Embassy Fees', amount: price.totalTaxFee },
      { label: 'Service Fees', amount: price.ServiceFee },
      ...chargeRows(this.payment.choice.Gateway_Charges),
    ]
  }

  get payable() {
    return sumOf(this.priceRows)
  }

  /** "Pay" */
  async BookingConfirmation() {
    const { shell, payment, application } = this
    for (const section of [1, 2, 3] as const)
      if (!application!.VisaValidation(section)) return void (this.open = section)
    if (!payment.choice.PG_Mode) return shell.dialogs.ShowError('Please Select Payment Mode')
    if (!application!.price) return void shell.dialogs.tell('No price is known for one of the travellers.')
    await this.doOnce(() => this.confirm())
  }

  private async confirm() {
    const { shell, payment, application } = this
    const { CurrencyCode } = application!.price!
    if (!(await isTotalAgreed(shell, payment.choice, () => this.payable, CurrencyCode))) return
    const isSure = await shell.dialogs.ask({
      title: 'Confirm your application',
      text: 'Your application will be sent to our visa team, and the payment begins.',
      ok: 'Confirm',
      cancel: 'Back',
    })
    if (isSure) await payment.VisaTempBooking(application!, () => this.leave())
  }

  /** Whoever opens the application again is led to its payment. */
  private async leave() {
    this.paying = this.ProcessID
    this.keep()
    await keepVisaRecord(this.shell.platform.run, { ProcessID: this.ProcessID })
  }

  private keep() {
    const { application, paying: ProcessID } = this
    if (application) applicationDrafts.keep(this.shell, { ...application.draft, ProcessID })
  }

  /** "Change Visa": back to the visas on offer. */
  ChangeVisaDetails() {
    const { shell, application } = this
    const { local, run } = shell.platform
    if (!application) return shell.LoadPage('visa')
    clearFlowStep(local)
    local.write(returnMarker(run), '1')
    const { Countryname = '' } = application.visa.CountryDetail[0] ?? {}
    shell.LoadPage(`visa/${offerName(Countryname, application.chosen.CategoryName)}`)
  }

  /** A chat with the agency's visa experts, who see what it is about. */
  get WhatsupURLlink() {
    const { Address, Phone: phone } = this.shell.Config.VisaChat
    const { visa, chosen } = this.application!
    const text = offerName(visa.CountryDetail[0]?.Countryname ?? '', chosen.CategoryName)
    const query = new URLSearchParams({ phone, text, type: 'phone_number', app_absent: '0' })
    return Address && phone && `${Address}/send/?${query}`
  }

  get Today() {
    return dateCL(dayjs(this.shell.platform.now()).format('D MMM YYYY'))
  }

  /** "Get Visa by" */
  get ProcessEnddate() {
    const day = dayjs(this.shell.platform.now()).add(this.application!.visa.DaysRequired, 'day')
    return dateCL(day.format('D MMM YYYY'))
  }
}
