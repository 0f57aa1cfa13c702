import { loadCountries } from '@/refdata/countries'
import { uniqueBy } from '@/shell/lists'
import { Controller, Latest } from '@/shell/screen'
import { isAnswered, serverText } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { MobileNumberValidate } from './contact_checks'
import { typeNames, type TravellerForm } from './passenger'
import { isPlaced, SelectPassenger, renewPlaces } from './saved_places'
import {
  readSavedTravellers,
  type SavedFor,
  type SavedTraveller,
  type SavedTravellersAnswer,
} from './saved_traveller'
import { SavedTravellerEditor } from './SavedTravellerEditor'

/** What a man reads for whom only seats for women are left. */
export const LADIES_ONLY = 'This Seat  Reserved for Ladies Please Select Another Seat'

interface Booking {
  /** The places that saved travellers are put into. */
  forms: readonly TravellerForm[]
  /** The number that an agent typed for the customer, whose travellers then are listed. */
  customerMobile?: () => string
  /** Code of the airline of the way out. */
  onwardAirline?: string
}

/** The signed-in user's saved travellers, "frequent passengers": chosen for a booking, and kept up to date. */
export class SavedTravellers extends Controller {
  PassengerData: SavedTraveller[] = []
  /** Why nobody is listed. */
  NoRecordFound = ''
  listOpen = false
  reading = false
  readonly editor: SavedTravellerEditor
  private readonly latest = new Latest()

  constructor(
    private readonly shell: Shell,
    private readonly Productid: SavedFor,
    private readonly booking: Booking,
  ) {
    super()
    this.editor = new SavedTravellerEditor(
      shell,
      Productid,
      () => this.CustomerMobile,
      () => this.FrequentPassengers(),
    )
  }

  /** Opens the list with whom it had last, and reads it anew. */
  FrequentPassengers() {
    this.listOpen = true
    return this.GetPassenger()
  }

  /** Reads the travellers of whoever is signed in; guests have none. Gives nothing when the agency doesn't tell. */
  async GetPassenger(): Promise<readonly SavedTraveller[] | undefined> {
    if (!this.shell.root.UserInfo) return undefined
    this.reading = true
    const request = { Productid: this.Productid, CustomerMobile: this.CustomerMobile }
    const options = { header: 'none', bearer: true } as const
    const found = await this.latest.of(
      Promise.all([
        this.shell.server.post<SavedTravellersAnswer>('Trading/GetPassengerDetails', request, options),
        loadCountries(),
      ]),
    )
    if (!found) return undefined
    const [answer, countries] = found
    this.reading = false
    // A list that was read before is better than none.
    if (isAnswered(answer))
      this.PassengerData = answer.kind === 'success' ? readSavedTravellers(answer.data, countries) : []
    if (answer.kind === 'success')
      renewPlaces(this.booking.forms, this.PassengerData, this.booking.onwardAirline)
    this.NoRecordFound = this.PassengerData.length
      ? 'Nobody whom you have saved is of the age of those who travel.'
      : serverText(answer) || 'Please Try Again'
    return isAnswered(answer) ? this.PassengerData : undefined
  }

  /** Those who can travel, in the agency's order: one group for each kind of place that the booking has. */
  get groups() {
    const kinds = this.booking.forms.map(({ types }) => ({ types, key: types.join() }))
    return uniqueBy(kinds, 'key')
      .map(({ types: [type, ...others], key }) => ({
        name: type && !others.length ? typeNames[type] : 'Passenger',
        travellers: this.PassengerData.filter(({ Pax_type }) => [type, ...others].includes(Pax_type)),
        key,
      }))
      .filter(({ travellers }) => travellers.length)
  }

  isChosen(traveller: SavedTraveller) {
    return isPlaced(this.booking.forms, traveller)
  }

  /** No more can be chosen than there are places for them. */
  canChange(traveller: SavedTraveller) {
    const places = this.booking.forms.filter(({ types }) => types.includes(traveller.Pax_type))
    return (
      this.isChosen(traveller) || this.chosen.filter((one) => isPlaced(places, one)).length < places.length
    )
  }

  /** Ticks or unticks a traveller: the forms follow at once. */
  ChangeChkState(traveller: SavedTraveller) {
    if (!this.canChange(traveller)) return
    const { forms, onwardAirline } = this.booking
    const chosen = this.PassengerData.filter(
      (one) => this.isChosen(one) !== (one.Passengerid === traveller.Passengerid),
    )
    if (!SelectPassenger(forms, chosen, onwardAirline)) this.shell.dialogs.ShowError(LADIES_ONLY)
  }

  private get chosen() {
    return this.PassengerData.filter((one) => this.isChosen(one))
  }

  /** The signed-in user's own number; only agents see the travellers of others. */
  private get CustomerMobile() {
    const { root, isAgent } = this.shell
    const { UserInfo, MobileCode } = root
    const typed = this.booking.customerMobile?.()
    const isTold = isAgent && !MobileNumberValidate(typed, MobileCode)
    return isTold ? typed : UserInfo?.CustomerMobile
  }
}
