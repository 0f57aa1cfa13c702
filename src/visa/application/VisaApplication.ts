import { newId } from '@/shell/request_header'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import type { PaxType } from '@/travellers/ages'
import { countedTypes, FareDetails } from '../visa_fares'
import { readFields, type Section, type VisaField } from '../visa_fields'
import type { VisaCategory } from '../visa_record'
import type { ApplicationDraft, ChosenVisa } from './application_draft'
import { dateRanges, travellerFaults } from './application_rules'
import { TravelDates } from './TravelDates'
import { VisaContact } from './VisaContact'
import { VisaSection } from './VisaSection'
import { VisaTraveller } from './VisaTraveller'

const MAX_TRAVELLERS = 9

/** Everything that is filled in for a visa: dates, contact, and what each traveller is asked. */
export class VisaApplication extends Controller {
  private readonly id: string
  readonly fields: readonly VisaField[]
  readonly dates: TravelDates
  readonly contact: VisaContact
  travellers: VisaTraveller[]
  readonly sections: Record<Section, VisaSection>

  constructor(
    private readonly shell: Shell,
    readonly chosen: ChosenVisa,
    draft?: ApplicationDraft,
  ) {
    super()
    this.id = draft?.id ?? newId()
    this.fields = readFields(this.visa.DocumentDetails)
    this.dates = new TravelDates(shell, this.visa)
    this.contact = new VisaContact(shell)
    this.travellers = draft
      ? draft.travellers.map((kept) => new VisaTraveller(shell, kept.Paxtype, kept))
      : [new VisaTraveller(shell, 'ADT')]
    if (draft) {
      const { Tentativedeparturedate, Tentativearrivaldate, PaxMobileNumber, MobileCode, EmailID } = draft
      Object.assign(this.dates, { Tentativedeparturedate, Tentativearrivaldate })
      Object.assign(this.contact, { PaxMobileNumber, EmailID })
      // Another country may have been chosen since.
      if (PaxMobileNumber && MobileCode) this.MobileCode = MobileCode
    }
    const first = this.travellers[0]!.id
    const section = (number: Section) => new VisaSection(number, first, (number) => this.faultsOf(number))
    this.sections = { 1: section(1), 2: section(2), 3: section(3) }
  }

  get visa(): VisaCategory {
    return this.chosen.SelectedVisa
  }

  /** The calling code of the contact's number: its rules and the agency's records follow it. */
  get MobileCode() {
    return this.contact.MobileCode
  }
  set MobileCode(code: string) {
    this.contact.MobileCode = this.shell.root.MobileCode = code
  }

  /** Without the pictures. */
  get draft(): Omit<ApplicationDraft, 'savedAt' | 'owner'> {
    const { id, dates, contact, travellers } = this
    return {
      id,
      ...this.chosen,
      Tentativedeparturedate: dates.Tentativedeparturedate,
      Tentativearrivaldate: dates.Tentativearrivaldate,
      PaxMobileNumber: contact.PaxMobileNumber,
      MobileCode: this.MobileCode,
      EmailID: contact.EmailID,
      travellers: travellers.map(({ Paxtype, details, answers }) => ({ Paxtype, details, answers })),
    }
  }

  /** Nothing when a traveller has no price. */
  get price() {
    return FareDetails(
      this.visa.FareDetails,
      this.travellers.map(({ Paxtype }) => Paxtype),
    )
  }

  /** Types with a counter of their own; none where everybody costs the same. */
  get countedTypes() {
    return countedTypes(this.visa.FareDetails)
  }

  countOf(type: PaxType) {
    return this.travellers.filter(({ Paxtype }) => Paxtype === type).length
  }

  get isFull() {
    return this.travellers.length >= MAX_TRAVELLERS
  }

  AddVisaField(type: PaxType = 'ADT') {
    if (this.isFull) return
    const added = new VisaTraveller(this.shell, type)
    this.travellers.push(added)
    this.sections[1].shown = added.id
  }

  /** Somebody has to travel; where types are counted, an adult. */
  canRemove({ Paxtype }: Pick<VisaTraveller, 'Paxtype'>) {
    return (
      this.travellers.length > 1 &&
      (!this.countedTypes.length || Paxtype !== 'ADT' || this.countOf('ADT') > 1)
    )
  }

  RemovalVisaField(traveller: VisaTraveller) {
    if (!this.canRemove(traveller)) return
    this.travellers = this.travellers.filter(({ id }) => id !== traveller.id)
    for (const section of Object.values(this.sections))
      if (section.shown === traveller.id) section.shown = this.travellers[0]!.id
  }

  /** The minus of a type's counter: whoever came last goes first. */
  removeLast(type: PaxType) {
    const last = this.travellers.filter(({ Paxtype }) => Paxtype === type).at(-1)
    if (last) this.RemovalVisaField(last)
  }

  /** The days that date fields offer. */
  get ranges() {
    return dateRanges(this.dates.Todaydate)
  }

  fieldsOf(section: Section) {
    return this.fields.filter((field) => field.section === section && field.control)
  }

  /** Whether a section may be left; marks all that is missing. */
  VisaValidation(section: Section): boolean {
    // Where a picture says nothing, the fields that are still to be typed have to show.
    for (const traveller of this.travellers) if (traveller.unread) traveller.enterDetails()
    const forms = [this.dates, this.contact, this.sections[section]]
    return forms.filter((form) => form.check()).length === 0
  }

  private faultsOf(section: Section) {
    const { travellers, fields, dates } = this
    return travellers.flatMap((_, index) =>
      travellerFaults(travellers, index, section, fields, dates.Todaydate),
    )
  }
}
