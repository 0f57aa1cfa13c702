import { toNumber, toText } from '@/shell/outside_values'
import type { Shell } from '@/shell/shell'
import { askForCities } from './city_lookup'

/** A city that has hotels, as the agency's server knows it. */
export interface HotelCity {
  CityId: number
  /** City, state and country: "Chennai, Tamil Nadu, India". */
  CityName: string
  CountryCode: string
  OrderId: number
  PopCity: string
  StateId: number
  StateName: string
  /** "H": a city of the home market. */
  Type: string
}

/** The cities that a typed text may mean; `undefined` without an answer. */
export async function lookUpHotelCities(shell: Shell, text: string): Promise<HotelCity[] | undefined> {
  const query = new URLSearchParams({ CityName: text })
  const found = await askForCities<HotelCity>(shell, `HotelSearch/GetHotelCityByName?${query}`)
  return found?.flatMap(readCity)
}

/** Nothing but these fields: they go into requests and into a cookie. */
function readCity(sent: { [Field in keyof HotelCity]?: unknown }): HotelCity | [] {
  const CityName = toText(sent.CityName)
  if (!CityName) return []
  return {
    CityId: toNumber(sent.CityId),
    CityName,
    CountryCode: toText(sent.CountryCode),
    OrderId: toNumber(sent.OrderId),
    PopCity: toText(sent.PopCity),
    StateId: toNumber(sent.StateId),
    StateName: toText(sent.StateName),
    Type: toText(sent.Type),
  }
}
