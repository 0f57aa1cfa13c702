import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import type { ChosenTrip } from '../../flight_booking'
import { fareName } from '../../flight_texts'
import type { CardFare } from '../../search/flight_records'
import type { OpenBooking } from '../OpenBooking'
import type { FamilySwitch } from '../fare_change'
import type { RepriceData } from '../reprice_answer'
import { chosenTrips, repriceRequest, type Asker } from '../reprice_request'
import { bundledTrip, familiesOnOffer, familiesToCompare, offersFamilies, takeFamily } from './fare_families'

/** The fare families of a simple journey, and the one that the traveller takes. */
export class FareFamilies extends Controller {
  /** One that the airline refused has been replaced: that is done once for each choice of the traveller's. */
  private replaced = false

  constructor(
    private readonly shell: Shell,
    private readonly booking: OpenBooking,
  ) {
    super()
  }

  /** Cheapest first; a single one is no choice. */
  get offered(): CardFare[] {
    const offered = familiesOnOffer(this.trip, this.pricing)
    return offered.length > 1 ? offered : []
  }

  get chosen() {
    return this.trip.SelectedFare.Fare_Id
  }

  /** The chosen family beside the one that the traveller may want instead. */
  get compared() {
    return familiesToCompare(this.offered, this.chosen)
  }

  /** Asks for the families of the chosen flight, where they are sold. */
  async GetRepriceBundle(asker: Asker) {
    const { shell, booking, trip } = this
    const { ProcessID: processId, record } = booking
    if (!offersFamilies(shell.Config, record)) return
    // The contact goes out as it stands on the screen, also before a guest has typed one.
    const price = repriceRequest(shell, record, 0, { ...asker, priced: true })
    const request = { ...price, MetaAPIBooking: undefined }
    const answer = await shell.server.post<RepriceData>('FlightBooking/RepriceBundle', request, {
      processId,
      quiet: true,
    })
    const data = answer.kind === 'success' ? answer.data : null
    this.hear(bundledTrip(trip, data, this.pricing) ?? { ...trip, RePriceBundleFares: undefined })
  }

  /** Puts another family in the place of the chosen one. */
  take(family: CardFare): FamilySwitch {
    this.replaced = false
    this.hear(takeFamily(this.trip, family))
    return { to: fareName(family), wanted: true }
  }

  /** Takes the cheapest other family in place of one that the airline refuses. Nothing when there is none to take. */
  RepriceErrorCallFares(): FamilySwitch | undefined {
    const { trip, chosen, replaced } = this
    const next = this.offered.find(({ Fare_Id }) => Fare_Id !== chosen)
    if (replaced || !next) return undefined
    this.replaced = true
    const RePriceBundleFares = trip.RePriceBundleFares!.filter(({ Fare_Id }) => Fare_Id !== chosen)
    this.hear({ ...takeFamily(trip, next), RePriceBundleFares })
    return { to: fareName(next), wanted: false }
  }

  private hear(trip: ChosenTrip) {
    this.booking.hear({ Trips: [trip] })
  }

  /** Families are sold for journeys of one trip only. */
  private get trip() {
    return chosenTrips(this.booking.record)[0]!
  }

  private get pricing() {
    const { shell, booking } = this
    return {
      tripType: 'ONE_WAY',
      currencySymbol: booking.record.CurrencySymbol ?? shell.root.CurrencySymbol,
      maxDiscountCap: shell.Config.MaxDiscountCap,
    } as const
  }
}
