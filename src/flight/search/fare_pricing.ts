import { CL } from '@/localisation/localisation'
import type { TripType } from '../search_form/search_criteria'
import type { CardFare, Deal } from './flight_records'

/** What the price of a fare depends on beside the fare itself. */
export interface Pricing {
  tripType: TripType
  /** Leg of a multi-city trip whose legs have a fare each. A booking has one deal: that of the first leg. */
  leg?: number
  currencySymbol: string
  /** Swap discounts count only above this amount (`MaxDiscountCap`). */
  maxDiscountCap: number
}

/** A card's fares, cheapest first, and those of them that are offered. */
interface OrderedFares {
  Fares: CardFare[]
  FilterShowFare: CardFare[]
}

/** Prices the fares of one flight and puts the cheapest first. */
export const FindLowestFare = (fares: readonly CardFare[], pricing: Pricing) =>
  orderFares(fares.map((fare) => priceFare(fare, pricing)))

/** Fares that cost the same keep their order; of several with one id the first stays. */
export function orderFares(priced: readonly CardFare[]): OrderedFares {
  const seen = new Set<string>()
  const Fares = priced.filter(({ Fare_Id }) => !seen.has(Fare_Id) && seen.add(Fare_Id))
  Fares.sort((a, b) => a.FareDetails[0]!.OrderFareAmount! - b.FareDetails[0]!.OrderFareAmount!)
  // A fare without a price is no offer, unless it is all there is. Those stand first.
  if (Fares.length > 1)
    for (const [index, fare] of Fares.entries()) {
      if (fare.FareDetails[0]!.Total_Amount > 0) break
      Fares[index] = { ...fare, Hide_Fare: true }
    }
  return { Fares, FilterShowFare: Fares.filter(({ Hide_Fare }) => !Hide_Fare) }
}

/** Takes the better of deal and earlier discount off the fare. Round trips have no deals. */
export function priceFare(fare: CardFare, pricing: Pricing): CardFare {
  const [adult, ...others] = fare.FareDetails
  const copy = { ...fare, FareDetails: [{ ...adult! }, ...others] }
  setPrice(copy, pricing)
  return copy
}

/** The same on a fare that nobody else holds yet: a busy search has too many of them to copy each twice. */
export function setPrice(fare: CardFare, pricing: Pricing) {
  const deals = dealsOf(fare, pricing)
  const bestDeal = fare.Hide_Fare ? 0 : bestDealOf(deals)
  if (bestDeal > fare.PromoFareDiscount) {
    fare.PromoFareDiscount = bestDeal
    fare.PromoFareMessage = instantOff(pricing.currencySymbol, bestDeal)
    fare.FareDiff = 0
  }
  const [deal] = deals
  const shown = deal?.DisplayInSearch && deal.DealValuePerTransaction > 0 ? deal.DealValuePerPax : 0
  const PromoAmount = fare.PromoFareDiscount > 0 ? 0 : shown
  const adult = fare.FareDetails[0]!
  adult.PromoAmount = PromoAmount
  adult.OrderFareAmount = adult.Total_Amount - adult.Gross_Commission - PromoAmount - fare.PromoFareDiscount
}

/** What a card says of the fare that it shows. */
export const selectFare = (SelectedFare: CardFare) => ({
  SelectedFare,
  PromoFareDiscount: SelectedFare.PromoFareDiscount,
  PromoFareMessage: SelectedFare.PromoFareMessage,
  FareDiff: SelectedFare.FareDiff,
  Total_Amount: SelectedFare.FareDetails[0]!.Total_Amount,
})

export const instantOff = (symbol: string, amount: number) =>
  CL('{amount} Instant off', { amount: `${symbol} ${Math.round(amount)}` })

type Discounted = Partial<Pick<CardFare, 'DealDetails' | 'PromoFareDiscount'>>
type PricedTrip = Pick<Pricing, 'tripType' | 'leg'>

const dealsOf = ({ DealDetails }: Discounted, { tripType, leg }: PricedTrip) =>
  tripType === 'ONE_WAY' || (tripType === 'MULTICITY' && !leg) ? (DealDetails ?? []) : []

/** Whether a fare's discount is that of a deal. Otherwise the airline gives it. */
export const isDeal = (fare: Discounted, trip: PricedTrip) =>
  (fare.PromoFareDiscount ?? 0) <= bestDealOf(dealsOf(fare, trip))

function bestDealOf(deals: Deal[]): number {
  if (!deals.length) return 0
  const open = deals.filter(({ HiddenDealCode }) => !HiddenDealCode)
  const [best] = open.sort((a, b) => b.DealValuePerPax - a.DealValuePerPax)
  return best && best.DealValuePerTransaction > 0 ? best.DealValuePerPax : 0
}
