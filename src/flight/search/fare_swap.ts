import { hundredths } from '@/shell/money'
import { instantOff, priceFare, type Pricing } from './fare_pricing'
import { swapRulesOf, type FareSwapRule } from './fare_swap_rules'
import type { CardFare } from './flight_records'

/**
 * Gives the fares of one flight their swap discounts. Only once all of them are known: the discount of a fare
 * depends on the cheaper ones beside it. A better discount that a fare has already stays.
 */
export function CheckPromoMessage(airline: string, fares: readonly CardFare[], pricing: Pricing) {
  const rules = swapRulesOf(airline).filter((rule) => fares.some((target) => isTarget(rule, target)))
  if (!rules.length || fares.every(({ Hide_Fare }) => Hide_Fare)) return fares
  return fares.map((source) => {
    const own = rules.filter((rule) => isSource(rule, source))
    return own.length ? withSwapDiscount(source, fares, own, pricing) : source
  })
}

/** Once a larger difference has counted, a smaller one no longer does, whatever its discount. */
function withSwapDiscount(
  source: CardFare,
  targets: readonly CardFare[],
  rules: FareSwapRule[],
  pricing: Pricing,
): CardFare {
  let { PromoFareDiscount, FareDiff } = source
  for (const target of targets)
    for (const rule of rules) {
      if (!isTarget(rule, target)) continue
      const difference = hundredths(comparable(source, target) - comparable(target, target))
      const discount = discountOf(rule, difference)
      // Written so that amounts which are no numbers do not count.
      if (!(difference >= Math.max(rule.FareDiff, FareDiff) && discount > pricing.maxDiscountCap)) continue
      FareDiff = difference
      PromoFareDiscount = Math.max(PromoFareDiscount, Math.round(discount / 10) * 10)
    }
  if (PromoFareDiscount === source.PromoFareDiscount) return { ...source, FareDiff }
  const PromoFareMessage = instantOff(pricing.currencySymbol, PromoFareDiscount)
  return priceFare({ ...source, PromoFareDiscount, PromoFareMessage, FareDiff }, pricing)
}

const discountOf = (rule: FareSwapRule, difference: number) =>
  rule.DiscountType === 'A'
    ? rule.DiscountValue
    : hundredths(Math.min((difference * rule.DiscountValue) / 100, rule.MaxDiscount))

const isSource = (rule: FareSwapRule, { InventoryType, ProductClass }: CardFare) =>
  rule.InventoryTypeFromId === Number(InventoryType) && occursIn(rule.ProductClassFrom, ProductClass)

/** Nothing can be measured against a fare without a price. */
const isTarget = (rule: FareSwapRule, { InventoryType, ProductClass, FareDetails }: CardFare) =>
  rule.InventoryTypeToId === Number(InventoryType) &&
  occursIn(rule.ProductClassTo, ProductClass) &&
  FareDetails[0]!.Total_Amount > 0

/** A fare without a class is meant by no rule. */
const occursIn = (classes: string, productClass: string | undefined) =>
  Boolean(productClass) && classes.includes(productClass!)

/** The amount compared: without the service fees, but for targets of the class "PI". */
function comparable({ FareDetails: [fare] }: CardFare, target: CardFare): number {
  const { Total_Amount, Service_Fee_Amount, ServiceFee_Markup_Amount = 0 } = fare!
  if (target.FareDetails[0]!.FareClasses[0]?.Class_Code === 'PI') return Total_Amount
  return Total_Amount - Service_Fee_Amount - ServiceFee_Markup_Amount
}
