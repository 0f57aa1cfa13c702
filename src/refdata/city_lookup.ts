import { toList } from '@/shell/outside_values'
import { isAnswered } from '@/shell/server_client'
import type { Shell } from '@/shell/shell'
import { loadAirports, type Airport } from './airports'

/** What the agency's server finds; `undefined` without an answer. Where it wants a login first, that is said. */
export async function askForCities<City>(shell: Shell, question: string): Promise<City[] | undefined> {
  const outcome = await shell.server.get<City[]>(question)
  shell.tellMissingLogin(outcome)
  if (!isAnswered(outcome)) return undefined
  return outcome.kind === 'success' ? toList(outcome.data) : []
}

/** The airports that a text or a code may mean. */
export const lookUpCities = (shell: Shell, text: string) =>
  askForCities<Airport>(shell, shell.Config.FlightCitySearchURL + encodeURIComponent(text))

/** The airport of a code, from the built-in table or else from the server. */
export async function FilterAirport(shell: Shell, code: string): Promise<Airport | undefined> {
  if (!code) return undefined
  const known = (await loadAirports()).byCode(code)
  return known ?? (await lookUpCities(shell, code))?.find(({ Value }) => Value === code)
}
