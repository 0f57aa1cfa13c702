/*
 * Drives logins, logouts and refused sessions from the form or event that begins them to what is
 * left in storage, on the screen and in the address. Each test makes its own client, whose
 * requests, opened addresses, messages and questions can be read back, and may replace single
 * server answers through actions. Steps that stop at a question are started without await; the
 * test waits for the question with until, answers it and then looks at the outcome. An empty list
 * of opened addresses means that the user stayed on the screen.
 */
import { expect, test, vi } from 'vitest'
import { decrypt } from '@/platform/cipher'
import { memoryStore } from '@/platform/storage'
import { GetBearerToken, readUser, writeLogin } from '@/shell/user_record'
import { json, noAnswer, refused, signedInElsewhere, success, type Answer } from '../../standin/answers'
import { CheckLogin } from './account_dialogs'
import { accountOf, type LoginTarget } from './account_state'
import { Fetched } from './Fetched'
import { installAccount } from './install_account'
import { LoginCtrl } from './LoginCtrl'
import { forgetUser, Logout1, LogoutCurrentUser } from './logout'
import { agent, expired, settled, testClient, traveller, until } from '../../standin/test_client'

type Client = ReturnType<typeof testClient>

/**
 * Fills in the form but doesn't send it. The target matters: with an empty one an agent goes to
 * #home and a traveller stays, while null means to go on with the present screen.
 */
function loginForm({ shell }: Client, { user, password }: typeof traveller, target: LoginTarget = '') {
  const form = new LoginCtrl(shell, user.B2BFlag === 1 ? 'agent' : 'customer', target)
  form.CustomerId = user.CustomerMobile
  form.Passwordtemp = password
  return form
}

test('a traveller signs in by password and stays on the screen; no secret is kept', async () => {
  const client = testClient()
  CheckLogin(client.shell, '')
  const form = loginForm(client, traveller)
  await form.GotoLogin()
  expect(client.shell.root.UserInfo?.FirstName).toBe('Asha')
  expect(client.address.opened).toEqual([])
  expect(accountOf(client.shell).dialog).toBeNull()
  expect(form.Passwordtemp).toBe('')

  // Every value in storage is joined into one text, so a secret is found under whichever key it
  // might have been written.
  const kept = client.local
    .keys()
    .map((key) => client.local.read(key))
    .join()
  // Shows that the login did reach storage; without it the two checks for secrets would also pass
  // on an empty store.
  expect(kept).toContain(traveller.user.CustomerMobile)
  expect(kept).not.toContain(traveller.password)
  // The password inside the encrypted request may differ from what was typed, so that form of it
  // is looked for in storage too.
  const [token] = client.sent('token')
  const login = JSON.parse(decrypt(token!.EncStr, client.shell.Config.CipherKey))
  expect(kept).not.toContain(login.Password)
  expect(token).toMatchObject({ grant_type: 'password', 'Header[ChannelId]': '4' })
})

// After the target a row lists the addresses it expects. A row that ends there, like the agent
// with null, expects none, and then UserInfo has to be set on the present page.
test.each<[string, typeof traveller, LoginTarget, ...string[]]>([
  ['an agent without a target', agent, '', '#home'],
  ['an agent in the middle of a booking', agent, null],
  ['an agent with one', agent, 'MyProfile', '#MyProfile'],
  ['a traveller with one', traveller, 'History', '#History'],
])('%s goes on to where they wanted to go', async (_who, account, target, ...opened) => {
  const client = testClient()
  await loginForm(client, account, target).GotoLogin()
  expect(client.address.opened).toEqual(opened)
  // What waits for a user on a page that is left would be lost.
  expect(client.shell.root.UserInfo === null).toBe(opened.length > 0)
})

test('only whose session has ended goes on where it did; for somebody else the screen opens afresh', async () => {
  const client = testClient({ signedIn: traveller, href: 'https://app.example/index.html#/VisaBooking' })
  // The order counts: opened addresses add up over both rounds, so the traveller, who expects
  // none, comes first. The agent then follows a forgotten traveller and is somebody else, which
  // opens the screen's own address again.
  for (const [account, ...opened] of [[traveller], [agent, '#/VisaBooking']] as const) {
    forgetUser(client.shell)
    await loginForm(client, account, null).GotoLogin()
    expect(client.address.opened).toEqual(opened)
  }
})

