import type { TripType } from '@/flight/search_form/search_criteria'
import type { BookedFlight } from './booked_flight'

/** Per traveller: one way, and there and back. Premiums come as text, as suppliers send them at times. */
const plans: Record<string, [name: string, what: string, SumInsured: number, oneWay: number, both: number]> =
  {
    PLAN1: ['Flight Delays', 'Paid when your flight leaves more than 2 hours late', 1000, 49, 79],
    PLAN2: ['Missed Flight', 'Paid when you miss your flight through no fault of yours', 3000, 59, 99],
    PLAN3: ['Trip Cancellation', 'Paid when you have to give up the journey', 5000, 99, 159],
    PLAN4: ['Airline Cancellation', 'Paid when the airline cancels your flight', 2000, 39, 69],
    PLAN5: ['Standard Benefits', 'Accidents, medical care and lost baggage', 500000, 129.5, 199.5],
    PLAN6: ['Combined Benefits', 'All of these plans in one', 500000, 199, 299],
  }

const premiumOf = (code: string, type: string) => plans[code]?.[type === 'ONE_WAY' ? 3 : 4] ?? 0

/** The insurance that is on offer with a journey. */
export const insuranceFor = (type: TripType) => ({
  InsuranceBookingPathPlanRequest_Key: `INSURE-${type}`,
  BookingPathPlans: Object.entries(plans).map(([CategoryCode, [PlanName, PlanDescription, SumInsured]]) => ({
    BookingPathPlanDetail: { CategoryCode, PlanCode: CategoryCode.slice(4), PlanName, PlanDescription },
    BookingPathPremiumDetail: { PremiumValue: premiumOf(CategoryCode, type).toFixed(2), SumInsured },
    BookingPathPlan_key: `${CategoryCode}-${type}`,
  })),
})

/** What the chosen plans cost everybody together. */
export const premiumFor = (keys: string[], travellers: number) =>
  keys.reduce((sum, key) => sum + premiumOf(...(key.split('-') as [string, string])), 0) * travellers

/** One policy for each plan, for everybody who flies. */
export const policiesOf = ({ insurance, plans: keys = [], passengers }: BookedFlight) =>
  keys.map((key, place) => ({
    PlanName: plans[key.split('-')[0]!]?.[0] ?? key,
    PLPremiumAmount: premiumFor([key], passengers.length),
    PolicyNo: `POL${insurance}${place ? `-${place + 1}` : ''}`,
    PolicyURL: 'https://insurer.example/policy.pdf',
  }))
