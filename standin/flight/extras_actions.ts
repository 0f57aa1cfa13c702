/*
 * Answers three calls about what is sold beside a flight: value-added plans, insurance plans, and
 * insuring a booking that exists. The first two read only the request. The third changes the
 * stored booking's amount and insurance, so the flights must be booked before it is called. Each
 * handler pauses first, and certain inputs get no answer or a refusal.
 */
import type { Actions, Call } from '../agency'
import { noAnswer, refused, success } from '../answers'
import type { World } from '../world'
import { insuranceFor, premiumFor } from './insurance'
import { vasPlans } from './vas_plans'

const cents = (amount: number) => Math.round(amount * 100) / 100

/** Insurance and value-added services, sold with flights. The README names what goes wrong. */
export default function extrasActions(world: World): Actions {
  return {
    async 'FlightBooking/FetchVASPlan'({ body }: Call) {
      await world.pause(700)
      if (body.ClassOfTravel === 'PREMIUM_ECONOMY') return noAnswer()
      const plans = body.IsPostVAS
        ? vasPlans.map(({ MobileVASImage, ...plan }) => ({ ...plan, ImgURL: [MobileVASImage] }))
        : vasPlans
      return success({ VASDetails: body.ClassOfTravel === 'FIRST' ? [] : plans })
    },

    async 'FlightBooking/FetchInsurancePlan'({ body }: Call) {
      await world.pause(900)
      if (body.Class_of_Travel === 'PREMIUM_ECONOMY') return noAnswer()
      return body.Travel_Type === 'DOMESTIC' && body.Class_of_Travel !== 'FIRST'
        ? success(insuranceFor(body.Booking_Type))
        : refused('No insurance is sold for this journey.')
    },

    async 'FlightBooking/InsurancetempBooking'({ body }: Call) {
      await world.pause(1100)
      const { AirlineRef_No, bookingpathplan_key, PaxCount } = body.lobjTempBookingRequest
      const booking = world.bookings.find(AirlineRef_No, 'flight')
      if (!booking) return refused('This booking is not known.')
      const premium = premiumFor(bookingpathplan_key, PaxCount)
      // Counted per booking reference, so the premium comes off on the first call only, however
      // often the client tries again.
      const times = world.count(`insurance for ${AirlineRef_No}`)
      // The flights were booked with the premium in their price. It is due only once there is an insurance.
      if (times === 1) booking.amount = cents(booking.amount - premium)
      const name = booking.booked.passengers[0]!.Last_Name.toLowerCase()
      if (name === 'uninsured') return refused('The insurer does not take this journey.')
      if (name === 'unsure' && times === 1) return noAnswer()
      // A repeated call finds the insurance in place and returns the same number without charging
      // twice. With a premium of 296, an amount of 10296 falls to 10000 above and returns to 10296
      // here.
      if (!booking.booked.insurance) {
        booking.booked.insurance = `IN${AirlineRef_No.slice(2)}`
        booking.booked.plans = bookingpathplan_key
        booking.amount = cents(booking.amount + premium)
      }
      return success({ Booking_RefNo: booking.booked.insurance })
    },
  }
}
