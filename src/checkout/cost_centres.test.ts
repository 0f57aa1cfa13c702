import { expect, test } from 'vitest'
import { accountOf } from '@/account/account_state'
import type { Replacement } from '../../standin/agency'
import { success } from '../../standin/answers'
import { agent, testClient } from '../../standin/test_client'
import { GetCostCenter } from './cost_centres'

test('an agent sees the active cost centres', async () => {
  // The usual answer with a null in front. The status filter destructures every entry, so a null
  // that got past `toList` would throw.
  const withGap: Replacement = async (call, usual) => {
    const { Data } = (await usual(call)) as { Data: object[] }
    return success([null, ...Data])
  }
  const actions = { 'RetailerAccount/ListofSubRetailer': withGap }
  const { shell } = testClient({ signedIn: agent, actions })
  await GetCostCenter(shell)
  expect(accountOf(shell).SubRetailerList.map((entry) => entry.Companyname)).toEqual([
    'Head Office',
    'Airport Counter',
  ])
})
