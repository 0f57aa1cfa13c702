/*
 * Keeps the state of the group enquiry form and turns it into one enciphered request. Typed values
 * are taken back when the controller is built, and start then loads the airline table, which the
 * offered airlines and the sent codes are both read from. Sending checks the traveller's fields
 * and the trip, joins both into one request, and empties the personal fields only once the answer
 * is a success.
 */
import { sendForm } from '@/account/send_form'
import { leaveResult } from '@/shell/page_flow'
import { CheckedForm, faultsOf } from '@/components/CheckedForm'
import { isMail } from '@/components/field_rules'
import { ClearOldStorage } from '@/payment/flow_storage'
import { GetTravelType } from '../search_form/search_criteria'
import { criteriaOf } from '../search_form/search_draft'
import { SearchFormCtrl } from '../search_form/SearchFormCtrl'
import { loadAirlines, type Airline, type AirlineTable } from '@/refdata/airlines'
import { Data_ECode } from '@/shell/ciphering'
import type { Shell } from '@/shell/shell'
import { groupBookingRequest, travelTimeText } from './group_request'

/** More travellers than this are a group. */
const MOST_ALONE = 6

/** What every enquiry states anew. */
const blank = {
  RequestorName: '',
  RequestorEmail: '',
  RequestorMobile: '',
  NoofAdults: '',
  FlexibilityFlight: '',
  Remarks: '',
}

/**
 * Built anew on each call because the airline list and the ticked times are changed in place; a
 * shared constant would carry one form's choices into the next.
 */
const newEnquiry = () => ({
  ...blank,
  selectedAirline: [] as Airline[],
  Other_Airline: false,
  Travel: { EarlyMorning: false, Morning: false, Afternoon: false, Night: false },
})

/** Asks the agency's staff for a fare for a group. They answer outside the client. */
export class GroupBookingCtrl extends CheckedForm {
  readonly ProcessID: string
  /** Where and when. */
  readonly trip: SearchFormCtrl
  Enquiry: ReturnType<typeof newEnquiry>
  Airlinedropdown = false
  /**
   * Undefined until start has loaded it; meanwhile no airlines are offered and getFlightCode can
   * give at most "Other$".
   */
  private airlines: AirlineTable | undefined

  constructor(private readonly shell: Shell) {
    super()
    this.ProcessID = shell.screenProcessId()
    this.trip = new SearchFormCtrl(shell, 'group')
    // The current enquiry is handed over as a function, since this.Enquiry has no value yet while
    // this line runs.
    this.Enquiry = shell.typed.take('group', () => this.Enquiry) ?? newEnquiry()
  }

  async start() {
    const { platform } = this.shell
    if (leaveResult(platform.local)) return this.shell.LoadPage('home')
    ClearOldStorage(platform)
    this.airlines = await loadAirlines()
    this.Airlinedropdown = true
  }

  /** The airlines on offer: those of the route, once it is known. */
  get AirlineName(): readonly Airline[] {
    const { from, to } = this.trip.draft.legs[0]!
    return this.airlines?.ofTravelType(from && to ? GetTravelType({ from, to }) : 'DOMESTIC') ?? []
  }

  /** The wanted airlines as the agency reads them, in the order of the table. */
  getFlightCode(): string {
    const { selectedAirline, Other_Airline } = this.Enquiry
    const isChosen = ({ Value, Type }: Airline) =>
      selectedAirline.some((one) => one.Value === Value && one.Type === Type)
    // Filtering the whole table, not the offered airlines, keeps a choice that the present route
    // no longer offers. It also fixes the order: 6E chosen before AI still gives "AI$6E$".
    const codes = this.airlines?.all.filter(isChosen).map(({ Value }) => Value) ?? []
    return [...codes, ...(Other_Airline ? ['Other'] : [])].map((code) => `${code}$`).join('')
  }

  async InsOfflineBooking() {
    const { shell } = this
    // Both checks run before either result is looked at, so a fault in the fields does not keep
    // the trip from being checked.
    const wrongs = [this.check(), this.trip.check()]
    if (wrongs.some(Boolean)) return
    const { legs, returnDate } = criteriaOf(this.trip.draft)
    const [{ from, to, date }] = legs
    const enquiry = {
      ...this.Enquiry,
      Origin: from.Name,
      Destination: to.Name,
      OngoingDate: date,
      ReturnDate: returnDate,
      FlightCode: this.getFlightCode(),
      Traveldaystime: travelTimeText(this.Enquiry.Travel),
    }
    const request = groupBookingRequest(enquiry, shell.GetHeader(this.ProcessID))
    const answer = await sendForm<{ Column2?: string }[] | null>(
      shell,
      'FlightHistory/GroupBooking',
      { lstrRequst: Data_ECode(shell, request) },
      { header: 'none' },
    )
    // Without an answer object nothing is told and the form stays as typed.
    if (!answer) return
    if (answer.kind !== 'success') return shell.tellAnswer(answer)
    this.clear()
    void shell.tellOutcome(answer, answer.data?.[0]?.Column2)
  }

  protected findFaults() {
    const { RequestorName, RequestorEmail, RequestorMobile, NoofAdults, Travel, Remarks } = this.Enquiry
    // An address without "@" counts as not entered. An empty number of travellers becomes 0 and
    // 6.9 is rounded down to 6, so both are refused.
    return faultsOf({
      RequestorName: !RequestorName && 'Please Enter Name',
      RequestorEmail: RequestorEmail.includes('@')
        ? !isMail(RequestorEmail) && 'Enter Valid Email'
        : 'Please Enter Email',
      RequestorMobile: !RequestorMobile && 'Please Enter Mobile Number',
      NoofAdults: Math.floor(Number(NoofAdults)) <= MOST_ALONE && 'Minimum passenger should be more than 6 ',
      Travel: !travelTimeText(Travel) && 'Please Select Preferred Timing',
      Remarks: !Remarks && 'Please Enter Remarks',
    })
  }

  /** Ready for another enquiry about the same trip. */
  private clear() {
    // Overwrites the same object, so chosen airlines and ticked times remain. The count of 1 is
    // too low for a group and has to be entered again.
    Object.assign(this.Enquiry, blank, { NoofAdults: '1' })
    this.failedChecks = 0
  }
}
