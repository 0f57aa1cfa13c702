/*
 * Checks which orders a user and a tab are shown, and which stay hidden because they are somebody
 * else's, paid elsewhere, told already or replaced. Each case stores orders with `payBase`, under
 * the id `flow1` unless a header names another, and then moves them into the wanted state with
 * `noteOrder`. The finders read the store anew at each call, so one case can walk an order through
 * several states.
 */
import { expect, test } from 'vitest'
import { payBase } from '../../standin/payment/payment_fixture'
import { agent, testClient, traveller } from '../../standin/test_client'
import { isNotBought } from './earlier_payments'
import { findOrder, markTab, openOrders, ordersOf, showOrder, unfinishedOrders } from './find_orders'
import { idOf, noteOrder, readOrder } from './orders'

const MINUTE = 60_000

test('whoever logs in next neither sees nor finishes an order unasked; a guest’s is everybody’s', async () => {
  const { shell, local } = testClient({ signedIn: traveller })
  await payBase(shell, 'services')
  noteOrder(local, 'flow1', { startedAt: 1, outcome: { kind: 'paid', data: '', text: '' } })
  // The first count is of all orders of the current user, the second of those in this flow with
  // something left to tell or do.
  const found = () => [ordersOf(shell), unfinishedOrders(shell, 'services')].map(({ length }) => length)
  expect(found()).toEqual([1, 1])
  // Stands for the next login: the stored order keeps the traveller as its owner.
  shell.root.UserInfo = agent.user
  expect(found()).toEqual([0, 0])
  expect(findOrder(shell, 'services')).toBeNull()
  // Given an id, `findOrder` looks through the user's own orders first and then through
  // everybody's.
  expect(findOrder(shell, 'services', 'flow1')).not.toBeNull()
  // Its payment comes back here.
  markTab(shell, 'flow1')
  expect(findOrder(shell, 'services')).not.toBeNull()
  // The mark of the tab is not enough for somebody else's order: without a start there is nothing
  // to tell of its payment.
  noteOrder(local, 'flow1', { startedAt: undefined })
  expect(findOrder(shell, 'services')).toBeNull()
  noteOrder(local, 'flow1', { startedAt: 1 })
  // An order without an owner passes `isOfUser` for whoever is logged in.
  noteOrder(local, 'flow1', { owner: '' })
  shell.root.UserInfo = agent.user
  expect(found()).toEqual([1, 1])
})

test('each tab goes on with its own order, and leaves alone what another one is paying', async () => {
  const { shell, local } = testClient()
  const now = Date.now()
  for (const [index, id] of ['one', 'two'].entries()) {
    await payBase(shell, 'services', {}, { Header: shell.GetHeader(id), BookRefNo: id })
    noteOrder(local, id, { startedAt: now + index })
  }
  markTab(shell, 'one')
  expect(idOf(findOrder(shell, 'services')!)).toBe('one')
  // 'two' has just started, has no outcome and is not this tab's, so it counts as being paid
  // elsewhere.
  expect(unfinishedOrders(shell, 'services').map(idOf)).toEqual(['one'])
  // The capitals match the booking reference, which is compared without regard to case; the
  // process id would have to match exactly.
  expect(idOf(findOrder(shell, 'services', 'TWO')!)).toBe('two')
  // That tab was closed.
  noteOrder(local, 'two', { startedAt: now - 8 * MINUTE })
  // Eight minutes are past the `PgTimeout` of the test client, so 'two' is listed again, behind
  // the order of this tab.
  expect(unfinishedOrders(shell, 'services').map(idOf)).toEqual(['one', 'two'])
})

test('how a payment stands is told once, and again to whoever asks for it', async () => {
  const { shell, local } = testClient()
  await payBase(shell, 'services')
  noteOrder(local, 'flow1', { startedAt: Date.now(), outcome: { kind: 'pending', text: '' }, seen: true })
  expect(unfinishedOrders(shell, 'services')).toEqual([])
  // Showing an order clears its `seen`, which is what kept it out of the list.
  showOrder(shell, readOrder(local, 'flow1')!)
  expect(unfinishedOrders(shell, 'services').map(idOf)).toEqual(['flow1'])
})

test.each([
  ['services', 0],
  // The hotel may have the room all the same.
  ['hotel', 1],
] as const)('what was refused to the wallet: of %s %d are called to mind', async (flow, listed) => {
  const { shell, local } = testClient()
  await payBase(shell, flow, { GatewayID: '', PaymentTypeCode: '' })
  noteOrder(local, 'flow1', { startedAt: Date.now(), outcome: { kind: 'unknown' }, seen: true })
  expect(openOrders(shell)).toHaveLength(listed)
  // The same is not ordered again without a question about the wallet.
  void isNotBought(shell, { flow, purchase: 'one of it' })
  // `isNotBought` does not leave out refused orders as `openOrders` does, so it asks for both
  // flows. It is not awaited, because it stays pending until the question is answered.
  expect(shell.dialogs.questions).toHaveLength(1)
})

test('what is held is not to be paid any more once the same was ordered and paid anew', async () => {
  const { shell, local } = testClient()
  for (const id of ['held', 'paid']) await payBase(shell, 'hotel', {}, { Header: shell.GetHeader(id) })
  expect(openOrders(shell)).toHaveLength(2)
  // Now 'paid' is begun and has the same purchase as 'held', which is thereby replaced; 'paid'
  // itself has ended and is no longer open.
  noteOrder(local, 'paid', { startedAt: 1, outcome: { kind: 'paid', data: '', text: '' }, endedAt: 2 })
  expect(openOrders(shell)).toEqual([])
  noteOrder(local, 'held', { purchase: 'another room' })
  expect(openOrders(shell).map(idOf)).toEqual(['held'])
})
