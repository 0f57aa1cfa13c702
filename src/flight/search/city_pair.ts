import { loadAirports, type Airport } from '@/refdata/airports'
import { lookUpCities } from '@/refdata/city_lookup'
import type { Shell } from '@/shell/shell'

/** What a link like "chennai-mumbai-cheap-airtickets" asks for. */
interface CityPair {
  from: Airport
  to: Airport
  /** Both are in the built-in table, so nothing needs to be checked by the traveller. */
  known: boolean
  /** Five words in all ask for the page of the route instead of a search. */
  page: boolean
}

/** Reads a link that names two cities; nothing when one of them is unknown. */
export async function readCityPair(shell: Shell, link: string): Promise<CityPair | null> {
  const words = link.split('-')
  const [first, second] = words as [string, string?]
  if (!first || !second) return null
  const table = await loadAirports()
  const [origin, destination] = [first, second].map((name) => table.search(name, 1)[0])
  const from = origin ?? (await named(shell, first))
  const to = from && (destination ?? (await named(shell, second)))
  if (!from || !to) return null
  return { from, to, known: Boolean(origin && destination), page: words.length === 5 }
}

const named = async (shell: Shell, name: string) =>
  (await lookUpCities(shell, name))?.find(({ Name }) => Name.toUpperCase().includes(name.toUpperCase()))