test('a wrong password, an unknown number and a silent server each say so and keep what was typed', async () => {
  const client = testClient()
  const form = loginForm(client, { ...traveller, password: 'wrong' })
  await form.GotoLogin()
  expect(form.Error).toBe('The mobile number or password is incorrect')
  // An empty progress means that the form no longer waits. The typed password stays, and the focus
  // goes to the field to be corrected.
  expect(form).toMatchObject({ progress: [], Passwordtemp: 'wrong', focus: { field: 'txtPassword' } })

  form.CustomerId = '9999999999'
  await form.GotoLogin()
  expect(form.Error).toBe('This mobile number is not registered, Please enter valid mobile number')

  form.CustomerId = '9840000007'
  await form.GotoLogin()
  expect(form).toMatchObject({ Error: 'Please Try Again', progress: [] })
})

test('an expired password is changed before the login, for the number that was refused', async () => {
  const client = testClient()
  // Not awaited: the refusal brings up a question that the test itself has to answer further down.
  void loginForm(client, expired).GotoLogin()
  await until(() => expect(client.shell.dialogs.questions).toHaveLength(1))
  client.shell.dialogs.questions[0]!.answer(true)
  await until(() =>
    expect(accountOf(client.shell).dialog).toEqual({
      name: 'changePassword',
      kind: 'customer',
      UserName: expired.user.CustomerMobile,
    }),
  )
})

test('a one-time code takes the place of the password; a refused one leaves the form ready', async () => {
  const client = testClient()
  const form = loginForm(client, traveller)
  form.ShowOTPForm()
  // The same submit serves both steps: the first call asks for a code, and once ShowOTP is set the
  // next ones log in with it.
  await form.submit()
  expect(form).toMatchObject({ ShowOTP: true, OTPmessage: 'An OTP has been sent to 9840000001' })
  expect(form.countdown.text).toBe('01:00')

  form.OTP = '0000'
  // Not awaited, since the refusal is told in a message that nobody has closed yet. Afterwards the
  // code is empty, but number and code field remain for another try.
  void form.submit()
  await until(() => expect(client.told()).toEqual(['The OTP has expired. Please request another.']))
  expect(form).toMatchObject({ ShowOTP: true, OTP: '', CustomerId: traveller.user.CustomerMobile })

  form.OTP = '1234'
  await form.submit()
  expect(client.shell.root.UserInfo?.FirstName).toBe('Asha')
  form.stop()
})

test('where characters are to be typed first, no code is sent without them', async () => {
  const client = testClient()
  const form = new LoginCtrl(client.shell, 'customer', 'History', true)
  form.CustomerId = traveller.user.CustomerMobile
  form.ShowOTPForm()
  // Remembered before the attempt, because a failed one draws new characters.
  const shown = form.captcha!.Captcha
  await form.submit()
  expect(form.Error).toBe('Please enter the characters as shown')
  expect(client.sent('Account/GenerateOTP')).toEqual([])
  expect(form.captcha!.Captcha).not.toBe(shown)

  // Read afresh from the captcha: the characters in shown were replaced by the failed attempt and
  // would be refused.
  form.captcha!.Compare = form.captcha!.Captcha
  await form.submit()
  expect(form).toMatchObject({ ShowOTP: true, Error: '' })
  form.stop()
})

test('a code that was asked for another number does not change the form', async () => {
  const client = testClient()
  const form = loginForm(client, traveller)
  form.ShowOTPForm()
  // Kept as a promise so that the number can change while the request is under way. The answer
  // then belongs to a number the form no longer holds, and ShowOTP has to stay false.
  const asked = form.GenerateOTP()
  form.CustomerId = agent.user.CustomerMobile
  await asked
  expect(form.ShowOTP).toBe(false)
})

test('two taps send one login', async () => {
  const client = testClient()
  const form = loginForm(client, traveller)
  // Both calls start before any answer can arrive, so the second one meets a login that is still
  // running.
  await Promise.all([form.GotoLogin(), form.GotoLogin()])
  expect(client.sent('token')).toHaveLength(1)
})

