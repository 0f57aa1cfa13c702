import type { PriceRow } from '@/checkout/PriceSummary.vue'
import type { Shell } from '@/shell/shell'
import type { Extras } from '../../flight_booking'
import { readPlans } from '../../vas/read_plans'
import { VasChoice } from '../../vas/VasChoice'
import type { OpenBooking } from '../OpenBooking'
import { chosenTrips } from '../reprice_request'

/** The value-added services of a booking: asked for once, and sent along with it. */
export class BookingVas extends VasChoice {
  loading = false
  private preselected = false

  constructor(
    private readonly shell: Shell,
    private readonly booking: OpenBooking,
  ) {
    super(() => {
      const flights = chosenTrips(booking.record).map(({ Flight_Id }) => Flight_Id)
      return {
        travellers: booking.travellers.PassengerDetail.filter(({ Pax_type }) => Pax_type !== 'INF'),
        // Both directions are one flight there.
        flights: booking.record.BookingType === 'SPECIALROUNDTRIP' ? [...flights, ...flights] : flights,
      }
    })
  }

  /** Without an answer there is nothing on offer, and the booking goes on. */
  async FetchVAS() {
    const { shell, booking } = this
    if (!shell.Config.EnableTraveVAS) return
    const { BookingType, Travel_Class } = booking.record
    const { Airline_Code, Biller_Id, SelectedFare, Segments } = chosenTrips(booking.record)[0]!
    const request = {
      AirlineCode: Airline_Code,
      AirlineBillerID: Biller_Id,
      ProductClass: SelectedFare.ProductClass,
      BookingType,
      ClassOfTravel: Travel_Class,
      TravelDate: Segments[0]!.Departure_DateTime,
      IsPostVAS: false,
    }
    this.loading = true
    const answer = await shell.server.post<{ VASDetails?: Record<string, unknown>[] } | null>(
      'FlightBooking/FetchVASPlan',
      request,
      { processId: booking.ProcessID, quiet: true },
    )
    this.loading = false
    if (answer.kind === 'success') this.VASResponse = readPlans(answer.data?.VASDetails)
  }

  /** Once a visit, on the home storefront: what the traveller refuses then stays refused. */
  PreSelectAddons() {
    const { B2CRetailer, PrimaryRetailerId } = this.shell.Config
    if (this.preselected || B2CRetailer.RetailerID !== PrimaryRetailerId) return
    this.preselected = true
    for (const plan of this.VASResponse)
      if (plan.EnableDefaultSelection && !this.isSelected(plan)) this.SelectedVAS(plan)
  }

  /** What they add to the booking. */
  get extras(): Pick<Extras, 'VASAmount' | 'BookingVASDetails'> {
    return {
      VASAmount: this.VASAmount,
      BookingVASDetails: this.VASSelected.length ? this.PushVASKey() : undefined,
    }
  }

  /** Their line in a fare summary, if anything is chosen. Once they are ordered, the order has them. */
  get priceRows(): PriceRow[] | undefined {
    const { VASAmount: amount, booking } = this
    if (booking.order) return undefined
    return amount ? [{ label: 'Value Added Service', amount, remove: () => this.RemoveSelectedVas() }] : []
  }
}
