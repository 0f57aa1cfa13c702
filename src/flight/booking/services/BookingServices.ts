import type { PriceRow } from '@/checkout/PriceSummary.vue'
import { CheckedForm } from '@/components/CheckedForm'
import type { CallOptions, Outcome } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { captionOf } from '@/travellers/passenger'
import type { Extras } from '../../flight_booking'
import { ProcessSSRDetails, type SSRFlightDetails } from '../../services/read_services'
import { CombineSegments, type ServiceJourney } from '../../services/service_journey'
import { serviceName } from '../../services/service_kinds'
import { SEAT, ServiceChoice } from '../../services/ServiceChoice'
import type { OpenBooking } from '../OpenBooking'
import { chosenTrips } from '../reprice_request'
import type { Dropped } from '../fare_change'
import { SeatMap } from '../seats/SeatMap'
import { hasMandatoryServices, missingServices, type MissingService } from './mandatory_services'
import { PushSSRDetails, PushSSRTripInfo } from './service_request'

/** The kind behind which travellers enter their frequent-flyer numbers. */
export const FREQUENT_FLYER = 'FREQUENT FLYER'

type ServiceTab = Pick<ServiceChoice['types'][number], 'SSR_Type' | 'SSR_TypeName'>

/** The special services and seats of a booking: asked for, chosen, checked, and sent along with it. */
export class BookingServices extends CheckedForm<MissingService> {
  readonly choice: ServiceChoice
  readonly seatMap: SeatMap
  /** The airlines' services are known. */
  SSRStatus = false
  /** They are being asked for. */
  SSRStatusLoad = false
  /** The kind on show. */
  selectedTab: number | null = null
  private question = 0

  constructor(
    private readonly shell: Shell,
    private readonly booking: OpenBooking,
  ) {
    super()
    this.choice = new ServiceChoice(() => this.journey)
    this.seatMap = new SeatMap(shell, booking, this.choice.seats)
  }

  /** One for each kind on offer. Airlines that take frequent-flyer numbers may not list them among their services. */
  get tabs(): ServiceTab[] {
    const { types } = this.choice
    const isListed = types.some(({ SSR_TypeName }) => SSR_TypeName === FREQUENT_FLYER)
    const isTaken = this.trips.some(({ Frequent_Flyer_Accepted }) => Frequent_Flyer_Accepted)
    return isTaken && !isListed ? [...types, { SSR_Type: 99, SSR_TypeName: FREQUENT_FLYER }] : types
  }

  /** One fare of Go First comes with a snack, which its list of meals does not say. */
  get hasSnack() {
    return this.trips.some(
      ({ Airline_Code, SelectedFare }) => Airline_Code === 'G8' && SelectedFare.ProductClass === 'BC',
    )
  }

  ShowSSR({ SSR_Type, SSR_TypeName }: ServiceTab) {
    this.selectedTab = SSR_Type
    if (SSR_TypeName === SEAT) return this.seatMap.SeatMap()
  }

  /**
   * After each re-price. Services are asked for once; when the price has changed, what was chosen must be found again.
   * Gives what is gone.
   */
  async takePrice(hasChanged: boolean): Promise<Dropped[]> {
    if (!this.SSRStatus) void this.FetchSSR()
    else if (hasChanged) {
      const before = this.chosen
      await this.FetchSSR()
      await this.seatMap.renew()
      const now = this.chosen.map(({ text }) => text)
      // The same meal may have been chosen for two flights.
      return before.filter(({ text }) => !now.includes(text) || !now.splice(now.indexOf(text), 1))
    }
    return []
  }

