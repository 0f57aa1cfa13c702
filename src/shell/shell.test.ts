import { describe, expect, test, vi } from 'vitest'
import { MemoryPhone } from '@/platform/memory_phone'
import { memoryPlatform, type Platform } from '@/platform/platform'
import { memoryStore } from '@/platform/storage'
import { createAgency, type Action } from '../../standin/agency'
import {
  json,
  noAnswer,
  refused,
  signedInElsewhere,
  success,
  supplierFailure,
  unauthorised,
} from '../../standin/answers'
import { GetSettings } from './settings'
import { MasterCtrl } from './shell'

function openShell(action: Action, members: Partial<Platform> = {}) {
  const agency = createAgency({ pace: 0, actions: { 'Test/Call': action, 'Trading/GetSettings': action } })
  const platform = memoryPlatform({ phone: new MemoryPhone(), fetch: agency.fetch, ...members })
  return { agency, platform, shell: new MasterCtrl(platform) }
}

const told = (shell: MasterCtrl) => shell.dialogs.messages.map((message) => message.text)

describe('a call of the user', () => {
  test.each<[string, Action, string, string[]]>([
    ['success', () => success({ a: 1 }), 'success', []],
    ['a supplier error is left to the screen', () => supplierFailure({}, 'Airline down'), 'supplier', []],
    ['a refusal is left to the screen', () => refused('No'), 'refused', []],
    ['a timed-out session says nothing', () => refused('Timed out', '100'), 'sessionEnded', []],
    [
      'an invalid session shows the text',
      () => refused('Log in again', '101'),
      'invalidSession',
      ['Log in again'],
    ],
    ['a broken connection', () => noAnswer(), 'noAnswer', ['Please Try Again']],
    ['a page in place of an answer', () => new Response('<html>'), 'noAnswer', ['Please Try Again']],
    ['an answer without a status', () => json({ Message: 'x' }, 500), 'noAnswer', ['Please Try Again']],
    ['a refused token', () => unauthorised(), 'refused', []],
    [
      'a sign-in elsewhere without its text',
      () => new Response('', { status: 300 }),
      'noAnswer',
      ['Please Try Again'],
    ],
  ])('%s', async (_, action, kind, messages) => {
    const { shell } = openShell(action)
    const call = shell.server.post('Test/Call', {}, { blocking: true })
    expect(shell.root.waiting).toBe(true)
    expect((await call).kind).toBe(kind)
    expect(shell.root.waiting).toBe(false)
    expect(told(shell)).toEqual(messages)
  })

  test('an account in use elsewhere is told once a page, then signed out here', async () => {
    const { shell } = openShell(() => signedInElsewhere())
    const signOut = vi.fn()
    shell.on('signedInElsewhere', signOut)
    await Promise.all([shell.server.post('Test/Call'), shell.server.post('Test/Call')])
    expect(told(shell)).toEqual(['You have logged in on another device'])
    shell.dialogs.messages[0]!.close()
    await vi.waitFor(() => expect(signOut).toHaveBeenCalledOnce())
  })
})

describe('the request header', () => {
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
  const rows = {
    Table: [
      { ProductId: '1', MType: 1 },
      { ProductId: '2', MType: 1 },
    ],
    Table1: [],
  }

  test('a forced update stays open and comes whatever the banners hold', async () => {
    const { shell } = openShell(() =>
      success({ Filler1: '{"Table":{}}', Filler5: 2, Filler6: 'Please update' }),
    )
    await GetSettings(shell)
    const question = shell.dialogs.questions[0]!
    expect(question).toMatchObject({ text: 'Please update', cancel: null })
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
