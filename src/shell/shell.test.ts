/*
 * Drives a shell from `testClient` against prepared answers and checks what the user is told, how
 * long the pre-loader stands and what is sent. Most tests go through `openShell`, which puts one
 * prepared answer behind the calls, and read the outcome with `told`. The rule behind the tests of
 * calls is that a failure reaches the user once: either the shell tells it when the answer
 * arrives, or the screen does by handing the answer to `tellAnswer` or `tellProviderError`. The
 * remaining tests cover page changes, the request header and the settings call.
 */
import { describe, expect, test, vi } from 'vitest'
import { memoryStore } from '@/platform/storage'
import type { Action } from '../../standin/agency'
import {
  json,
  noAnswer,
  refused,
  signedInElsewhere,
  success,
  supplierFailure,
  unauthorised,
} from '../../standin/answers'
import { agent, testClient, until, type TestClientOptions } from '../../standin/test_client'
import { GetSettings } from './settings'
import type { Shell } from './shell'

/**
 * The same action answers the test call and the settings call, so a test need not care which one
 * it makes. An `actions` member in the options would replace both, because the options are spread
 * last.
 */
const openShell = (action: Action, options: TestClientOptions = {}) =>
  testClient({ actions: { 'Test/Call': action, 'Trading/GetSettings': action }, ...options })

/**
 * Gives the texts of messages first, then of questions. The provider dialog is not among them and
 * has to be checked through `dialogs.state.provider`.
 */
const told = ({ dialogs }: Shell) => [...dialogs.messages, ...dialogs.questions].map(({ text }) => text)

test('the pre-loader stands over a page until the next one has come', async () => {
  const { shell, address } = testClient()
  // This page never arrives, so the shell goes on leaving. The short wait below ends at once, and
  // its end must not take the pre-loader away.
  address.open = () => new Promise(() => {})
  shell.LoadPage('home')
  await shell.hold(async () => {})
  expect(shell.root.ShowPreLoader).toBe(true)
})

test('a page that could not be had is opened again by a tap', async () => {
  const { shell, address } = testClient()
  const open = vi.spyOn(address, 'open').mockResolvedValueOnce('stayed')
  shell.LoadPage('home')
  await until(() => expect(shell.dialogs.questions).toHaveLength(1))
  expect([shell.root.ShowPreLoader, shell.root.isLeaving]).toEqual([false, false])
  shell.dialogs.questions[0]!.answer(true)
  await until(() => expect(open.mock.calls.map(([opened]) => opened)).toEqual(['#home', '#home']))
})

