import { expect, test } from 'vitest'
import { accountOf } from '@/account/account_state'
import { agent, testClient } from '../../standin/test_client'
import { GetCostCenter } from './cost_centres'

test('an agent sees the active cost centres', async () => {
  const { shell } = testClient({ signedIn: agent })
  await GetCostCenter(shell)
  expect(accountOf(shell).SubRetailerList.map((entry) => entry.Companyname)).toEqual([
    'Head Office',
    'Airport Counter',
  ])
})
