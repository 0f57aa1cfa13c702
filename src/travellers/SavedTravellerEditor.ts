import { CheckedForm, faultsOf } from '@/components/CheckedForm'
import { loadCountries } from '@/refdata/countries'
import { screenDate } from '@/shell/dates'
import type { Shell } from '@/shell/shell'
import { pastDates, expiryDates } from './documents'
import { FrequentFlyerEntry } from './FrequentFlyerEntry'
import { copyOf, newForms, newPassenger, type Passenger, type PassengerForm } from './passenger'
import type { DateFieldName, PassengerField } from './passenger_fields'
import {
  BUS,
  deleteRequest,
  FLIGHT,
  saveRequest,
  type EditedTraveller,
  type SavedFor,
  type SavedTraveller,
} from './saved_traveller'

/** The result is in the first row of the first table, the server's text in that of the second. */
interface SaveAnswer {
  Table?: { Column1?: number | string }[]
  Table1?: { Column1?: string }[]
}

const FIELDS: PassengerField[] = [
  'Title',
  'First_Name',
  'Last_Name',
  'DOB',
  'Passport_Number',
  'Passport_Expiry',
  'Nationality',
  'Passport_Issuing_Country',
]

/** Adds a traveller to the signed-in user's saved ones, changes one, or deletes one. */
export class SavedTravellerEditor extends CheckedForm {
  open = false
  readonly form: PassengerForm
  /** Nobody knows whether somebody new was saved: sent once more, there would be two. */
  private unanswered = false
  /** Whom the form changes. */
  private edited: EditedTraveller
  /** Only airlines have such numbers. */
  readonly frequentFlyer: FrequentFlyerEntry | null

  constructor(
    private readonly shell: Shell,
    private readonly Productid: SavedFor,
    /** The mobile number under which travellers are saved. */
    private readonly CustomerMobile: () => string | undefined,
    /** Something was saved or deleted, or may have been. Gives those who are saved now, unless nobody tells. */
    private readonly onChange: () => Promise<readonly SavedTraveller[] | undefined>,
  ) {
    super()
    this.form = {
      ...newForms({ adults: 1, children: 0, infants: 0 }, shell.root.SelectedCountry)[0]!,
      // Nobody needs a passport on a bus.
      fields: Productid === BUS ? FIELDS.filter((field) => !field.startsWith('Passport_')) : FIELDS,
    }
    this.frequentFlyer = Productid === FLIGHT ? new FrequentFlyerEntry([this.form]) : null
    this.edited = this.nobody
  }

  /** 0 for somebody new. */
  get PassengerID() {
    return this.edited.Passengerid
  }

  AddPassengerDetails() {
    this.load(this.nobody)
  }

  async EditPassengerDetails(traveller: SavedTraveller) {
    if (await this.shell.dialogs.ask({ text: 'Are you sure want to Edit?' })) this.load(traveller)
  }

  async DeletePassengerDetails(traveller: SavedTraveller) {
    if (!(await this.shell.dialogs.ask({ text: 'Are you sure want to Delete?' }))) return
    const answer = await this.send(deleteRequest(traveller, this.Productid))
    if (answer.kind !== 'success') return this.shell.tellAnswer(answer)
    void this.shell.dialogs.tell('Passenger Deleted')
    void this.onChange()
  }

  /** Saves what the form holds. It stays as it is when the agency refuses. */
  async Submit() {
    const fault = this.frequentFlyer?.finish()
    if (this.check() || fault) return
    const isNew = !this.PassengerID
    if (isNew && this.unanswered && !(await this.shell.hold(() => this.isStillNew()))) return
    const traveller = { ...this.edited, passenger: this.form.passenger }
    const answer = await this.send(saveRequest(traveller, await loadCountries(), this.Productid))
    if (isNew) this.unanswered = answer.kind === 'noAnswer'
    if (answer.kind !== 'success') return this.shell.tellAnswer(answer)
    const { Table, Table1 } = answer.data ?? {}
    // Some products answer without a table.
    if (String(Table?.[0]?.Column1 ?? 1) !== '1')
      return void this.shell.dialogs.tell(Table1?.[0]?.Column1 || 'Please Try Again')
    this.open = false
    void this.onChange()
  }

  /** Looks into the agency's list first. Whoever is in it was saved after all, and the form closes. */
  private async isStillNew(): Promise<boolean> {
    const saved = await this.onChange()
    if (!saved) {
      void this.shell.dialogs.tell('Please Try Again')
      return false
    }
    const nameOf = ({ First_Name, Last_Name, DOB }: Passenger) =>
      [First_Name.trim(), Last_Name.trim(), DOB].join().toUpperCase()
    this.unanswered = false
    this.open = !saved.some(({ passenger }) => nameOf(passenger) === nameOf(this.form.passenger))
    return this.open
  }

  /** The days that a date field of the form offers. */
  rangeOf(field: DateFieldName) {
    const today = screenDate(this.shell.platform.now())
    return field === 'DOB' ? pastDates(today) : expiryDates(today)
  }

  protected findFaults() {
    const { Title, First_Name, Last_Name, DOB } = this.form.passenger
    const short = Last_Name.trim().length < 2 && 'Minumum of 2 charecters should be provided.'
    return faultsOf({
      Title: !Title && 'Please Select Title',
      First_Name: !First_Name.trim() && 'Please Enter FirstName',
      Last_Name: (!Last_Name.trim() && 'Please Enter LastName') || short,
      DOB: !DOB && 'Please Select DOB',
    })
  }

  private get nobody(): EditedTraveller {
    const passenger = newPassenger('ADT', this.shell.root.SelectedCountry)
    if (this.Productid === BUS) passenger.Passport_Issuing_Country = ''
    return { Passengerid: 0, Pax_type: '', passenger, row: {} }
  }

  private load(edited: EditedTraveller) {
    this.form.passenger = copyOf(edited.passenger)
    Object.assign(this, { edited, open: true, failedChecks: 0 })
  }

  private send(request: object) {
    return this.shell.server.post<SaveAnswer | null>(
      'Trading/AddPassengerDetails',
      { Productid: this.Productid, CustomerMobile: this.CustomerMobile(), ...request },
      { header: 'none', bearer: true, blocking: true },
    )
  }
}
