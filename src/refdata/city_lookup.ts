import type { Shell } from '@/shell/shell'
import { loadAirports, type Airport } from './airports'

/** What the agency's server knows by a text or a code; `undefined` without an answer. */
export async function lookUpCities(shell: Shell, text: string): Promise<Airport[] | undefined> {
  const { FlightCitySearchURL } = shell.Config
  const outcome = await shell.server.get<Airport[]>(FlightCitySearchURL + encodeURIComponent(text))
  if (outcome.kind === 'noAnswer') return undefined
  return outcome.kind === 'success' && Array.isArray(outcome.data) ? outcome.data : []
}

/** The airport of a code, from the built-in table or else from the server. */
export async function FilterAirport(shell: Shell, code: string): Promise<Airport | undefined> {
  if (!code) return undefined
  const known = (await loadAirports()).byCode(code)
  return known ?? (await lookUpCities(shell, code))?.find(({ Value }) => Value === code)
}
