/*
 * Turns the entries of a proposal into the pages that a plan asks for, and checks them. The forms
 * are made once and write into the entries they were given, while the list of pages is worked out
 * anew at each reading from the plan and the number of children. InsuranceBookingctrl walks
 * through that list by index and asks isComplete before it moves on or pays.
 */
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import type { InsuranceCoverage } from '../insurance_record'
import { AddressForm } from './AddressForm'
import { addressTexts, type AddressName } from './address_texts'
import { Details } from './Details'
import type { Entries } from './entries'
import { childCount, insuredParts } from './insured_parts'
import {
  burglaryFields,
  childFields,
  contactFields,
  doctorFields,
  healthFields,
  insuredFields,
  proposerFields,
  sponsorFields,
  spouseFields,
} from './proposal_fields'

/** Plan, proposer, insured, payment. */
export type Step = 1 | 2 | 3 | 4

/** One subject at a time. */
export interface Page {
  /**
   * Several pages can share a step, so an index into the pages is not a step number.
   */
  step: Step
  title: string
  details?: Details
  addresses?: AddressForm[]
  /** How many children are insured is asked beside the first. */
  asksForChildren?: boolean
}

/** What is filled in for a policy, page by page: only what this plan asks for. */
export class Proposal extends Controller {
  /**
   * Kept for as long as the proposal, so that faults already marked outlast a new list of pages.
   */
  private readonly forms: ReturnType<typeof createForms>
  private readonly addresses: Record<AddressName, AddressForm>

  constructor(
    shell: Shell,
    processId: string,
    private readonly purchase: InsuranceCoverage,
    readonly entries: Entries,
  ) {
    super()
    this.forms = createForms(this.entries)
    const address = (name: AddressName, source?: AddressForm) =>
      new AddressForm(shell, processId, this.entries.addresses[name], addressTexts[name], source)
    // Made first, because the other addresses take it as the source they can be copied from.
    const communication = address('communication')
    this.addresses = {
      communication,
      permanent: address('permanent', communication),
      sponsor: address('sponsor', communication),
      burglary: address('burglary', communication),
      doctor: address('doctor', communication),
    }
  }

  get pages(): Page[] {
    const { forms, addresses, entries } = this
    const parts = insuredParts(this.purchase)
    // Gives a list of one, so that a part the plan lacks can be spread as an empty list.
    const page = (step: Step, title: string, details?: Details, ...places: AddressForm[]): Page[] => [
      { step, title, details, addresses: places },
    ]
    // Forms beyond the count are only left out, and their entries stay: going from two children to
    // one and back loses nothing.
    const children = forms.children.slice(0, childCount(parts, entries))
    // Steps must stay in ascending order with payment last: a tap on a step leads to its first
    // page, and an index past the end falls back to the last page.
    return [
      ...page(1, 'Your plan', forms.contact),
      ...page(2, 'Who buys the policy?', forms.proposer),
      ...page(2, 'Where does the buyer live?', undefined, addresses.communication, addresses.permanent),
      ...page(3, 'Who is insured?', forms.insured),
      ...page(3, 'Nominee and health', forms.health),
      ...(parts.spouse ? page(3, 'Spouse', forms.spouse) : []),
      ...children.map((details, index) => ({
        step: 3 as const,
        title: index ? 'Second child' : 'First child',
        details,
        asksForChildren: parts.children > 1 && !index,
      })),
      ...(parts.home
        ? page(3, 'The home, insured against burglary', forms.burglary, addresses.burglary)
        : []),
      ...(parts.sponsor ? page(3, 'Who pays for the student?', forms.sponsor, addresses.sponsor) : []),
      ...(parts.doctor ? page(3, 'The family doctor', forms.doctor, addresses.doctor) : []),
      ...page(4, 'Payment'),
    ]
  }

  /** Whether a page can be left; marks all that is missing. */
  isComplete({ details, addresses = [] }: Page): boolean {
    // A check that returns something has found a fault. Using filter rather than some runs the
    // check on each form, so a second form is marked even if the first has faults. The payment
    // page has no forms and is complete.
    return [details, ...addresses].filter((form) => form?.check()).length === 0
  }

  /** The pin code of the profile brings its area with it. */
  async takeAddress(lines: { Address: string; Address2: string; Pincode: string }, area: string) {
    const { communication } = this.addresses
    Object.assign(communication.values, lines)
    if (!lines.Pincode) return
    // Awaited because the areas come from its answer. It picks the first area found, which stays
    // if the profile's area is not among them.
    await communication.CustomerPincode()
    const known = communication.areas.find(({ id }) => String(id) === area)
    if (known) communication.values.Area = known
  }
}

/**
 * Insured, health and spouse share one record, so a field name used in two of them would hold the
 * same value. Children are numbered from 1 for their fault texts.
 */
const createForms = (entries: Entries) => ({
  contact: new Details(contactFields, entries.contact),
  proposer: new Details(proposerFields, entries.CustomerCreation),
  insured: new Details(insuredFields, entries.InsurerCreation),
  health: new Details(healthFields, entries.InsurerCreation),
  spouse: new Details(spouseFields, entries.InsurerCreation),
  children: entries.ChildCreation.map((child, index) => new Details(childFields, child, index + 1)),
  sponsor: new Details(sponsorFields, entries.SponserCreation),
  burglary: new Details(burglaryFields, entries.BurglaryCreation),
  doctor: new Details(doctorFields, entries.DoctorCreation),
})
