import { screenDate } from '@/shell/dates'
import type { Shell } from '@/shell/shell'
import { adultAge, birthDates, type DateRange } from './ages'
import { expiryDates, pastDates } from './documents'
import { FrequentFlyerEntry } from './FrequentFlyerEntry'
import { PanEntry } from './PanEntry'
import { fullName, newForms, titleFor, titles, type PassengerForm } from './passenger'
import type { Party } from './ages'
import { MergePassengerDetails, type DateFieldName, type RequiredFields } from './passenger_fields'
import { passengerFaults, type Judging, type PassengerFault } from './passenger_rules'
import { paxDetails, type PaxDetails } from './pax_details'
import { dayText, nameText } from './saved_traveller'
import { TravellerForms } from './TravellerForms'

/** What a booking tells of its journey. */
export interface Journey extends Party {
  international: boolean
  /**
   * "DD/MM/YYYY": the day by which ages are counted and which documents have to outlast; of a round trip that is the
   * day of the way back.
   */
  referenceDate: string
  isRoundTrip?: boolean
  /** Whoever books travels alone: messages need no number, and the age is that of today. */
  isAlone?: boolean
  /** Codes of the airlines of the way out and, on a round trip, of the way back. */
  airlines?: readonly string[]
}

/** Who flies: adults, then children, then infants, with what their airlines ask for. */
export class PassengerForms extends TravellerForms<PassengerForm> {
  readonly pan: PanEntry
  readonly frequentFlyer: FrequentFlyerEntry

  constructor(
    private readonly shell: Shell,
    readonly journey: Journey,
  ) {
    super(newForms(journey, shell.root.SelectedCountry, journey.isAlone))
    this.pan = new PanEntry(shell, this.PassengerDetail)
    this.frequentFlyer = new FrequentFlyerEntry(this.PassengerDetail)
  }

  /** Asks for what any of the trips asks for now. Whatever was typed stays. */
  BuildPassengerDetails(trips: readonly (readonly RequiredFields[] | null | undefined)[]) {
    for (const form of this.PassengerDetail) form.fields = MergePassengerDetails(form.Pax_type, trips)
  }

  /** Whoever is signed in travels: fills in what the profile knows. */
  takeUser() {
    const user = this.shell.root.UserInfo
    if (!user) return
    Object.assign(this.PassengerDetail[0]!.passenger, {
      Title: titleFor(titles.ADT, user.Title ?? ''),
      First_Name: nameText(user.FirstName),
      Last_Name: nameText(user.LastName),
      DOB: dayText(user.DOB),
    })
  }

  override check() {
    const fault = this.frequentFlyer.finish()
    return super.check() ?? fault
  }

  /** "ASHA RAO", in the order of the forms. */
  get PassNameDetails(): string[] {
    return this.PassengerDetail.map(({ passenger }) => fullName(passenger))
  }

  /** The travellers for a request; a seat map is asked for without infants, and with the dates as they were typed. */
  PushPassengerDetails({ seatsOnly = false } = {}): PaxDetails[] {
    return this.PassengerDetail.filter(({ Pax_type }) => !seatsOnly || Pax_type !== 'INF').map((form) =>
      paxDetails(form, this.pan, seatsOnly ? (day) => day : undefined),
    )
  }

  /** The days that a date field of the form offers. */
  rangeOf(field: DateFieldName, { Pax_type }: PassengerForm): DateRange {
    if (field === 'DOB') return birthDates(Pax_type, this.judging)
    return field === 'DefenceIssueDate'
      ? pastDates(this.judging.today)
      : expiryDates(this.journey.referenceDate, this.journey.isRoundTrip)
  }

  protected findFaults(): PassengerFault[] {
    const { judging } = this
    return this.PassengerDetail.flatMap((form) => passengerFaults(form, judging))
  }

  private get judging(): Judging {
    const { referenceDate, isAlone, airlines = [] } = this.journey
    const today = screenDate(this.shell.platform.now())
    return {
      referenceDate,
      agesOn: isAlone ? today : referenceDate,
      today,
      adultsFrom: adultAge(this.journey, airlines),
      forms: this.PassengerDetail,
      pan: this.pan,
    }
  }
}