test.each([
  ['no answer', noAnswer],
  ['an answer without a word', () => refused('')],
])('with %s for a user record nobody is signed in, and no token was ever kept', async (_what, answer) => {
  const kept: unknown[] = []
  const actions = {
    'Account/Userinfo': () => {
      // Looks into storage in the middle of the login. A token that was written early and removed
      // after the failure would escape the check at the end.
      kept.push(client.local.read('Sessioninfo'))
      return answer()
    },
  }
  const client = testClient({ actions })
  await loginForm(client, traveller, 'History').GotoLogin()
  // Three entries, because the user record is asked for three times before the login gives up; the
  // user is told only once.
  expect(kept).toEqual([null, null, null])
  expect(client.told()).toEqual(['Please Try Again'])
  expect(client.local.read('Sessioninfo')).toBeNull()
  expect(client.address.opened).toEqual([])
})

test('a phone with room for the token alone says so, and signs nobody in', async () => {
  const store = memoryStore()
  // Refuses the user record alone and passes every other key on to the real store, so the token
  // could be written. It must not be left there without its user.
  const write = (key: string, value: string) => key !== 'UserInfo_H' && store.write(key, value)
  const client = testClient({ local: { ...store, write } })
  await loginForm(client, traveller).GotoLogin()
  expect(client.told()).toEqual([expect.stringContaining('no room to keep you signed in')])
  expect([client.shell.root.UserInfo, store.read('Sessioninfo')]).toEqual([null, null])
})

test('a login whose dialog was closed signs nobody in', async () => {
  // Holds the resolvers of the token requests, so the test decides when the server answers.
  const answers: ((response: Response) => void)[] = []
  const client = testClient({
    actions: { token: () => new Promise<Response>((resolve) => answers.push(resolve)) },
  })
  const form = loginForm(client, traveller, 'History')
  const login = form.GotoLogin()
  await until(() => expect(answers).toHaveLength(1))
  // Stopped after the request has left and before its answer. The answer itself is a good one, so
  // only the stop can keep the token out of storage.
  form.stop()
  answers[0]!(json({ access_token: `token-${traveller.user.CustomerMobile}` }))
  await login
  expect(client.local.read('Sessioninfo')).toBeNull()
  expect(client.address.opened).toEqual([])
})

test('the login gate asks guests to log in and lets others pass', () => {
  const guest = testClient()
  CheckLogin(guest.shell, 'History')
  expect(accountOf(guest.shell).dialog).toMatchObject({ name: 'login', target: 'History' })

  const user = testClient({ signedIn: traveller })
  // With somebody signed in the gate opens no dialog but goes straight to the target's address.
  CheckLogin(user.shell, 'History')
  CheckLogin(user.shell, 'MyProfile')
  expect(user.address.opened).toEqual(['#History', '#MyProfile'])
  expect(user.local.read('PreviousCtrl')).toBe('search')
})

test('an agent who logs out to log in again finds the agents’ login at the next start', async () => {
  const client = testClient({ signedIn: agent })
  void Logout1(client.shell)
  await until(() => expect(client.shell.dialogs.questions).toHaveLength(1))
  client.shell.dialogs.questions[0]!.answer(true)
  await until(() => expect(client.address.opened).toEqual(['#']))
  // endSession posts before it removes the user, so the request still carries the agent's
  // retailer.
  expect(client.sent('Account/Logout')).toMatchObject([{ RetailerId: agent.user.RetailerId }])
  expect(client.local.read('UserInfo_H')).toBeNull()

  // Plays the next start on the same storage. The logout left "B2B-1" there, whose part after the
  // dash selects the agents' login; reading it empties the entry, so a further start opens
  // nothing.
  installAccount(client.shell)
  expect(accountOf(client.shell).dialog).toEqual({ name: 'login', kind: 'agent', target: '' })
  expect(client.local.read('ShowLoginModal')).toBe('')
})

test('a logout counts at once, and ends with a server that never answers', async () => {
  vi.useFakeTimers()
  const actions = { 'Account/CustomerLogout': () => new Promise<Response>(() => {}) }
  const client = testClient({ signedIn: traveller, actions })
  const { local, run } = client.shell.platform
  run.write('DefenceTrack', '{}')
  const logout = LogoutCurrentUser(client.shell, false)
  // Checked without any await in between: session and private data have to be gone before the
  // server could have answered.
  expect([local.read('Sessioninfo'), run.read('DefenceTrack')]).toEqual([null, null])
  // Goes past the 8000 milliseconds that endSession grants the server, after which the restart
  // follows without an answer.
  await vi.advanceTimersByTimeAsync(10_000)
  await logout
  expect(client.address.opened).toEqual(['#'])
  expect(client.local.read('ShowLoginModal')).toBeNull()
})

