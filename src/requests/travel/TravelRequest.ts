import { watch } from 'vue'
import { sendForm } from '@/account/send_form'
import { CheckedForm, faultsOf, type Fault, type Message } from '@/components/CheckedForm'
import { readRecord, writeRecord } from '@/platform/storage'
import { loadAirlines, type AirlineTable } from '@/refdata/airlines'
import { screenDate } from '@/shell/dates'
import { toText } from '@/shell/outside_values'
import type { Shell } from '@/shell/shell'
import { privateKeys } from '@/shell/user_record'
import { EntryList } from './EntryList'
import type { TravelRequestFlightTrip } from './flight_trip'
import type { TravelRequestHotelTrip } from './hotel_stay'
import { employeeRecord, People, type TravelRequestEmployee } from './people'

/** An airline's deal that the bookings of a request may use. */
interface TravelRequestDeal {
  Airline_Code: string
  Deal_Code: string
  Airline_Name: string
}
export type Deal = Omit<TravelRequestDeal, 'Airline_Name'>

/** What the agency is sent. */
interface TravelRequestSubmission {
  AirlineDealCodes: TravelRequestDeal[]
  /** The special services that the trips allow. */
  Allowed_SSR?: string[]
  Booking_Buget: string
  Budget_type: string
  DeviationType: string
  DeviationValue: string
  EmployedDetail: TravelRequestEmployee[]
  TravelDetails: (TravelRequestFlightTrip | TravelRequestHotelTrip)[]
  ProjectCode: string
  CostCenter: string
  BookingPolicy: string
  TravelDeskDetails: TravelRequestEmployee[]
  TripRequest_Id: string
}

/** What is filled in, kept for a reload and for whoever has gone back too early. */
interface FilledIn {
  /** Whether flights or hotels are asked for. */
  action: string
  terms: ReturnType<typeof newTerms>
  lists: { entries: object[]; draft: object }[]
}

type ListName = 'EmployeeDetails' | 'TripDetails' | 'DEmployeeDetails'

/** The agency's reference, or the reason why there is none. */
interface RequestAnswer {
  BookingRefNo?: string | number
  Response_Header?: { Error_InnerException?: string }
}

const newTerms = () => ({
  maxbookamt: '',
  BudgetType: 'PerPerson',
  DeviationType: 'P',
  devamt: '',
  projectcode: '',
  costcenter: '',
  bookingpolicy: 'Employee_To_Book',
  TripRequest_Id: '',
})

/**
 * A company's request that its employees' flights or hotel stays be booked: who travels, what may be booked and on
 * which terms. The agency's staff act on it; nothing is paid here.
 */
export abstract class TravelRequest<Trip extends object> extends CheckedForm<Fault<ListName>> {
  protected abstract readonly action: string
  abstract readonly TripDetails: EntryList<Trip>
  /** Who may book under this request, with captions. */
  abstract readonly policies: Record<string, string>
  /** Under any other policy those who book have to be named, as its travel desk. */
  protected abstract readonly policiesWithoutDesk: readonly string[]

  readonly ProcessID: string
  readonly EmployeeDetails = new People()
  readonly DEmployeeDetails = new People()
  readonly DealDetails: EntryList<Deal>
  terms = newTerms()
  airlines: AirlineTable | null = null
  /** A request has been taken, and the form cleared for the next one. */
  protected isCleared = false

  constructor(protected readonly shell: Shell) {
    super()
    this.ProcessID = shell.screenProcessId()
    this.DealDetails = new EntryList<Deal>(
      () => ({ Airline_Code: '', Deal_Code: '' }),
      ({ Airline_Code, Deal_Code }) =>
        faultsOf({
          Airline_Code: !Airline_Code && 'Please enter the airline',
          Deal_Code: !Deal_Code && 'Please enter the Deal code',
        }),
    )
  }