  /** Asks what the airlines sell on the chosen flights; for the legs of a multi-city trip they sell nothing. */
  async FetchSSR(options: CallOptions = {}): Promise<Outcome | undefined> {
    const { shell, booking, choice } = this
    if (!this.isOffered) return
    const question = ++this.question
    this.SSRStatusLoad = true
    const answer = await shell.server.post<{ SSRFlightDetails?: SSRFlightDetails } | null>(
      'FlightBooking/GetSSR',
      { Search_Key: this.trips[0]!.Search_Key, AirSSRRequestDetails: PushSSRTripInfo(booking.record) },
      { processId: booking.ProcessID, ...options },
    )
    if (question !== this.question) return answer
    this.SSRStatusLoad = false
    if (answer.kind === 'success') {
      this.SSRStatus = true
      choice.takeServices(ProcessSSRDetails(answer.data?.SSRFlightDetails))
    }
    return answer
  }

  /** Before a change of the fare family, which has services and seats of its own. Gives what was chosen. */
  dropOffer(): Dropped[] {
    const { choice, chosen } = this
    choice.SSRDelete()
    choice.takeServices([])
    choice.seats.takeCabins([])
    this.SSRStatus = false
    this.SSRStatusLoad = false
    this.question++
    return chosen
  }

  /** Whether everybody has what the airlines insist on; otherwise says and shows what is missing. */
  async CheckMandatorySSR(): Promise<boolean> {
    const { shell } = this
    if (!this.SSRStatus && this.isOffered && hasMandatoryServices(this.trips, this.journey.travellers)) {
      const answer = await this.FetchSSR({ blocking: true })
      if (answer && answer.kind !== 'success') return (shell.tellAnswer(answer), false)
    }
    const [missing] = this.findFaults()
    if (!missing) return true
    await shell.dialogs.tell(missing.text)
    // Its field comes into view once nothing stands over the screen.
    this.selectedTab = missing.SSR_Type
    this.check()
    return false
  }

  /** What they add to the booking. */
  get extras(): Pick<Extras, 'AddOn_Fees' | 'BookingSSRDetails'> {
    const { choice } = this
    return {
      AddOn_Fees: choice.AddOn_Fees,
      BookingSSRDetails: choice.AddONFound
        ? this.trips.map((_, trip) => PushSSRDetails(choice, this.booking.travellers.PassengerDetail, trip))
        : undefined,
    }
  }

  /** Their line in a fare summary, if anything is chosen. Once they are ordered, the order has them. */
  get priceRows(): PriceRow[] | undefined {
    const { AddONFound, AddOn_Fees: amount, SSRFareList } = this.choice
    if (this.booking.order) return undefined
    if (!AddONFound) return []
    const details = SSRFareList.filter(({ Amount }) => Amount > 0).map(({ SSRTYPE_NAME, Amount }) => ({
      label: serviceName(SSRTYPE_NAME),
      amount: Amount,
    }))
    return [{ label: 'Add-on Services', amount, details, remove: () => this.choice.SSRDelete() }]
  }

  protected findFaults() {
    return missingServices(this.trips, this.choice)
  }

  private get trips() {
    return chosenTrips(this.booking.record)
  }

  private get isOffered() {
    return this.booking.record.BookingType !== 'MULTICITY'
  }

  /** Infants have neither services nor seats. */
  private get journey(): ServiceJourney {
    return {
      tripType: this.booking.record.BookingType,
      segments: CombineSegments(this.trips),
      travellers: this.booking.travellers.PassengerDetail.filter(({ Pax_type }) => Pax_type !== 'INF'),
    }
  }

  /** Services and seats as they are told, one by one. */
  private get chosen(): Dropped[] {
    const { SelectedSSR, seats } = this.choice
    const nameOf = (id: number) => captionOf(this.journey.travellers.find(({ Pax_Id }) => Pax_Id === id)!)
    return [
      ...SelectedSSR.map(({ Pax_Id, SSR_TypeDesc, Total_Amount }) => ({
        text: `${nameOf(Pax_Id)}: ${SSR_TypeDesc}`,
        amount: Total_Amount,
      })),
      ...seats.SelectedSeats.map(({ PassengerID, SeatNumber, SeatAmount }) => ({
        text: `${nameOf(PassengerID)}: ${SeatNumber}`,
        amount: SeatAmount,
      })),
    ]
  }
}