describe('a call of the user', () => {
  const again = 'Please Try Again'
  const denied = 'Authorization has been denied for this request. Please Logout and login again.'

  // Each row names the answer, the kind that `ServerClient` makes of it, the text the user reads
  // and who tells it. Where the server sends no text, as with an empty refusal or a page of HTML,
  // the general request to try again takes its place.
  test.each<[string, Action, string, string, 'by the shell' | 'by the screen']>([
    [
      'a supplier error',
      () => supplierFailure({}, 'Airline down'),
      'supplier',
      'Airline down',
      'by the screen',
    ],
    ['a refusal', () => refused('No'), 'refused', 'No', 'by the screen'],
    ['a refusal without a text', () => refused(''), 'refused', again, 'by the screen'],
    ['a success without its data', () => success(null, 'Success'), 'success', again, 'by the screen'],
    ['a refused token', () => unauthorised(), 'refused', denied, 'by the screen'],
    ['a timed-out session', () => refused('Timed out', '100'), 'sessionEnded', 'Timed out', 'by the shell'],
    ['a timed-out login', () => refused('Timed out', '4'), 'sessionEnded', 'Timed out', 'by the shell'],
    ['an invalid session', () => refused('Log in', '101'), 'invalidSession', 'Log in', 'by the shell'],
    ['a broken connection', () => noAnswer(), 'noAnswer', again, 'by the shell'],
    ['a page in place of an answer', () => new Response('<html>'), 'noAnswer', again, 'by the shell'],
    ['an answer without a status', () => json({ Message: 'x' }, 500), 'noAnswer', again, 'by the shell'],
  ])('%s is told once', async (_, action, kind, text, by) => {
    const { shell } = openShell(action)
    const call = shell.server.post('Test/Call', {}, { blocking: true })
    // Holds before anything is awaited: `post` runs without a pause up to the point where `hold`
    // blocks the screen.
    expect(shell.root.ShowPreLoader).toBe(true)
    const answer = await call
    expect(answer.kind).toBe(kind)
    expect(shell.root.ShowPreLoader).toBe(false)
    expect(told(shell)).toEqual(by === 'by the shell' ? [text] : [])
    // The screen hands in every failure, also when the first telling has been read and closed.
    for (const message of shell.dialogs.messages) message.close()
    for (const question of shell.dialogs.questions) question.answer(false)
    // Both ways of telling are tried one after the other. What the shell has told stays silent
    // although its dialog is closed by now, and what was left to the screen is told by the first
    // call and not repeated by the second.
    shell.tellAnswer(answer)
    shell.tellProviderError(answer)
    expect(told(shell)).toEqual(by === 'by the shell' ? [] : [text])
    expect(shell.dialogs.state.provider).toBeNull()
  })

  test('that got no answer may have taken effect', async () => {
    const { shell } = openShell(noAnswer)
    await shell.server.post('Test/Call', {}, { blocking: true, once: true })
    expect(told(shell)).toEqual([expect.stringContaining('we do not know whether this has reached us')])
  })

  test('that never left the phone can be sent again', async () => {
    const { shell } = openShell(noAnswer)
    shell.platform.isOffline = () => true
    // `settle` asks whether the phone is offline before `post` gives its promise back. With no
    // connection at that moment `once` is dropped, so the user reads the plain request to try
    // again and not the warning that the call may have taken effect.
    const call = shell.server.post('Test/Call', {}, { blocking: true, once: true })
    // There is a connection again before the answer is read.
    shell.platform.isOffline = () => false
    await call
    expect(told(shell)).toEqual([again])
  })

  // The last column is the limit in seconds. A photograph of 400,000 letters at 20 letters a
  // millisecond adds 20,000 ms to the usual 120,000, which makes 140 seconds.
  test.each([
    ['a call', {}, undefined, 120],
    ['one with a limit of its own', {}, 5000, 5],
    ['one that sends a photograph', { photo: 'x'.repeat(400_000) }, undefined, 140],
  ])('%s ends when no answer comes', async (_, request, within, seconds) => {
    vi.useFakeTimers()
    const { shell } = openShell(() => new Promise(() => {}))
    const answer = shell.server.post('Test/Call', request, { blocking: true, within })
    await vi.advanceTimersByTimeAsync(seconds * 1000 - 1)
    expect(shell.root.ShowPreLoader).toBe(true)
    // The header travels in the body too and lengthens the limit by a few milliseconds, so the end
    // is looked for within the following second and not at the exact moment.
    await vi.advanceTimersByTimeAsync(1000)
    expect((await answer).kind).toBe('noAnswer')
    expect(shell.root.ShowPreLoader).toBe(false)
  })

  test('is waited for as long as more of its answer arrives', async () => {
    vi.useFakeTimers()
    const pieces = JSON.stringify(success('Here')).match(/.{1,9}/g)!
    const slowly = new ReadableStream({
      async pull(answer) {
        // Every piece takes 8 ms and the limit is 10 ms. The whole answer takes longer than that,
        // so it only arrives because each piece starts the limit anew.
        await new Promise((resolve) => setTimeout(resolve, 8))
        const piece = pieces.shift()
        if (piece) answer.enqueue(new TextEncoder().encode(piece))
        else answer.close()
      },
    })
    const { shell } = openShell(() => new Response(slowly))
    const answer = shell.server.post('Test/Call', {}, { within: 10 })
    await vi.runAllTimersAsync()
    expect(await answer).toMatchObject({ kind: 'success', data: 'Here' })
  })

  test('a failure with a reference leads back', async () => {
    const header = { Error_Desc: 'Fare gone', Request_Id: 'R1' }
    const { shell } = openShell(() => supplierFailure({ Response_Header: header }))
    // The `Request_Id` in the supplier's header is what sets this failure apart: it opens the
    // provider dialog, with the given path and caption as the way back.
    shell.tellProviderError(await shell.server.post('Test/Call'), 'flights/x', 'Search')
    const redirect = { path: 'flights/x', caption: 'Search' }
    expect(shell.dialogs.state.provider).toEqual({ error: header, fareSold: false, redirect })
  })

  test('a refused token is told as such, whatever a refusal would mean', async () => {
    const { shell } = openShell(unauthorised)
    // The second argument is the screen's own wording for a refusal. A refused token is a refusal
    // as well, with status '401', and must keep its own text.
    shell.tellAnswer(await shell.server.post('Test/Call'), 'Please Enter Valid Promo')
    expect(told(shell)).toEqual([denied])
  })

  test.each<[string, Action]>([
    ['a refused token', () => unauthorised()],
    ['a timed-out session', () => refused('Timed out', '100')],
  ])('%s offers the login to whoever is signed in, also where a search led there', async (_, action) => {
    const { shell } = openShell(action, { signedIn: agent })
    // With a search to repeat, an expired session could offer fresh results. For a signed-in user
    // the event that asks for the login has to win, and no dialog may appear beside it.
    shell.searchAgain = () => {}
    const sessionEnded = vi.fn()
    shell.events.on('sessionEnded', sessionEnded)
    shell.tellAnswer(await shell.server.post('Test/Call'))
    expect(sessionEnded).toHaveBeenCalledTimes(1)
    expect(told(shell)).toEqual([])
  })

  test('nothing is told of a call that was given up', async () => {
    const { shell } = openShell(() => refused('No'))
    // The signal is aborted from the start, so `exchange` throws before it fetches and the outcome
    // is 'noAnswer'. Had the request gone out, the refusal 'No' would have been told.
    shell.tellAnswer(await shell.server.post('Test/Call', {}, { signal: AbortSignal.abort() }))
    expect(told(shell)).toEqual([])
  })

  // In the second row the body is empty and status 300 alone decides; `readOutcome` then supplies
  // a text of its own.
  test.each([
    ['an account in use elsewhere', () => signedInElsewhere(), 'signedInElsewhere'],
    ['the same without a text', () => new Response('', { status: 300 }), 'signedInElsewhere'],
    ['an invalid session', () => refused('Log in', '101'), 'loginWanted'],
  ] as const)('%s is told and acted on once for all calls that hear it', async (_, action, event) => {
    const { shell } = openShell(action)
    const act = vi.fn()
    shell.events.on(event, act)
    await Promise.all([shell.server.post('Test/Call'), shell.server.post('Test/Call')])
    expect(shell.dialogs.messages).toHaveLength(1)
    // The event follows the closing of the message, and both calls together raise it a single
    // time.
    shell.dialogs.messages[0]!.close()
    await until(() => expect(act).toHaveBeenCalled())
    expect(act).toHaveBeenCalledOnce()
  })
})

