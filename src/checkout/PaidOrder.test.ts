import { expect, test, vi } from 'vitest'
import type { PaymentOutcome } from '@/payment/payment_outcome'
import { isPaymentOpen, openPayments, writePayment } from '@/payment/running_payment'
import { noAnswer, refused, success } from '../../standin/answers'
import type { Action } from '../../standin/agency'
import { payBase } from '../../standin/payment/payment_fixture'
import { testClient, until } from '../../standin/test_client'
import { orderAnswer, PaidOrder, type OrderAnswer, type OrderedProduct } from './PaidOrder'

const paid: PaymentOutcome = { kind: 'paid', data: 'captured', text: '' }

/** A product that is confirmed by "Test/Confirm"; with `once` it has a record of its own. */
async function openOrder(action: Action, { outcome = paid, once = false } = {}) {
  const client = testClient({ actions: { 'Test/Confirm': (call) => action(call) } })
  const { shell, local, agency } = client
  writePayment(local, { base: await payBase(shell, 'hotel'), startedAt: Date.now(), outcome })
  let kept: OrderAnswer | null = null
  const product: OrderedProduct = {
    flow: 'hotel',
    texts: { confirming: '', confirmed: '', unanswered: '', again: '' },
    confirm: async () => orderAnswer(await shell.server.post('Test/Confirm')),
    record: once ? { read: () => kept, write: (answer) => ((kept = answer), true) } : undefined,
    chooseAgain: vi.fn(),
  }
  const asked = () => agency.calls.filter(({ action }) => action === 'Test/Confirm').length
  /** The client starts afresh at the result screen. */
  const reopen = () => new PaidOrder(shell, product)
  return { ...client, product, asked, reopen }
}

test.each<[string, Action, PaidOrder['state'], boolean]>([
  ['success', () => success('ticket'), 'confirmed', false],
  ['a refusal', () => refused('Sold out'), 'refused', false],
  ['no answer', () => noAnswer(), 'unanswered', true],
  ['a missing login', () => refused('', '100'), 'unanswered', true],
])(
  'after %s the order is told, and the payment forgotten once it was used',
  async (_, action, state, isOpen) => {
    const { reopen, asked, local } = await openOrder(action)
    const order = reopen()
    await Promise.all([order.arrive(), order.arrive()])
    expect(order.state).toBe(state)
    expect(asked()).toBe(1)
    expect(isPaymentOpen(local, 'flow1')).toBe(isOpen)
  },
)

test('a missing answer is asked for again, the payment is not', async () => {
  let isReachable = false
  const { reopen, asked } = await openOrder(() => (isReachable ? success('ticket') : noAnswer()))
  await reopen().arrive()
  isReachable = true
  const order = reopen()
  await order.arrive('REF1')
  expect(order).toMatchObject({ state: 'confirmed', answer: { data: 'ticket' } })
  expect(asked()).toBe(2)
})

test.each<[PaymentOutcome, number]>([
  [{ kind: 'unpaid', text: '' }, 0],
  [{ kind: 'pending', text: '' }, 1],
])(
  'after the payment %j nothing is asked for, and another way to pay is offered',
  async (outcome, questions) => {
    const { reopen, asked, product, shell } = await openOrder(() => success(null), { outcome })
    const order = reopen()
    await order.arrive()
    expect(order.state).toBe('unpaid')
    expect(asked()).toBe(0)
    const chosen = order.chooseAgain()
    expect(shell.dialogs.questions).toHaveLength(questions)
    shell.dialogs.questions[0]?.answer(true)
    await chosen
    expect(product.chooseAgain).toHaveBeenCalledOnce()
  },
)

test('an order with a record of its own is asked for once, whatever is opened again', async () => {
  let record: OrderAnswer | null = null
  const client = await openOrder(
    () => {
      record = client.product.record!.read()
      return noAnswer()
    },
    { once: true },
  )
  await client.reopen().arrive()
  expect(record).toEqual({ state: 'pending' })
  const order = client.reopen()
  await order.arrive()
  await order.confirm()
  expect(order.state).toBe('pending')
  expect(client.asked()).toBe(1)
  // Nobody is sent back to it, but what it belongs to stays.
  expect(openPayments(client.local)).toMatchObject([{ seen: true }])
})

test('the wallet pays without a payment; nothing has begun when a login is missing', async () => {
  let isSignedIn = false
  const { reopen, asked } = await openOrder(() => (isSignedIn ? success('ticket') : refused('', '100')), {
    once: true,
  })
  const order = reopen()
  await order.confirm()
  expect(order.state).toBeNull()
  isSignedIn = true
  await order.confirm()
  expect(order).toMatchObject({ state: 'confirmed', payment: null })
  expect(asked()).toBe(2)
})

test('nobody waits for ever, but a late confirmation counts, whatever is said to a second request', async () => {
  vi.useFakeTimers()
  const answers: ((answer: Response) => void)[] = []
  const { reopen } = await openOrder(() => new Promise<Response>((resolve) => answers.push(resolve)))
  const order = reopen()
  const arrived = order.arrive()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(order.state).toBe('unanswered')
  const again = order.confirm()
  await until(() => expect(answers).toHaveLength(2))
  answers[0]!(Response.json({ Status: '1', Data: 'ticket' }))
  await arrived
  answers[1]!(Response.json({ Status: '0', StatusDesc: 'Confirmed already' }))
  await again
  expect(order).toMatchObject({ state: 'confirmed', answer: { data: 'ticket' } })
})