/** A list that could not be loaded with the session that was there, and can be with another. */
async function openList(signedIn: typeof traveller, refusal: Answer | Response) {
  // One answer for each request: the first load gets the refusal, the next one the row. There is
  // none for a third.
  const answers = [refusal, success(['a row'])]
  const client = testClient({ signedIn, actions: { 'Test/List': () => answers.shift()! } })
  const { shell } = client
  // Has to come before the load, so that the listeners are there when the refusal raises its
  // event.
  installAccount(shell)
  const list = new Fetched(shell, {
    ask: () => shell.server.post('Test/List'),
    read: (data) => data as string[],
  })
  // Settles in spite of the refusal; the list is then in the state "failed" and waits for another
  // login.
  await list.load()
  return { ...client, list }
}

test.each([
  ['has timed out', refused('', '100')],
  ['is no longer valid', refused('Log in', '101')],
  ['is in use elsewhere', signedInElsewhere()],
])('where a session %s, a tab goes on with the login of another one', async (_, refusal) => {
  const { shell, list, local, address } = await openList(traveller, refusal)
  // Writes to the shared storage as another tab would; followUser then makes this shell take over
  // the new login, and the list loads again by itself.
  writeLogin(shell.platform, traveller.user, { access_token: 'new' })
  shell.followUser()
  await until(() => expect(list.value).toEqual(['a row']))
  // What it says is about the old one.
  shell.dialogs.messages[0]?.close()
  // Leaves time for whatever closing the message sets off. The old refusal must neither remove the
  // new token nor open a login or another address.
  await settled()
  expect([GetBearerToken(local), accountOf(shell).dialog, address.opened]).toEqual(['bearer new', null, []])
})

test('a login that stands open closes as somebody logs in in another tab', async () => {
  const { shell, list } = await openList(traveller, refused('Log in', '101'))
  // The login comes up only once the message about the refusal is closed.
  shell.dialogs.messages[0]!.close()
  await until(() => expect(accountOf(shell).dialog).not.toBeNull())
  writeLogin(shell.platform, traveller.user, { access_token: 'new' })
  shell.followUser()
  // Needs no waiting: the listener for userFollowed closes the dialog while followUser is still
  // running.
  expect(accountOf(shell).dialog).toBeNull()
  await until(() => expect(list.value).toEqual(['a row']))
})

test('an agent whose session is refused twice logs in once, and goes on with what had failed to load', async () => {
  const client = await openList(agent, refused('Log in', '101'))
  const { shell, local, list } = client
  shell.events.emit('loginWanted')
  // Finds the login already open and returns early, so the session is not dropped a second time.
  shell.events.emit('loginWanted')
  expect(accountOf(shell).dialog).toEqual({ name: 'login', kind: 'agent', target: null })
  // For an agent dropSession clears storage but doesn't have the shell read the user again:
  // isAgent stays true and the screen remains, while readUser finds nobody.
  expect([list.state, shell.isAgent, readUser(local)]).toEqual(['failed', true, null])
  await loginForm(client, agent, null).GotoLogin()
  await until(() => expect(list.value).toEqual(['a row']))
  expect(client.address.opened).toEqual([])
})

test('whoever is signed in when the session times out is offered the login, and stays', async () => {
  const actions = { 'Test/Call': () => refused('', '100') }
  const { shell, address } = testClient({ signedIn: traveller, actions })
  installAccount(shell)
  // The question is there as soon as the call returns, so it can be read without until.
  await shell.server.post('Test/Call', {}, { blocking: true })
  const [question] = shell.dialogs.questions
  expect([question!.ok, question!.cancel]).toEqual(['Login', 'Not now'])
  // Accepting opens the login with a null target, which keeps the user on the present screen.
  question!.answer(true)
  await until(() =>
    expect(accountOf(shell).dialog).toEqual({ name: 'login', kind: 'customer', target: null }),
  )
  expect(address.opened).toEqual([])
})
