import { AirportTable, type Airport } from '../../src/refdata/airports'
import rows from '../../src/refdata/tables/airports.txt?raw'
import type { Actions } from '../agency'
import { noAnswer, refused, success } from '../answers'
import { offers } from '../requests/offers'
import type { World } from '../world'

/** An airport so new that the client's own table lacks it. */
const newest: Airport = {
  Type: 'H',
  Value: 'DHX',
  Name: 'DHOLERA (DHX)',
  PopCity: 0,
  CountryCode: 'IN',
  CurrencyCode: 'INR',
  Airport: 'Dholera International Airport',
}

/** Promotions among the results: banners ("1") and coupons ("2"), at home (13), abroad (14) or both (0). */
const promotions = (
  [
    ['1', 13, 'FIRSTFLY'],
    ['1', 14, 'GULF10'],
    ['2', 0, 'MONSOON'],
    ['2', 13, 'FIRSTFLY'],
  ] as const
).map(([SearchFlag, BillerID, name]) => {
  const offer = offers.find(({ PromoName }) => PromoName === name)!
  return { ...offer, SearchFlag, BillerID, ImagePath: SearchFlag === '1' ? offer.ImagePath : '' }
})

/** Read when first needed. */
const airports = () => (table ??= new AirportTable(rows))
let table: AirportTable | undefined

/** City lookup, newsletter and promotions, as the screens around a search ask for them. */
export default function searchFormActions(world: World): Actions {
  return {
    'FlightSearch/GetCity': async ({ url }) => {
      const text = url.searchParams.get('CityName') ?? ''
      await world.pause(400)
      if (text.toLowerCase() === 'offline') return noAnswer()
      const found = airports().search(text)
      return success(newest.Name.includes(text.toUpperCase()) ? [newest, ...found] : found)
    },
    'Trading/GetSearchBanner': () => success(JSON.stringify({ Table1: promotions })),
    'Account/CouponSignup': async ({ body }) => {
      await world.pause(600)
      const answer = (Column1: string) => ({ Table1: [{ Column1 }] })
      if (body.EmailId.startsWith('known'))
        return refused('Failed', '2', answer('You are already on our list.'))
      if (body.EmailId.startsWith('silent')) return refused('Failed')
      return success(answer('Thank you. The next coupon is on its way to you.'))
    },
  }
}
