/*
 * Checks that GetCountryList retries after a failure and shares one request between overlapping
 * calls.
 */
import { expect, test } from 'vitest'
import { noAnswer, success } from '../../standin/answers'
import { testClient } from '../../standin/test_client'
import { GetCountryList } from './country_list'

test('countries come from the agency once it has named some, and are asked for again after a failure', async () => {
  // Of the second answer only India is kept: the other rows are null or lack a name.
  const answers = [
    noAnswer(),
    success([{ CountryCode: 'IN', CountryName: 'India' }, null, { CountryCode: 'XX' }]),
  ]
  const { shell, sent } = testClient({ actions: { 'Trading/GetCountrylist': () => answers.shift()! } })
  await GetCountryList(shell)
  expect(shell.root.CountryList).toBeUndefined()
  // The first call marks the shell before awaiting, so the second returns without a request.
  await Promise.all([GetCountryList(shell), GetCountryList(shell)])
  expect(shell.root.CountryList).toEqual([{ CountryCode: 'IN', CountryName: 'India' }])
  expect(sent('Trading/GetCountrylist')).toHaveLength(2)
})
