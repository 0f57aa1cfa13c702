/*
 * Checks the order record as it lives in a test client's storage: how long an order counts as
 * open, what ending it strips and how long it then stays, and which orders a logout removes. The
 * tests get an order on record through payBase before anything else, since noteOrder only changes
 * a record that exists.
 */
import { expect, test } from 'vitest'
import { LogoutCurrentUser } from '@/account/logout'
import { payBase } from '../../standin/payment/payment_fixture'
import { testClient, traveller } from '../../standin/test_client'
import { clearOrders, endOrder, isOpen, noteOrder, readOrder, type Order } from './orders'

const MINUTE = 60_000
const DAY = 1440 * MINUTE

// Minutes count from orderedAt. 14 and 16 lie on either side of the lapse, which matters only
// while no payment has begun or the last one was unpaid; 50 and 61 days lie on either side of the
// 60 that close even a pending order.
test.each<[string, Partial<Order>, minutes: number, boolean]>([
  ['reserved', {}, 14, true],
  ['reserved, and given up by the agency', {}, 16, false],
  ['being paid', { startedAt: 1 }, 16, true],
  ['not paid', { startedAt: 1, outcome: { kind: 'unpaid', text: '' } }, 14, true],
  ['not paid, and given up', { startedAt: 1, outcome: { kind: 'unpaid', text: '' } }, 16, false],
  ['at the bank', { startedAt: 1, outcome: { kind: 'pending', text: '' } }, 50 * 1440, true],
  ['at the bank for ever', { startedAt: 1, outcome: { kind: 'pending', text: '' } }, 61 * 1440, false],
  ['told', { startedAt: 1, outcome: { kind: 'paid', data: '', text: '' }, endedAt: 1 }, 1, false],
])('an order that is %s', async (_, change, minutes, open) => {
  const { shell, local } = testClient()
  await payBase(shell, 'flight')
  noteOrder(local, 'flow1', change)
  const order = readOrder(local, 'flow1')!
  expect(isOpen(order, order.orderedAt + minutes * MINUTE)).toBe(open)
})

test('what is done can be looked at for a day, without the gateway’s answer and what confirming needed', async () => {
  const { shell, local } = testClient()
  await payBase(shell, 'flight')
  const outcome = { kind: 'paid', data: 'captured', text: '' } as const
  noteOrder(local, 'flow1', { details: { passport: 'P1' }, outcome, answer: 'tickets' })
  const now = Date.now()
  endOrder(local, 'flow1', now)
  expect(readOrder(local, 'flow1')).toMatchObject({ outcome: { kind: 'paid', data: '' }, answer: 'tickets' })
  // Searches the stored text itself, because toMatchObject would pass over a leftover passport or
  // proof.
  expect(local.read('Order_flow1')).not.toMatch(/captured|P1/)
  // One millisecond short of a day after endedAt the record stays; one past it, isForgotten is
  // true.
  clearOrders(local, now + DAY - 1)
  expect(readOrder(local, 'flow1')).not.toBeNull()
  clearOrders(local, now + DAY + 1)
  expect(readOrder(local, 'flow1')).toBeNull()
})

test('a logout takes its user’s confirmed orders with their records, and nothing that is still to be told', async () => {
  const { shell, local } = testClient({ signedIn: traveller })
  const answers = { done: 'confirmed', refused: 'refused', open: undefined, others: 'confirmed' }
  for (const [id, state] of Object.entries(answers)) {
    await payBase(shell, 'flight', {}, { Header: shell.GetHeader(id), BookRefNo: id })
    local.write(`FO_${id}`, 'names and tickets')
    noteOrder(local, id, { startedAt: Date.now(), outcome: { kind: 'paid', data: '', text: '' } })
    if (state) noteOrder(local, id, { answer: { state }, endedAt: Date.now() })
  }
  // Confirmed like "done", so only the different owner keeps this one.
  noteOrder(local, 'others', { owner: 'somebody else' })
  await LogoutCurrentUser(shell, false)
  const left = ['refused', 'open', 'others']
  // Three orders with an FO_ and an Order_ record each make six keys.
  expect(local.keys().filter((key) => /^(FO|Order)_/.test(key))).toHaveLength(2 * left.length)
  expect(left.every((id) => local.read(`FO_${id}`) && readOrder(local, id))).toBe(true)
})
