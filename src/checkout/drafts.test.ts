/*
 * Lets a traveller and an agent use one client in turn, with a clock that the test moves, to show
 * who sees a draft, whose it stays and when it goes. Both write under the same storage key, so
 * only the owner noted on each draft keeps them apart.
 */
import { expect, test } from 'vitest'
import { LogoutCurrentUser } from '@/account/logout'
import type { UserRecord } from '@/shell/user_record'
import { agent, testClient, traveller } from '../../standin/test_client'
import { clearDrafts, Drafts } from './drafts'

const DAY = 86_400_000

/** Drafts of a traveller and of an agent; `as` lets somebody use the client, and tells which ones they see. */
function openDrafts() {
  let time = Date.now()
  const client = testClient({ now: () => new Date(time) })
  const { shell } = client
  const drafts = new Drafts('VisaApplication', () => true)
  const as = (user: UserRecord | null) => {
    shell.root.UserInfo = user
    return drafts.read(shell).map(({ id }) => id)
  }
  as(traveller.user)
  drafts.keep(shell, { id: 'passport' })
  as(agent.user)
  drafts.keep(shell, { id: 'client' })
  return { ...client, drafts, as, wait: (days: number) => (time += days * DAY) }
}

test('a draft is its owner’s, whoever looks or goes on typing after the session has ended', () => {
  const { shell, drafts, as } = openDrafts()
  expect([as(null), as(agent.user), as(traveller.user)]).toEqual([[], ['client'], ['passport']])
  // The draft is found by its id and keeps the owner it had, so saving it as nobody or as the
  // agent does not move it.
  for (const next of [null, agent.user]) {
    as(next)
    drafts.keep(shell, { id: 'passport' })
    expect([as(agent.user), as(traveller.user)]).toEqual([['client'], ['passport']])
  }
  // Its payment is confirmed after the session has ended.
  as(null)
  drafts.remove(shell, ({ id }) => id === 'passport')
  expect([as(agent.user), as(traveller.user)]).toEqual([['client'], []])
})

test('a logout takes its user’s drafts, and who starts afresh forgets those of any product that are a week old', async () => {
  const { shell, local, as, wait } = openDrafts()
  // The agent was the last to sign in, so it is the agent's draft that goes.
  await LogoutCurrentUser(shell, false)
  expect([as(agent.user), as(traveller.user)]).toEqual([[], ['passport']])
  wait(6)
  clearDrafts(shell.platform)
  expect(as(traveller.user)).toEqual(['passport'])
  // The age is now exactly seven days, no longer below the limit. With no draft left, the key
  // itself is removed.
  wait(1)
  clearDrafts(shell.platform)
  expect(local.read('VisaApplication')).toBeNull()
})
