/*
 * Checks which answers sendForm hands to its caller and which it deals with itself. A decision of
 * the server comes back untold; a missing answer or an account in use elsewhere gives undefined
 * after one message, and a missing login gives undefined after a question. The form's content
 * plays no part, so a made-up action with an empty body serves.
 */
import { expect, test } from 'vitest'
import { noAnswer, refused, signedInElsewhere, success, unauthorised } from '../../standin/answers'
import { agent, testClient, until } from '../../standin/test_client'
import { accountOf } from './account_state'
import { sendForm } from './send_form'

const open = (answer: () => ReturnType<typeof refused> | Response) =>
  testClient({ signedIn: agent, actions: { 'Test/Form': answer } })

test.each([
  ['taken', () => success({ No: 1 }), 'success'],
  ['refused', () => refused('No'), 'refused'],
] as const)('a form that is %s is left to its screen to tell', async (_, answer, kind) => {
  const { shell, told } = open(answer)
  expect((await sendForm(shell, 'Test/Form', {}))?.kind).toBe(kind)
  expect([told(), shell.root.ShowPreLoader]).toEqual([[], false])
})

test.each([
  ['no answer', noAnswer, /do not know whether/],
  ['an account in use elsewhere', signedInElsewhere, /another device/],
])('%s is told in one message', async (_, answer, text) => {
  const { shell, told } = open(answer)
  expect(await sendForm(shell, 'Test/Form', {})).toBeUndefined()
  expect(told()).toEqual([expect.stringMatching(text)])
})

// The last column counts requests after two sends. Code 101 drops the session, so the second send
// asks for a login without reaching the server; after the other two answers it goes out again.
test.each([
  ['timed out', () => refused('', '100'), 2],
  // Nothing more goes out on the agent's account.
  ['no longer valid', () => refused('Log in', '101'), 1],
  ['not known', unauthorised, 2],
])('a session that is %s leads to a login that stays on the screen', async (_, answer, requests) => {
  const { shell, told, sent: calls } = open(answer)
  const sent = sendForm(shell, 'Test/Form', {})
  await until(() => expect(shell.dialogs.questions).toHaveLength(1))
  shell.dialogs.questions[0]!.answer(true)
  expect([await sent, told()]).toEqual([undefined, []])
  expect(accountOf(shell).dialog).toEqual({ name: 'login', kind: 'agent', target: null })
  void sendForm(shell, 'Test/Form', {})
  await until(() => expect(shell.dialogs.questions).toHaveLength(1))
  expect(calls('Test/Form')).toHaveLength(requests)
})

// The first call takes the screen before it first waits, so the second finds ShowPreLoader set and
// returns undefined without a request.
test('two taps send one form', async () => {
  const { shell, sent } = open(() => success(null))
  const answers = await Promise.all([sendForm(shell, 'Test/Form', {}), sendForm(shell, 'Test/Form', {})])
  expect([answers.map((answer) => answer?.kind), sent('Test/Form').length]).toEqual([
    ['success', undefined],
    1,
  ])
})
