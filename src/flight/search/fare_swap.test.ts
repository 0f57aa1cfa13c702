/*
 * Checks the swap discounts that `CheckPromoMessage` gives a dearer fare for a cheaper one beside
 * it. The cases run against the real rule table, so changing a line there can change the amounts
 * expected here.
 */
import { expect, test } from 'vitest'
import { CheckPromoMessage } from './fare_swap'
import type { CardFare } from './flight_records'
import { sampleFare } from './sample_flights'

/**
 * A discount must be above 50, not equal to it, to count.
 */
const pricing = { tripType: 'ONE_WAY', currencySymbol: '₹', maxDiscountCap: 50 } as const
const fare = (
  InventoryType: number,
  ProductClass: string,
  Total_Amount: number,
  changes: Partial<CardFare> = {},
  amounts = {},
) =>
  sampleFare(
    `${InventoryType}${ProductClass}`,
    { Total_Amount, ...amounts },
    { InventoryType, ProductClass, ...changes },
  )

/**
 * The class code PI makes both sides of the comparison keep their service fees.
 */
const partner = { FareClasses: [{ Class_Code: 'PI', Class_Desc: 'PARTNER' }] }

// Each row gives the airline, the fare to be discounted, the fare it is measured against and the
// discount. For SG from RS to FF, a difference of 300 reaches only the 50 percent rule and gives
// 150; 500 also reaches the 60 percent rule, and 300 beats 250. A difference of 91.67 at 60
// percent is 55, rounded to 60. With a service fee of 200 left out, 500 shrinks to 300 and gives
// 150 again.
test.for<[string, string, CardFare, CardFare, number]>([
  ['half the difference', 'SG', fare(0, 'RS', 5300), fare(5, 'FF', 5000), 150],
  ['the better of two rules', 'SG', fare(0, 'RS', 5500), fare(5, 'FF', 5000), 300],
  ['no more than the most', '6E', fare(5, 'R', 9000), fare(5, 'M', 5000), 1400],
  ['a fixed amount', 'UK', fare(0, 'O', 5000), fare(2, 'V', 5000), 60],
  ['rounded half up to tens', '6E', fare(5, 'R', 5091.67), fare(5, 'M', 5000), 60],
  ['nothing for 50', 'SG', fare(0, 'RS', 5100), fare(5, 'FF', 5000), 0],
  ['50 for a little more', 'SG', fare(0, 'RS', 5101), fare(5, 'FF', 5000), 50],
  ['nothing below the threshold', 'SG', fare(0, 'RS', 5199), fare(0, 'G', 5000), 0],
  ['nothing for the cheaper fare', 'SG', fare(0, 'RS', 4000), fare(5, 'FF', 5000), 0],
  ['nothing for a fare without a class', 'SG', fare(0, '', 6000), fare(5, 'FF', 5000), 0],
  ['nothing against a fare without a class', 'SG', fare(0, 'RS', 6000), fare(5, '', 5000), 0],
  ['nothing against a fare without a price', 'SG', fare(0, 'RS', 6000), fare(5, 'FF', 0), 0],
  [
    'nothing for a fare without all its amounts',
    'SG',
    fare(0, 'RS', 6000, {}, { Service_Fee_Amount: undefined }),
    fare(5, 'FF', 5000),
    0,
  ],
  ['nothing at other airlines', 'AI', fare(0, 'RS', 6000), fare(5, 'FF', 5000), 0],
  [
    'nothing while every fare is hidden',
    'SG',
    fare(0, 'RS', 6000, { Hide_Fare: true }),
    fare(5, 'FF', 5000, { Hide_Fare: true }),
    0,
  ],
  [
    'without the service fees',
    'SG',
    fare(0, 'RS', 5500, {}, { Service_Fee_Amount: 200 }),
    fare(5, 'FF', 5000),
    150,
  ],
  [
    'with them against partner fares',
    'SG',
    fare(0, 'RS', 5500, {}, { Service_Fee_Amount: 200 }),
    fare(5, 'FF', 5000, {}, partner),
    300,
  ],
])('%s (%s)', ([, airline, source, target, discount]) => {
  const [swapped] = CheckPromoMessage(airline, [source, target], pricing)
  expect(swapped).toMatchObject({
    PromoFareDiscount: discount,
    PromoFareMessage: discount ? `₹ ${discount} Instant off` : '',
  })
  // Looked at only with a discount, because a fare that gets none is not priced again and may have
  // no order amount.
  if (discount)
    expect(swapped!.FareDetails[0]!.OrderFareAmount).toBe(source.FareDetails[0]!.Total_Amount - discount)
})

// The rules offer 250 and 300 for the difference of 500, both below the 400 already there.
// Discount and message stay, yet `FareDiff` still takes the new difference.
test('a better discount stays', () => {
  const deal = { PromoFareDiscount: 400, PromoFareMessage: '₹ 400 Instant off' }
  const [kept] = CheckPromoMessage('SG', [fare(0, 'RS', 5500, deal), fare(5, 'FF', 5000)], pricing)
  expect(kept).toMatchObject({ ...deal, FareDiff: 500 })
})
