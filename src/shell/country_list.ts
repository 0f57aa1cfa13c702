import type { Shell } from './shell'

/** Fetches every country of the world, for nationalities and passports. A failure leaves the list as it was. */
export async function GetCountryList({ server, root }: Shell) {
  const outcome = await server.post<typeof root.CountryList>(
    'Trading/GetCountrylist',
    {},
    { header: 'none', quiet: true },
  )
  if (outcome.kind === 'success') root.CountryList = outcome.data
}