test('the pre-loader stands until the last of several waits has ended, also when one breaks', async () => {
  const { shell } = testClient()
  let answer = () => {}
  const waits = [
    shell.hold(() => new Promise<void>((resolve) => (answer = resolve))),
    shell.hold(() => Promise.reject(new Error('broken'))),
  ]
  // The broken wait has ended here while the first is still open, so the shell has to keep track
  // of each wait and not just of the latest.
  await expect(waits[1]).rejects.toThrow('broken')
  expect(shell.root.ShowPreLoader).toBe(true)
  answer()
  await waits[0]
  expect(shell.root.ShowPreLoader).toBe(false)
})

describe('the request header', () => {
  // Sends a call and gives the header as the agency received it. The user is put into the store as
  // JSON text before the client is made; without one the store is empty and the caller is a guest.
  const header = async (user?: object) => {
    const local = memoryStore(user ? { UserInfo_H: JSON.stringify(user) } : {})
    const { shell, agency } = openShell(() => success(null), { local })
    await shell.server.post('Test/Call', { Payload: 1 }, { processId: 'p1' })
    return agency.calls[0]!.header
  }

  test('names the default retailer for guests and customers, and agents themselves', async () => {
    const guest = await header()
    expect(guest).toMatchObject({
      ProcessId: 'p1',
      RetailerId: 'DEIN00001',
      MobileNumber: '',
      CheckerMaker: '',
    })
    expect(Object.keys(guest).slice(0, 4)).toEqual(['SessionId', 'ProcessId', 'RequestId', 'Appversion'])
    // A `B2BFlag` of 0 marks a customer, whose own `RetailerId` 'X' must not be sent. The text
    // 'null' in `GSTINNumber` counts as no number and goes out empty.
    const customer = { B2BFlag: 0, RetailerId: 'X', CustomerMobile: '9876543210', GSTINNumber: 'null' }
    expect(await header(customer)).toMatchObject({
      RetailerId: 'DEIN00001',
      CustomerMobileNumber: '9876543210',
      Customer_GST: '',
    })
    expect(await header({ B2BFlag: '1', RetailerId: 'AGNT00009', OperatorId: '3' })).toMatchObject({
      RetailerId: 'AGNT00009',
      OperatorId: '3',
    })
  })
})

describe('the settings call', () => {
  // The null rows have to be dropped before the filters read a field of them, which would throw.
  // Of the other two ticker rows only the one with `ProductId` '1' is kept.
  const rows = {
    Table: [null, { ProductId: '1', MType: 1 }, { ProductId: '2', MType: 1 }],
    Table1: [null],
  }

  test('a forced update stays open and comes whatever the banners hold', async () => {
    const { shell } = openShell(() =>
      success({ Filler1: '{"Table":{}}', Filler5: 2, Filler6: 'Please update' }),
    )
    await GetSettings(shell)
    const question = shell.dialogs.questions[0]!
    expect(question).toMatchObject({ text: 'Please update', cancel: null })
    // Accepting opens the store page and leaves the question where it is, so the count below stays
    // at 1.
    question.answer(true)
    expect(shell.dialogs.questions).toHaveLength(1)
  })

  test('keeps the rows of the ticker that are meant for flights', async () => {
    const { shell } = openShell(() => success({ Filler1: JSON.stringify(rows), Filler5: '0' }))
    await GetSettings(shell)
    expect(shell.root.TickerMessage).toEqual([{ ProductId: '1', MType: 1 }])
    expect(shell.dialogs.questions).toEqual([])
  })
})

test('a partner’s link sells on the partner’s account', () => {
  const { shell } = testClient()
  // The acting retailer is spelt `RetailerID` here and `RetailerId` in the header. It is set on
  // the root state after the client was made, so the header has to be built afresh when it is
  // asked for.
  shell.root.actingRetailer = { RetailerID: 'PR1', SubRetailerID: 'PS1' } as never
  expect(shell.GetHeader()).toMatchObject({ RetailerId: 'PR1', SubRetailerId: 'PS1' })
})
