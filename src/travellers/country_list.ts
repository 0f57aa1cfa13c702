import { toList, toText } from '@/shell/outside_values'
import type { Shell } from '@/shell/shell'

const asked = new WeakSet<Shell>()

/** Asks for the agency's own list of countries, once a start. Whoever needs one before it comes has the built-in table. */
export async function GetCountryList(shell: Shell) {
  if (asked.has(shell)) return
  asked.add(shell)
  const answer = await shell.server.post<{ CountryCode?: string; CountryName?: string }[] | null>(
    'Trading/GetCountrylist',
    {},
    { header: 'none', quiet: true },
  )
  const countries = toList(answer.kind === 'success' ? answer.data : null)
    .map((row) => ({ CountryCode: toText(row.CountryCode), CountryName: toText(row.CountryName) }))
    .filter(({ CountryCode, CountryName }) => CountryCode && CountryName)
  if (countries.length) shell.root.CountryList = countries
  // A later field asks again.
  else asked.delete(shell)
}
