/*
 * Offers insurance plans for a booking, keeps those that are ticked and works out what they add to
 * the price. FetchInsurance fills the offer together with the key that names it; taps then change
 * the selection, and extras joins the selection, that key and the travellers. The extras are
 * worked out anew at each reading, so later changes to names or travellers are taken in.
 */
import { hundredths } from '@/shell/money'
import { Controller } from '@/shell/screen'
import type { Shell } from '@/shell/shell'
import type { Extras } from '../../flight_booking'
import { bookingRemark } from '../blocking/booking_remark'
import type { OpenBooking } from '../OpenBooking'
import { afterTap, readInsurancePlans, type InsurancePlan, type InsuranceResponse } from './insurance_plans'

/** "Flight Protection": the travel insurance that is sold with domestic flights. */
export class TravelInsurance extends Controller {
  /** On offer. */
  InsurancePlan: InsurancePlan[] = []
  /** In the order in which they were ticked. */
  InsuranceSelected: InsurancePlan[] = []
  loading = false
  /** Names the offer towards the server. */
  private InsuranceKey = ''

  constructor(
    private readonly shell: Shell,
    private readonly booking: OpenBooking,
  ) {
    super()
  }

  /** Without an answer there is nothing on offer, and the booking goes on. */
  async FetchInsurance() {
    const { shell, booking } = this
    const { Travel_Type, Travel_Class, BookingType } = booking.record
    if (Travel_Type !== 'DOMESTIC' || !shell.Config.EnableTravelInsurance) return
    this.loading = true
    const answer = await shell.server.post<InsuranceResponse | null>(
      'FlightBooking/FetchInsurancePlan',
      { Travel_Type, Class_of_Travel: Travel_Class, Booking_Type: BookingType },
      { processId: booking.ProcessID, quiet: true },
    )
    // Reset before the answer is looked at, so that a failed one doesn't leave it on.
    this.loading = false
    if (answer.kind !== 'success') return
    this.InsurancePlan = readInsurancePlans(answer.data?.BookingPathPlans)
    this.InsuranceKey = answer.data?.InsuranceBookingPathPlanRequest_Key ?? ''
  }

  /**
   * Goes by the key, so another object for the same plan counts as selected too.
   */
  isSelected({ BookingPathPlan_key }: InsurancePlan) {
    return this.InsuranceSelected.some((plan) => plan.BookingPathPlan_key === BookingPathPlan_key)
  }

  SelectedInsurance(plan: InsurancePlan) {
    this.InsuranceSelected = afterTap(this.InsuranceSelected, plan)
  }

  /** What it adds to the booking. */
  get extras(): Pick<Extras, 'ActualInsurancePremium' | 'insurance'> {
    const { InsuranceSelected, InsuranceKey, booking } = this
    // Without a plan the insurance field is left out altogether.
    if (!InsuranceSelected.length) return { ActualInsurancePremium: 0 }
    const { PassengerDetail } = booking.travellers
    // Once a plan is selected, PassengerDetail needs at least one entry, or this throws.
    const { First_Name, Last_Name } = PassengerDetail[0]!.passenger
    const PaxCount = PassengerDetail.length
    // Premiums are for one traveller: plans of 99 and 49.5 make 148.5, which is 445.5 for 3
    // travellers.
    const CalculatedPremium = InsuranceSelected.reduce((sum, { PremiumValue }) => sum + PremiumValue, 0)
    return {
      ActualInsurancePremium: hundredths(CalculatedPremium * PaxCount),
      insurance: {
        InsuranceBookingPathPlanRequest_Key: InsuranceKey,
        PaxCount,
        Remark: bookingRemark(booking.record, `${First_Name} ${Last_Name}`),
        bookingpathplan_key: InsuranceSelected.map(({ BookingPathPlan_key }) => BookingPathPlan_key),
      },
    }
  }
}
