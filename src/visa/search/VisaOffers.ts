/*
 * Finds the visas for the destination and purpose named in the address and opens the application
 * for the one selected. `start` either shows the record kept in the run store or calls `load`,
 * which checks both names against the known countries and the server's purposes before it fetches
 * the visas. Both ways end in `show`, which fills `details`; `categories` and `UploadDocDetails`
 * are derived from that on each read. `SelectVisa` writes the choice into the same record, which
 * the application page is opened with.
 */
import { isWebAddress } from '@/platform/web_address'
import { Controller } from '@/shell/screen'
import { isUndecided } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { CallBack } from '../CallBack'
import { addressName, visaCountries, type VisaCountry } from '../visa_countries'
import { readFields } from '../visa_fields'
import {
  isOfferOf,
  keepVisaRecord,
  readVisaDetails,
  readVisaRecord,
  returnMarker,
  visaCall,
  visaTab,
  type Requirement,
  type VisaCategory,
  type VisaDetails,
} from '../visa_record'
import { FetchDocRequirements, TouristAttractions, type Attraction } from './travel_guide'
import { GetSearchDetails } from './visa_lists'

/** The visas on offer for a destination and a purpose, and what is worth knowing about them. */
export class VisaOffers extends Controller {
  state: 'loading' | 'shown' | 'unknown' | 'unanswered' = 'loading'
  details: VisaDetails | null = null
  DocumentsReq: Requirement[] = []
  lobjTouristAttractions: Attraction[] = []
  /** Whose passport it is for, where that was asked. */
  Passportcountry = ''
  readonly callBack: CallBack
  /** The destination; nothing where the address names none that is known. */
  private readonly country?: VisaCountry
  private readonly purpose: string

  /** `offer` is the address' name for them: "srilanka-touristvisa". */
  constructor(
    private readonly shell: Shell,
    offer: string,
  ) {
    super()
    const [destination = '', purpose = ''] = offer.split('-')
    this.country = visaCountries.find(({ Countryname }) => addressName(Countryname) === destination)
    this.purpose = purpose
    // Hands over a function instead of values, because the passport, the details and the
    // categories are filled in only after construction.
    this.callBack = new CallBack(shell, () => ({
      PassportIssuingCountry: this.Passportcountry || this.categories[0]?.CompanyCountry || 'IN',
      DestinationCounrtyCode: this.country?.CountryCode ?? '',
      PurposeVisaType: this.details?.CategoryName ?? '',
    }))
  }

  async start() {
    const { run, local } = this.shell.platform
    const kept = await readVisaRecord(run)
    this.Passportcountry = kept?.Passportcountry ?? ''
    const mayRestore = local.read(returnMarker(run)) === '1'
    // The marker alone is not enough, as the record may belong to another destination or purpose.
    // With Sri Lanka kept, an address for Viet Nam still goes to `load`.
    if (mayRestore && this.country && isOfferOf(kept, this.country.CountryCode, this.purpose)) {
      this.DocumentsReq = kept.DocumentRequirements ?? []
      this.show(kept)
    } else await this.load()
  }

  async load() {
    const { shell, country } = this
    this.state = 'loading'
    // Without a known country this is undefined and no request is made; null means that the server
    // gave no lists. The next lines depend on the difference: null ends as "unanswered", undefined
    // as "unknown".
    const lists = country && (await GetSearchDetails(shell))
    if (lists === null) return void (this.state = 'unanswered')
    const purpose = lists?.purposes.find(({ CategoryName }) => addressName(CategoryName) === this.purpose)
    if (!country || !purpose) return void (this.state = 'unknown')
    // Neither this nor the attractions are awaited, so the visas can be shown before them and each
    // list fills in when it arrives.
    void FetchDocRequirements(shell, country).then((groups) => (this.DocumentsReq = groups))
    void TouristAttractions(shell, country).then((places) => (this.lobjTouristAttractions = places))
    const { CategoryID, CategoryName, TypeID } = purpose
    const answer = await shell.server.post(
      'Trading/GetVisaDetails',
      { CategoryID, DestinationCounrtyCode: country.CountryCode, TypeID },
      visaCall,
    )
    shell.tellMissingLogin(answer)
    // Has to come before the check for success: an undecided call stays on this page as
    // "unanswered", while any other failure is told, read and followed by a return to the search.
    if (isUndecided(answer)) return void (this.state = 'unanswered')
    if (answer.kind !== 'success') {
      shell.tellAnswer(answer)
      await shell.dialogs.allRead()
      return shell.LoadPage('visa')
    }
    this.show(readVisaDetails(answer.data, country, CategoryName))
  }

  private show(details: VisaDetails) {
    this.details = details
    this.state = 'shown'
  }

  get Countryname() {
    return this.country?.Countryname ?? ''
  }

  /** Those for the traveller's own passport, where it is known. */
  get categories(): VisaCategory[] {
    const { details, Passportcountry } = this
    // A visa that names no passport country suits all passports. For the passport "LK", visas of
    // "LK" and of "" remain and those of "IN" go.
    return (details?.CategoryDetails ?? []).filter(
      ({ CompanyCountry }) => !Passportcountry || !CompanyCountry || CompanyCountry === Passportcountry,
    )
  }

  /** The documents to upload, each once. */
  get UploadDocDetails() {
    const documents = this.categories
      .flatMap(({ DocumentDetails }) => readFields(DocumentDetails))
      .filter(({ section }) => section === 3)
    // A Map keeps the place of a key's first entry but the value of its last. Reversing twice
    // therefore keeps the first definition of a title at the place of its last one: A1, B, A2
    // becomes B, A1.
    return [...new Map(documents.reverse().map((field) => [field.title, field])).values()].reverse()
  }

  /** Opens the application for a visa. */
  async SelectVisa(visa: VisaCategory) {
    const { shell, details, DocumentsReq } = this
    if (!details) return
    const { run, local } = shell.platform
    // The undefined fields matter: they override what the kept record holds under these names and
    // vanish in its JSON, so an earlier payment's `ProcessID` does not stick to the new choice.
    const record = {
      ...details,
      SelectedVisa: visa,
      DocumentRequirements: DocumentsReq.length ? DocumentsReq : undefined,
      ProcessID: undefined,
    }
    const isKept = await this.doOnce(() => keepVisaRecord(run, record))
    // `keepVisaRecord` gives true or false, so undefined means that `doOnce` had no result of it.
    // That ends silently, while false is told as a lack of room.
    if (isKept === undefined) return
    if (!isKept) return void shell.dialogs.tellNoRoom()
    local.write(returnMarker(run), '0')
    shell.LoadPage(`VisaBooking/refno=${visaTab(run)}`)
  }

  RedirectTourist(link: string) {
    if (isWebAddress(link)) window.open(link)
  }
}
