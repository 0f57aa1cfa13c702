import { describe, expect, test } from 'vitest'
import { payBase, resultText } from '../../standin/payment/payment_fixture'
import { testClient } from '../../standin/test_client'
import { encodeRecord } from './base64_record'
import { readPaymentOutcome } from './payment_result'
import { markTab } from './find_orders'
import { isBegun, noteOrder, readOpenOrder, readOrder } from './orders'
import { isNotBought } from './earlier_payments'

const redirect = { isRedirect: true }

describe('a result in the address', () => {
  /** Orders whose payment has begun, the last one in this tab; `leaves` those that are paid outside the client. */
  async function openOrders(leaves: boolean) {
    const client = testClient()
    const { shell, local, address } = client
    for (const [index, BookRefNo] of ['REF1', 'REF2'].entries()) {
      await payBase(shell, 'link', redirect, { Header: shell.GetHeader(BookRefNo), BookRefNo })
      noteOrder(local, BookRefNo, { startedAt: index + 1, leaves })
      markTab(shell, BookRefNo)
    }
    const read = async (Status: number, txnid = '', StatusDesc = 'FAILED') => {
      const text = resultText(Status, { StatusDesc, PayUResponse: { txnid } })
      address.open(`#PaymentCollection?PAYMENTDATA=${encodeRecord(text)}`)
      return (await readPaymentOutcome(shell, 'link'))!
    }
    return { ...client, read }
  }

  test.each<[string, boolean, Status: number, txnid: string, string]>([
    ['is believed where the payment was made outside the client', true, 1, '', 'paid'],
    ['may number the attempts', true, 1, 'ref2-3', 'paid'],
    ['may name what the client does not know', true, 1, 'T77', 'paid'],
    ['does not count when it names another payment', true, 1, 'REF1', 'unknown'],
    ['cannot be forged where the payment window tells it', false, 2, '', 'unknown'],
  ])('%s', async (_, leaves, Status, txnid, kind) => {
    const { read } = await openOrders(leaves)
    expect(await read(Status, txnid)).toMatchObject({ base: { BookRefNo: 'REF2' }, outcome: { kind } })
  })

  test('proves no failure, and its words are nobody’s: the money may have gone, or come later', async () => {
    const { read, local } = await openOrders(true)
    const words = 'Call 1800 11 22 33'
    expect((await read(2, '', words)).outcome).toEqual({ kind: 'unknown', text: '' })
    expect((await read(2, 'REF2')).outcome).toMatchObject({ kind: 'unpaid', text: '' })
    expect(isBegun(readOrder(local, 'REF2')!)).toBe(true)
    expect((await read(2, '', 'PENDING')).outcome.kind).toBe('pending')
    expect((await read(1)).outcome.kind).toBe('paid')
  })

  test.each<[string, (client: Awaited<ReturnType<typeof openOrders>>) => unknown]>([
    ['given the payment up', ({ local }) => noteOrder(local, 'REF2', { startedAt: undefined })],
    [
      'tried to pay it, too, in vain',
      ({ local }) => noteOrder(local, 'REF2', { outcome: { kind: 'unpaid', text: 'Cancelled' } }),
    ],
    [
      'bought the same anew',
      async ({ shell }) => {
        const bought = isNotBought(shell, { flow: 'link', purchase: 'one of it' })
        shell.dialogs.questions[0]!.answer(true)
        expect(await bought).toBe(true)
      },
    ],
  ])('counts also when another tab has meanwhile %s', async (_, act) => {
    const client = await openOrders(true)
    const { read, local } = client
    noteOrder(local, 'REF2', { details: 'to confirm it' })
    await act(client)
    expect((await read(1)).outcome.kind).toBe('paid')
    expect(readOpenOrder(local, 'REF2')).toMatchObject({
      details: 'to confirm it',
      outcome: { kind: 'paid' },
    })
  })

  test('counts once', async () => {
    const { read, local, shell } = await openOrders(true)
    await read(1)
    noteOrder(local, 'REF2', { outcome: undefined })
    expect((await readPaymentOutcome(shell, 'link'))!.outcome).toEqual({ kind: 'unknown' })
  })
})
