import type { Actions } from '../agency'
import { success } from '../answers'
import type { World } from '../world'

const ticker = [
  { ProductId: '1', MType: 1, Message: 'Check in online from 48 hours before departure.' },
  { ProductId: '1', MType: 2, Message: 'Internal note' },
  { ProductId: '2', MType: 1, Message: 'Bus fares have changed.' },
]

const banners = [
  {
    Productid: '1',
    Status: 1,
    PromoName: 'FIRSTFLY',
    ImagePath: '',
    Tittle: 'Flat ₹500 off your first flight',
  },
  { Productid: '1', Status: 1, PromoName: 'GULF10', ImagePath: '', Tittle: '10% off flights to the Gulf' },
  { Productid: '1', Status: 0, PromoName: 'OLD', ImagePath: '', Tittle: 'Ended' },
]

/** Two-letter codes that have a name and are no country. */
const OTHERS = ['EU', 'EZ', 'QO', 'UN', 'XA', 'XB', 'ZZ']
const LETTERS = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ']
const names = new Intl.DisplayNames('en', { type: 'region', fallback: 'none' })

const countries = LETTERS.flatMap((first) => LETTERS.map((second) => first + second))
  // Codes of countries that are gone turn into those of today.
  .filter((code) => !OTHERS.includes(code) && new Intl.Locale(`und-${code}`).region === code)
  .map((CountryCode) => ({ CountryCode, CountryName: names.of(CountryCode) ?? '' }))
  .filter(({ CountryName }) => CountryName)
  .toSorted((one, other) => one.CountryName.localeCompare(other.CountryName))

/** Settings and the country list: what every screen asks for at its start. */
export default function shellActions(_world: World): Actions {
  return {
    'Trading/GetSettings': () =>
      success({
        Filler1: JSON.stringify({ Table: ticker, Table1: banners }),
        Filler4: '203.0.113.7',
        Filler5: '0',
        Filler6: '',
      }),
    'Trading/GetCountrylist': () => success(countries),
  }
}
