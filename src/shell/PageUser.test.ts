/*
 * Plays a page that stays open while another tab changes the login, and checks what it still
 * sends, with whose token, and when it starts afresh. `leftOpen` makes the gap: storage already
 * names the next user, or nobody, while the page still holds its opener. The tests then post a
 * call or run `followUser`, and read the recorded calls and opened addresses.
 */
import { expect, test } from 'vitest'
import { refused, success } from '../../standin/answers'
import { agent, settled, testClient, traveller } from '../../standin/test_client'
import { noteUser, removeUser, writeLogin } from './user_record'

type Account = typeof traveller | undefined

/** A page of `opener`, after another tab has signed `next` in, or nobody. */
function leftOpen(opener: Account, next: Account) {
  const client = testClient({ signedIn: opener, actions: { 'Test/Call': () => success(null) } })
  const { shell, signIn, agency } = client
  removeUser(shell.platform)
  if (next) signIn(next)
  return {
    ...client,
    /** Who is named by a call, and whose token goes with it; nothing when none went out. */
    async call() {
      await shell.server.post('Test/Call', {}, { bearer: true, blocking: true })
      const call = agency.calls.find(({ action }) => action === 'Test/Call')
      return call && [call.header.MobileNumber, call.request.headers.get('Authorization')]
    },
  }
}

const { CustomerMobile } = traveller.user

// After the name of a case come the opener, the next user, the number and token expected on the
// call, and the addresses expected to be opened. A guest has no user to compare, so the call goes
// out with both texts empty.
test.each<[string, Account, Account, string[] | undefined, ...string[]]>([
  ['a user who has logged out', traveller, undefined, undefined],
  ['a user whom another one has followed', traveller, agent, undefined, '#/MyProfile'],
  [
    'a user who has logged in again',
    traveller,
    traveller,
    [CustomerMobile, `bearer token-${CustomerMobile}`],
  ],
  [
    'a customer whom the agency has given another retailer',
    traveller,
    { ...traveller, user: { ...traveller.user, RetailerId: 'AGIN00001' } },
    [CustomerMobile, `bearer token-${CustomerMobile}`],
  ],
  ['a guest', undefined, agent, ['', '']],
])('a page that was left open speaks for %s only as far as they are signed in', async (_, ...row) => {
  const [opener, next, sent, ...opened] = row
  const { call, address, told } = leftOpen(opener, next)
  address.open('#/MyProfile')
  // Drops what was recorded so far, so that just the addresses opened in consequence of the call
  // count.
  address.opened.length = 0
  expect(await call()).toEqual(sent)
  await settled()
  expect([address.opened, told()]).toEqual([opened, []])
})

test('a payment is ended before the page starts afresh for somebody else, whose token it never has', async () => {
  const { shell, call, address } = leftOpen(traveller, agent)
  // A payment makes `maySend` true although storage names the agent. `bearerToken` still compares
  // both users and stays empty.
  shell.root.paying = 'begun'
  shell.followUser()
  expect(await call()).toEqual([CustomerMobile, ''])
  expect(address.opened).toEqual([])
  // No second `followUser` is needed: the start that was held back happens once `paying` is empty.
  shell.root.paying = ''
  await settled()
  expect(address.opened).toHaveLength(1)
})

test('a page is left as its user leaves, and stays where only the session has ended', async () => {
  const { shell, address, local } = leftOpen(traveller, undefined)
  shell.followUser()
  expect(address.opened).toEqual([])
  // Without a user this notes a log-out. Until then nobody is signed in, but `isLoggedOut` is
  // false, so the page stays.
  noteUser(local)
  shell.followUser()
  expect(address.opened).toHaveLength(1)
})

test('a refusal is about the login that the call went out with, also where another has come meanwhile', async () => {
  const { shell } = testClient({
    signedIn: traveller,
    actions: {
      'Test/Call': () => {
        // The new login arrives while the call is under way, so the refusal concerns the token
        // sent before it.
        writeLogin(shell.platform, traveller.user, { access_token: 'new' })
        return refused('Log in', '101')
      },
    },
  })
  // In the first round the old token is refused and "new" differs from it: true. In the second,
  // "new" itself goes out and is refused: false.
  for (const isNew of [true, false]) {
    await shell.server.post('Test/Call')
    // However often the page looks who is signed in.
    shell.readUser()
    expect(shell.hasNewLogin).toBe(isNew)
  }
})

test('whoever logs in in another tab goes on with what a guest has opened', () => {
  const { shell, address } = leftOpen(undefined, traveller)
  // A guest leaves the tab without a first user, so `isOthers` is false whoever signs in.
  shell.followUser()
  expect(shell.root.UserInfo?.CustomerMobile).toBe(CustomerMobile)
  expect(address.opened).toEqual([])
})

test.each<[string, Account, boolean, 'and out'?]>([
  ['their session has ended', undefined, true],
  ['they have logged in again', traveller, true],
  ['somebody else has logged in', agent, false],
  ['somebody else has logged in and out', agent, false, 'and out'],
])('what somebody has typed in a tab is there after a fresh start where %s', (_, next, isKept, andOut) => {
  const { local, shell } = leftOpen(traveller, next)
  const { run } = shell.platform
  run.write('TypedTravellers', '{}')
  if (andOut) {
    noteUser(local)
    removeUser(shell.platform)
  }
  // A second client on the same two stores is the fresh start: it finds the tab's first user in
  // `run` and clears what is private if the tab is now somebody else's.
  testClient({ local, run })
  expect(run.read('TypedTravellers') !== null).toBe(isKept)
})
