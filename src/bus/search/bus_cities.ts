import { parseJson } from '@/platform/storage'
import { loadOnce } from '@/refdata/load_once'
import type { BusCity } from '../bus_records'

/** The agency's own table, which deployments replace: it lies beside the client. */
export const loadBusCities = loadOnce(async () => {
  const answer = await fetch('Content/Source/BusCity')
  const table = parseJson<{ list: BusCity[] }>(await answer.text())
  if (!table?.list) throw new Error('The table of bus cities cannot be read')
  return table.list
})

/**
 * Those that begin with what was typed, then those that hold it, popular ones first: "chen" means Chennai, not Chengannur.
 * Before anything is typed, the popular ones.
 */
export function findCities(cities: readonly BusCity[], typed: string): BusCity[] {
  const text = typed.toLowerCase()
  if (!text) return cities.filter(({ PopCity }) => PopCity)
  const places = cities.map((city) => ({ city, at: city.Name.toLowerCase().indexOf(text) }))
  return places
    .filter(({ at }) => at >= 0)
    .sort(
      (one, other) =>
        Number(one.at > 0) - Number(other.at > 0) || Number(!one.city.PopCity) - Number(!other.city.PopCity),
    )
    .slice(0, 50)
    .map(({ city }) => city)
}
