import { loadCountries } from '@/refdata/countries'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import type { PaxType } from './passenger'
import { readSavedTravellers, type SavedTraveller, type SavedTravellersAnswer } from './saved_traveller'
import { SavedTravellerEditor } from './SavedTravellerEditor'

/** The forms of a booking that saved travellers are put into. */
export interface TravellerPlaces {
  /** How many of the type travel. */
  countOf(type: PaxType): number
  isPlaced(traveller: SavedTraveller): boolean
  /** Puts these travellers into the forms of the type, in this order. */
  place(type: PaxType, travellers: SavedTraveller[]): void
}

/** The signed-in user's saved travellers, "frequent passengers": chosen for a booking, and kept up to date. */
export class SavedTravellers extends Controller {
  PassengerData: SavedTraveller[] = []
  /** Why nobody is listed. */
  NoRecordFound = ''
  listOpen = false
  reading = false
  readonly editor: SavedTravellerEditor
  private question = 0

  constructor(
    private readonly shell: Shell,
    /** 1 flights, 2 buses, 3 hotels */
    private readonly Productid: 1 | 2 | 3,
    private readonly places: TravellerPlaces,
  ) {
    super()
    this.editor = new SavedTravellerEditor(shell, Productid, () => this.FrequentPassengers())
  }

  /** Opens the list with whom it had last, and reads it anew. */
  FrequentPassengers() {
    this.listOpen = true
    return this.GetPassenger()
  }

  /** Reads the travellers of whoever is signed in; guests have none. */
  async GetPassenger() {
    const { UserInfo } = this.shell.root
    if (!UserInfo) return
    const question = ++this.question
    this.reading = true
    const request = { Productid: this.Productid, CustomerMobile: UserInfo.CustomerMobile }
    const options = { header: 'none', bearer: true } as const
    const [answer, countries] = await Promise.all([
      this.shell.server.post<SavedTravellersAnswer>('Trading/GetPassengerDetails', request, options),
      loadCountries(),
    ])
    if (question !== this.question) return
    this.reading = false
    // A list that was read before is better than none.
    if (answer.kind !== 'noAnswer')
      this.PassengerData = answer.kind === 'success' ? readSavedTravellers(answer.data, countries) : []
    this.NoRecordFound = this.PassengerData.length
      ? 'Nobody whom you have saved is of the age of those who travel.'
      : answer.text || 'Please Try Again'
  }

  /** Those of a type that travels, in the agency's order. */
  listed(type: PaxType) {
    return this.PassengerData.filter(({ Pax_type }) => Pax_type === type && this.places.countOf(type))
  }

  isChosen(traveller: SavedTraveller) {
    return this.places.isPlaced(traveller)
  }

  /** No more can be chosen of a type than travel. */
  canChange(traveller: SavedTraveller) {
    const { Pax_type } = traveller
    const chosen = this.listed(Pax_type).filter((one) => this.isChosen(one)).length
    return this.isChosen(traveller) || chosen < this.places.countOf(Pax_type)
  }

  /** Ticks or unticks a traveller: the forms follow at once. */
  ChangeChkState(traveller: SavedTraveller) {
    if (!this.canChange(traveller)) return
    const { Pax_type, Passengerid } = traveller
    const chosen = this.listed(Pax_type).filter(
      (one) => this.isChosen(one) !== (one.Passengerid === Passengerid),
    )
    this.places.place(Pax_type, chosen)
  }
}