  async start() {
    const { run } = this.shell.platform
    const kept = readRecord<FilledIn>(run, privateKeys.travelRequest)
    if (kept?.action === this.action) this.fillIn(kept)
    watch(
      (): FilledIn => ({
        action: this.action,
        terms: this.terms,
        lists: this.lists.map(({ entries, draft }) => ({ entries, draft })),
      }),
      (filledIn) => writeRecord(run, privateKeys.travelRequest, filledIn),
      { deep: true },
    )
    await this.findAirlines()
  }

  private fillIn({ terms, lists }: FilledIn) {
    this.terms = terms
    for (const [index, { entries, draft }] of lists.entries()) {
      const list = this.lists[index]!
      list.entries = entries
      Object.assign(list.draft, draft)
    }
  }

  private get lists(): (FilledIn['lists'][number] & { clear(): void })[] {
    return [this.EmployeeDetails, this.DEmployeeDetails, this.DealDetails, this.TripDetails]
  }

  private async findAirlines() {
    this.airlines ??= await loadAirlines().catch(() => null)
  }

  get hasTravelDesk() {
    return !this.policiesWithoutDesk.includes(this.terms.bookingpolicy)
  }

  /** Sends the request. It is kept until the agency has taken it. */
  async TravelSubmit() {
    if (this.check()) return
    // Their names are sent, too, and there may have been no connection before.
    await this.findAirlines()
    const { shell, ProcessID: processId } = this
    const answer = await sendForm<RequestAnswer>(shell, this.action, this.submission(), { processId })
    if (answer?.kind === 'success') {
      const reference = toText(answer.data?.BookingRefNo)
      if (reference) void shell.dialogs.tell('Your Booking reference is', reference)
      else void shell.tellOutcome(answer)
      this.ClearFields()
    } else if (answer) {
      const reason = (answer.data as RequestAnswer | null)?.Response_Header?.Error_InnerException
      shell.tellAnswer(answer, reason || answer.text)
    }
  }

  ClearFields() {
    for (const list of this.lists) list.clear()
    Object.assign(this, { terms: newTerms(), failedChecks: 0, isCleared: true })
  }

  /** What is wrong with the number of employees. */
  protected abstract employeesFault(count: number): Message
  /** The trips as the agency has them, and the services that they allow. */
  protected abstract tripRecords(): Pick<TravelRequestSubmission, 'TravelDetails' | 'Allowed_SSR'>

  protected findFaults() {
    const noDesk = this.hasTravelDesk && !this.DEmployeeDetails.entries.length
    return faultsOf<ListName>({
      EmployeeDetails: this.employeesFault(this.EmployeeDetails.entries.length),
      TripDetails: !this.TripDetails.entries.length && 'Atleast one Trip Details should be added',
      DEmployeeDetails: noDesk && 'Atleast one Travel Desk should be added',
    })
  }

  protected today() {
    return screenDate(this.shell.platform.now())
  }

  private submission(): TravelRequestSubmission {
    const { terms } = this
    const airlineName = (code: string) => this.airlines?.name(code) ?? ''
    const { TravelDetails, Allowed_SSR } = this.tripRecords()
    return {
      AirlineDealCodes: this.DealDetails.entries.map((deal) => ({
        ...deal,
        Airline_Name: airlineName(deal.Airline_Code),
      })),
      Allowed_SSR,
      Booking_Buget: terms.maxbookamt,
      Budget_type: terms.BudgetType,
      DeviationType: terms.DeviationType,
      DeviationValue: terms.devamt,
      EmployedDetail: this.EmployeeDetails.entries.map((person) => employeeRecord(person, airlineName)),
      TravelDetails,
      ProjectCode: terms.projectcode,
      CostCenter: terms.costcenter,
      BookingPolicy: terms.bookingpolicy,
      TravelDeskDetails: this.DEmployeeDetails.entries.map((person) => employeeRecord(person, airlineName)),
      TripRequest_Id: terms.TripRequest_Id,
    }
  }
}
