/*
 * Runs the visa search form, or hands the screen to `VisaOffers` when the address names an offer.
 * For the form, `start` first clears leftovers of earlier searches and payments, then reads the
 * drafts and lastly loads the choices. `Search` keeps the passport country in the run's visa
 * record and opens an address made of country and purpose, where `VisaOffers` picks the passport
 * up again. Drafts take another way: `continueDraft` rebuilds that record from the draft and goes
 * straight to the application.
 */
import { CheckedForm, faultsOf } from '@/components/CheckedForm'
import { clearFlows } from '@/payment/flow_storage'
import { clearOrders, isBegun, isOrderKept, readOpenOrder } from '@/payment/orders'
import { clearFlowStep } from '@/shell/page_flow'
import type { Shell } from '@/shell/shell'
import { applicationDrafts, type ApplicationDraft } from '../application/application_draft'
import { addressName, offerName, visaCountries, type VisaCountry } from '../visa_countries'
import { forgetVisaRecord, keepVisaRecord, returnMarker, visaTab } from '../visa_record'
import { capitalize, GetSearchDetails, isTourist } from './visa_lists'
import { VisaOffers } from './VisaOffers'

/** Where a visa is looked for; with a destination and a purpose in the address it shows what is on offer. */
export class VisaSearchCtrl extends CheckedForm {
  /** Nothing while the search is stated. */
  readonly offers: VisaOffers | null
  Destination = ''
  Passportcountry = ''
  Purposevisit = ''
  readonly BindDestination = visaCountries
  BindPassportcountry: VisaCountry[] = []
  BindPurposevisit: { CategoryID: string; CategoryName: string }[] = []
  PopularCountry: VisaCountry[] = []
  loading = false
  /** Applications that were left, or their payments. */
  drafts: ApplicationDraft[] = []

  constructor(private readonly shell: Shell) {
    super()
    const [offer = ''] = shell.screenParameter.split('?')
    this.offers = offer ? new VisaOffers(shell, offer.toLowerCase()) : null
    const typed = () => ({ Destination: this.Destination, Passportcountry: this.Passportcountry })
    // Stands at the end because the field initialisers have run by then; whatever is taken here
    // replaces their empty values.
    Object.assign(this, shell.typed.take('visa', typed))
  }

  async start() {
    const { local, run, now } = this.shell.platform
    clearFlowStep(local)
    // With an offer in the address nothing below runs, so the kept record and its marker are still
    // there for `VisaOffers` to restore from.
    if (this.offers) return this.offers.start()
    local.write(returnMarker(run), '0')
    // Other searches of this run end here.
    clearFlows(run, (id) => id === visaTab(run), 'visa')
    const time = now().getTime()
    // Orders go first, since the flows cleared next are judged by whether their order is still
    // kept. Both use the same `time`, so that an order cannot expire between the two steps.
    clearOrders(local, time)
    clearFlows(local, (id) => isOrderKept(local, id, time), 'visa')
    this.drafts = applicationDrafts.read(this.shell)
    // Whoever looks anew may have another passport at hand.
    await keepVisaRecord(run, { Passportcountry: undefined })
    await this.load()
  }

  back() {
    this.shell.LoadPage(this.offers ? 'visa' : 'home')
  }

  async load() {
    this.loading = true
    const lists = await GetSearchDetails(this.shell)
    this.loading = false
    // Without lists the choices stay as they are; on a first load they are empty, and
    // `Purposevisit` then counts as a fault in `findFaults`.
    if (!lists) return
    this.BindPassportcountry = lists.passportCountries
    // Ids may come as numbers, but `Search` compares them strictly with the text in
    // `Purposevisit`, so they are made text here.
    this.BindPurposevisit = lists.purposes.filter(isTourist).map(({ CategoryID, CategoryName }) => ({
      CategoryID: String(CategoryID),
      CategoryName: capitalize(CategoryName),
    }))
    this.Purposevisit = this.BindPurposevisit.at(-1)?.CategoryID ?? ''
    this.PopularCountry = lists.popular
  }

  async Search() {
    if (this.check()) return
    // Has to be finished before the page changes, because the offers read the passport country
    // from this record when they start.
    await keepVisaRecord(this.shell.platform.run, { Passportcountry: this.Passportcountry })
    const purpose = this.BindPurposevisit.find(({ CategoryID }) => CategoryID === this.Purposevisit)!
    this.openOffer(this.Destination, addressName(purpose.CategoryName))
  }

  /** A popular destination. */
  Redirectsearch(code: string) {
    this.openOffer(code, 'touristvisa')
  }

  private openOffer(code: string, purpose: string) {
    const country = visaCountries.find(({ CountryCode }) => CountryCode === code)
    // Popular destinations come from the server and may have a code that is not in
    // `visaCountries`; these get the message instead of a page.
    if (country) this.shell.LoadPage(`visa/${offerName(country.Countryname, purpose)}`)
    else void this.shell.dialogs.tell('Our Visa services will start soon for this destination')
  }

  /** The payment of an application that was left has begun, and its end is not known. */
  isPaying({ ProcessID }: ApplicationDraft) {
    // A draft without a `ProcessID` has no order to look up and counts as not being paid.
    const order = ProcessID && readOpenOrder(this.shell.platform.local, ProcessID)
    return Boolean(order && isBegun(order))
  }

  /** It goes on with its own visa, whatever was looked at since. */
  async continueDraft({ SelectedVisa, CategoryName, DocumentRequirements, ProcessID }: ApplicationDraft) {
    const { shell } = this
    const { run } = shell.platform
    // `keepVisaRecord` merges into what is there. Without this removal the visas and the passport
    // country of another search would be mixed into the draft's record.
    forgetVisaRecord(run)
    const isKept = await keepVisaRecord(run, { SelectedVisa, CategoryName, DocumentRequirements, ProcessID })
    if (isKept) shell.LoadPage(`VisaBooking/refno=${visaTab(run)}`)
    else void shell.dialogs.tellNoRoom()
  }

  forgetDraft({ id }: ApplicationDraft) {
    // Compares ids and not visas, since several drafts may be for the same visa.
    applicationDrafts.remove(this.shell, (draft) => draft.id === id)
    this.drafts = applicationDrafts.read(this.shell)
  }

  protected findFaults() {
    return faultsOf({
      Destination: !this.Destination && 'Please Select the Destination',
      Passportcountry: !this.Passportcountry && 'Please Select the Passport Country',
      Purposevisit: !this.Purposevisit && 'Please Select the Visit Purpose',
    })
  }
}
