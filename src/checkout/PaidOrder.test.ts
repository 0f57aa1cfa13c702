/*
 * Checks what becomes of an order after its payment: the state that PaidOrder reaches, how often
 * the agency is asked to confirm, and what stays on record. openOrder sets up a client with an
 * order 'flow1' whose payment outcome is already noted, and its `reopen` makes a new PaidOrder on
 * the same storage. Two of these play two tabs, or a screen before and after a restart. Other tabs
 * are also played by writing to the storage directly, and waiting by moving the clock.
 */
import { expect, test, vi } from 'vitest'
import { accountOf } from '@/account/account_state'
import { markTab } from '@/payment/find_orders'
import { idOf, isOpen, noteOrder, readOpenOrder, readOrder, writeOrder, type Order } from '@/payment/orders'
import type { PGInfo } from '@/payment/payment_modes'
import type { PaymentOutcome } from '@/payment/payment_outcome'
import type { Shell } from '@/shell/shell'
import { removeUser, writeUser, type UserRecord } from '@/shell/user_record'
import type { Action } from '../../standin/agency'
import { noAnswer, refused, success } from '../../standin/answers'
import { payBase } from '../../standin/payment/payment_fixture'
import {
  agent,
  settled,
  testClient,
  traveller,
  until,
  type TestClientOptions,
} from '../../standin/test_client'
import { orderView } from './order_view'
import { onItsAccount, orderAnswer } from './confirm_call'
import type { OrderAnswer, OrderedProduct } from './ordered_product'
import { PaidOrder } from './PaidOrder'

/**
 * The default of openOrder: with any other kind of outcome, arrive stops at 'unpaid' and the
 * agency is not asked.
 */
const paid: PaymentOutcome = { kind: 'paid', data: 'captured', text: '' }
const wallet = { GatewayID: '', PaymentTypeCode: '' }

/**
 * Partial in openOrder, so a test names just what differs from a paid order whose product has no
 * `once`.
 */
interface Setting extends TestClientOptions {
  outcome: PaymentOutcome
  once: boolean
  mode: Partial<PGInfo>
}

/** A product that is confirmed by "Test/Confirm"; with `once` its agency acts at every request. */
async function openOrder(
  action: Action,
  { outcome = paid, once = false, mode = {}, ...options }: Partial<Setting> = {},
) {
  const client = testClient({ ...options, actions: { 'Test/Confirm': (call) => action(call) } })
  const { shell, local, agency } = client
  await payBase(shell, 'hotel', mode)
  // Notes the payment as begun and ended without opening a gateway; PaidOrder then reads it from
  // the storage.
  noteOrder(local, 'flow1', { startedAt: Date.now(), outcome })
  const product: OrderedProduct = {
    flow: 'hotel',
    texts: { confirming: '', confirmed: '', unanswered: '', again: '' },
    // The request goes out on the account of the order, not of the current user; the test about
    // owners checks this by the RetailerId.
    confirm: async (order) =>
      orderAnswer(await shell.server.post('Test/Confirm', {}, onItsAccount(shell, order))),
    once: once ? vi.fn(async (): Promise<OrderAnswer | null> => unclear) : undefined,
    chooseAgain: vi.fn(),
  }
  // Filtered by action, so that requests about payments do not disturb the count.
  const asked = () => agency.calls.filter(({ action }) => action === 'Test/Confirm').length
  /** The client starts afresh at the result screen. */
  const reopen = () => new PaidOrder(shell, product)
  return { ...client, product, asked, reopen }
}

/** Would rather pay in another way, and was not debited. Gives how often that is asked. */
async function chooseAgain(order: PaidOrder, { dialogs: { questions } }: Shell) {
  // Not awaited yet: chooseAgain waits for its question, which is answered two steps further down.
  // Awaiting it here would hang whenever something is asked.
  const chosen = order.chooseAgain()
  await settled()
  const asked = questions.length
  questions[0]?.answer(true)
  await chosen
  return asked
}

// The last number counts the requests after a restart. A confirmation or refusal is on record and
// told from there, so it stays at 1; without an answer the order is still open and asked about
// again, which makes 2.
test.each<[string, Action, PaidOrder['state'], open: boolean, asked: number]>([
  ['success', () => success('ticket'), 'confirmed', false, 1],
  ['a refusal', () => refused('Sold out'), 'refused', false, 1],
  ['no answer', () => noAnswer(), 'unanswered', true, 2],
  ['a missing login', () => refused('', '100'), 'unanswered', true, 2],
])(
  'after %s the order is told, again after a restart, and stays open until then',
  async (_, action, state, open, times) => {
    const { reopen, asked, local } = await openOrder(action)
    const order = reopen()
    // The second call finds the state 'confirming' and returns at once, so both together send one
    // request.
    await Promise.all([order.arrive(), order.arrive()])
    expect([order.state, asked()]).toEqual([state, 1])
    expect(readOpenOrder(local, 'flow1') !== null).toBe(open)
    const again = reopen()
    await again.arrive()
    expect([again.state, asked()]).toEqual([state, times])
  },
)

// The number is that of questions about a debit: none after a payment known to be unpaid, one
// while it is pending.
test.each<[PaymentOutcome, number]>([
  [{ kind: 'unpaid', text: '' }, 0],
  [{ kind: 'pending', text: '' }, 1],
])('after the payment %j another way to pay is offered for the same order', async (outcome, questions) => {
  const { reopen, asked, product, shell, local } = await openOrder(() => success(null), { outcome })
  const order = reopen()
  await order.arrive()
  expect([order.state, asked()]).toEqual(['unpaid', 0])
  expect(await chooseAgain(order, shell)).toBe(questions)
  expect(product.chooseAgain).toHaveBeenCalledOnce()
  // leavePayment clears the start and the outcome but does not end the order, so it can still be
  // paid.
  expect(isOpen(readOrder(local, 'flow1')!)).toBe(true)
})

/**
 * What `once` gives when the agency has no record of the order: together with enough time gone by,
 * this permits a second request. `unclear` never does.
 */
const unheard = null
const unclear = { state: 'unanswered' } as const

// Five minutes are the border: at 4.9 the first request may still arrive, so the count stays at 1,
// while at 5 a tap makes it 2. Time alone is not enough, as the last row shows: it takes a tap.
test.each<[what: string, minutes: number, isTapped: boolean, record: OrderAnswer | null, requests: number]>([
  ['a tap, once the agency surely has not heard of it', 5, true, unheard, 2],
  ['a tap while the request may still be on its way', 4.9, true, unheard, 1],
  ['a tap while nobody knows whether it was heard', 60, true, unclear, 1],
  ['a tap when it was booked', 60, true, { state: 'confirmed', data: null }, 1],
  ['no restart', 60, false, unheard, 1],
])(
  'an agency that acts at every request is asked once more by %s',
  async (_, minutes, isTapped, record, requests) => {
    const client = await openOrder(() => noAnswer(), { once: true })
    const { reopen, asked, product } = client
    // Sends the one request that goes unanswered. The arrival after it must not send another, or
    // all the counts below would be too high by one.
    await reopen().arrive()
    const order = reopen()
    await order.arrive()
    vi.mocked(product.once!).mockResolvedValue(record)
    vi.setSystemTime(Date.now() + minutes * 60_000)
    await (isTapped ? order.confirm() : reopen().arrive())
    expect(asked()).toBe(requests)
  },
)

test('what another tab has asked for in the meantime is not asked for again', async () => {
  const { reopen, asked, product } = await openOrder(() => noAnswer(), { once: true })
  const [order, other] = [reopen(), reopen()]
  await order.arrive()
  await other.arrive()
  vi.mocked(product.once!).mockResolvedValue(unheard)
  vi.setSystemTime(Date.now() + 5 * 60_000)
  // Of two taps at the same moment one gets through, and the tap after them comes too soon after
  // that request: 1 from the arrival and 1 from the taps make 2.
  await Promise.all([order.confirm(), other.confirm()])
  await order.confirm()
  expect(asked()).toBe(2)
})

test('an answer that comes late is not taken for that of the order that stands there now', async () => {
  // Keeps the resolver outside, so that the test decides when the agency answers.
  let answer = () => {}
  const answered = new Promise<void>((resolve) => (answer = resolve))
  const { reopen, local } = await openOrder(() => answered.then(() => success('ticket')))
  const first = readOrder(local, 'flow1')!
  const { base } = first
  // Copies the order under a second process id, to have two of them in the storage at once.
  writeOrder(local, { ...first, base: { ...base, Header: { ...base.Header, ProcessId: 'flow2' } } })
  noteOrder(local, 'flow2', { outcome: { kind: 'unpaid', text: '' } })
  const order = reopen()
  const arrived = order.arrive('flow1')
  await until(() => expect(order.asking).toBe('flow1'))
  // Needed before the next arrival, which would return at once while the state is still
  // 'confirming'.
  order.close()
  await order.arrive('flow2')
  answer()
  await arrived
  // The late answer belongs to 'flow1' but the payment shown is 'flow2', so `ask` drops it:
  // neither the state nor the record of 'flow2' may change.
  expect(order.state).toBe('unpaid')
  expect(readOrder(local, 'flow2')!.answer).toBeUndefined()
})

test('a phone without room for that asks no second time either', async () => {
  const { reopen, asked, product, local } = await openOrder(() => noAnswer(), { once: true })
  const order = reopen()
  // Refuses every write, as a full storage would. It comes after openOrder, which has to store the
  // order first.
  local.write = () => false
  await order.arrive()
  vi.mocked(product.once!).mockResolvedValue(unheard)
  await order.confirm()
  expect(asked()).toBe(1)
})

test('a second request that the agency does not look at leaves the first one on record', async () => {
  let isLoginMissing = false
  const { reopen, asked, product } = await openOrder(
    () => (isLoginMissing ? refused('', '100') : noAnswer()),
    { once: true },
  )
  const order = reopen()
  await order.arrive()
  vi.mocked(product.once!).mockResolvedValue(unheard)
  vi.setSystemTime(Date.now() + 5 * 60_000)
  // A missing login counts as no answer. Had it wiped the note of the first request, the reopened
  // screen below would ask a third time.
  isLoginMissing = true
  await order.confirm()
  await reopen().arrive()
  expect(asked()).toBe(2)
})

// What a gateway has paid is confirmed whoever is logged in, hence 1 request. A wallet pays for
// its owner alone, hence 0 until the owner is back.
test.each<[mode: Partial<PGInfo>, who: string, requests: number]>([
  [{}, 'nobody', 1],
  [{}, 'somebody else', 1],
  [wallet, 'nobody', 0],
  [wallet, 'somebody else', 0],
])(
  'an order that %j pays is told to its owner alone, when %s is logged in by then',
  async (mode, who, requests) => {
    const client = await openOrder(() => success('ticket'), { mode, signedIn: agent })
    const { reopen, asked, agency, shell, local } = client
    // Changes the user in the storage first and has the shell read it afterwards; in the other
    // order the shell would keep the old one.
    const enter = (user: UserRecord | null) => {
      removeUser(shell.platform)
      if (user) writeUser(local, user)
      shell.readUser()
    }
    enter(who === 'nobody' ? null : traveller.user)
    markTab(shell, 'flow1')
    const order = reopen()
    await order.arrive()
    // The order goes to `othersOrder`, as the current user does not own it and arrive was given no
    // reference.
    expect([shell.root.othersOrder?.state, asked()]).toEqual([
      requests ? 'confirmed' : 'unanswered',
      requests,
    ])
    for (const { header } of agency.calls) expect(header.RetailerId).toBe(agent.user.RetailerId)

    order.login()
    expect(accountOf(shell).dialog).toMatchObject({ name: 'login' })
    enter(agent.user)
    // Emptied so that the null expected below proves that the owner's arrival does not set it
    // again.
    shell.root.othersOrder = null
    const again = reopen()
    await again.arrive()
    // Both ways end at 1: the gateway's order is told from its record, and the wallet's is asked
    // about for the first time now.
    expect([again.state, shell.root.othersOrder, asked()]).toEqual(['confirmed', null, 1])
  },
)

// A gateway has the money as soon as it was paid, unless the total is 0. For a wallet it takes the
// agency's confirmation, since the payment alone proves no debit.
test.each<[who: string, mode: Partial<PGInfo>, TotalAmount: number, isLost: boolean, isPaid: boolean]>([
  ['A gateway', {}, 100, true, true],
  ['A gateway, of which nothing is due,', {}, 0, true, false],
  ['The wallet', wallet, 100, true, false],
  ['The wallet, once the agency has confirmed,', wallet, 100, false, true],
])('%s has the money: %j, %d, %j, %j', async (_, mode, TotalAmount, isLost, isPaid) => {
  const { reopen, local } = await openOrder(() => (isLost ? noAnswer() : success(null)), { mode })
  noteOrder(local, 'flow1', { base: { ...readOrder(local, 'flow1')!.base, TotalAmount } })
  const order = reopen()
  await order.arrive()
  // The text about the money is expected where something was paid and no answer came; a confirmed
  // order does not need it.
  expect([order.isPaid, orderView(order).text?.includes('money has arrived') ?? false]).toEqual([
    isPaid,
    isPaid && isLost,
  ])
})

test('a tap has a wallet pay only after the login that has ended', async () => {
  const client = await openOrder(() => noAnswer(), { mode: wallet, signedIn: agent })
  const { reopen, asked, shell } = client
  const order = reopen()
  await order.arrive()
  // In another tab.
  removeUser(shell.platform)
  // confirm reads the user again before asking. It finds the owner gone, so it opens the login and
  // the count stays at the 1 of the arrival.
  await order.confirm()
  expect([order.state, asked(), accountOf(shell).dialog?.name]).toEqual(['unanswered', 1, 'login'])
})

// With `isUnpaid` the outcome becomes 'unpaid' and nothing is asked. A wallet's refusal without it
// becomes 'unknown', so the user is asked about a debit first.
test.each<[what: string, mode: Partial<PGInfo>, isUnpaid: boolean, questions: number]>([
  ['The wallet may have paid for what was refused', wallet, false, 1],
  ['The wallet has not paid for what the agency calls unpaid', wallet, true, 0],
  ['Nor has a gateway', {}, true, 0],
])('%s: another way is chosen after %j, %j, %d questions', async (_, mode, isUnpaid, questions) => {
  const { reopen, product, shell } = await openOrder(() => success(null), { mode })
  product.confirm = async () => ({ state: 'refused', error: { Error_Desc: 'Too little money' }, isUnpaid })
  const order = reopen()
  await order.arrive()
  expect(order).toMatchObject({ state: 'unpaid', payment: { outcome: { text: 'Too little money' } } })
  expect(await chooseAgain(order, shell)).toBe(questions)
  expect(product.chooseAgain).toHaveBeenCalledOnce()
})

// The order lapses between 14 and 16 minutes. At 14 a payment window opens; at 16 the product's
// chooseAgain is called instead, and no window opens.
test.each<[what: string, change: Partial<Order>, minutes: number, state: string, windows: number]>([
  [
    'what another tab has paid is shown',
    { outcome: paid, answer: { state: 'confirmed' } },
    0,
    'confirmed',
    0,
  ],
  ['what the agency has given up is chosen anew', {}, 16, 'unpaid', 0],
  ['what is still due is paid', {}, 14, 'unpaid', 1],
  ['what another tab has given up is paid', { endedAt: 1 }, 14, 'unpaid', 1],
])('another attempt: %s', async (_, change, minutes, state, windows) => {
  const outcome: PaymentOutcome = { kind: 'unpaid', text: '' }
  const mode = { isRedirect: true }
  const { reopen, local, phone, product } = await openOrder(() => success(null), { outcome, mode })
  const order = reopen()
  await order.arrive()
  // Written after the arrival, so the screen holds an older copy; the retry has to notice this by
  // reading the record again.
  noteOrder(local, 'flow1', change)
  vi.setSystemTime(Date.now() + minutes * 60_000)
  // Not awaited, because a payment whose window has opened goes on until that window is done with,
  // which does not happen here.
  void order.RetryPayment()
  if (windows) await until(() => expect(phone.windows).toHaveLength(1))
  else await until(() => expect(order.busy).toBe(false))
  expect([order.state, phone.windows.length]).toEqual([state, windows])
  expect(product.chooseAgain).toHaveBeenCalledTimes(minutes > 15 ? 1 : 0)
})

test.each<[PaymentOutcome, PaidOrder['state']]>([
  [{ kind: 'unknown' }, 'unpaid'],
  [paid, 'unanswered'],
])('a tab that knows only of the payment %j shows what another one learns', async (outcome, state) => {
  const { reopen, local } = await openOrder(() => noAnswer(), { outcome })
  const order = reopen()
  await order.arrive()
  // No answer is on record yet, so follow changes nothing. Once another tab has noted one, the
  // next call arrives anew and shows it.
  await order.follow()
  expect(order.state).toBe(state)
  noteOrder(local, 'flow1', { outcome: paid, answer: { state: 'confirmed' } })
  await order.follow()
  expect(order.state).toBe('confirmed')
})

test('a retry pays nothing that another tab has ordered anew', async () => {
  const unpaid: PaymentOutcome = { kind: 'unpaid', text: '' }
  const { reopen, local, shell, phone, address } = await openOrder(() => success(null), { outcome: unpaid })
  const order = reopen()
  await order.arrive()
  // Stores another booking under the same process id, as a second tab does that orders anew.
  const base = await payBase(shell, 'hotel', {}, { BookRefNo: 'REF2' })
  await order.RetryPayment()
  // The booking reference no longer matches, so the retry opens the page of the new order instead
  // of a checkout for the old one.
  expect([phone.checkouts.length, address.opened]).toEqual([0, [base.ReturnURL]])
  expect(readOrder(local, 'flow1')!.base.BookRefNo).toBe('REF2')
})

test('what the agency has given up is not paid at the old price, also when nobody knows how its payment ended', async () => {
  const { reopen, shell, phone, product } = await openOrder(() => success(null), {
    outcome: { kind: 'unknown' },
  })
  const order = reopen()
  await order.arrive()
  vi.setSystemTime(Date.now() + 16 * 60_000)
  const retried = order.RetryPayment()
  // The order has lapsed after 16 minutes, but its payment is unknown: the user must first say
  // that nothing was debited. Only then is it chosen anew.
  await until(() => expect(shell.dialogs.questions).toHaveLength(1))
  shell.dialogs.questions[0]!.answer(true)
  await retried
  expect(product.chooseAgain).toHaveBeenCalledOnce()
  expect(phone.windows).toHaveLength(0)
})

test('nobody waits for ever, but a late confirmation counts, whatever is said to a second request', async () => {
  vi.useFakeTimers()
  // Collects the resolvers, so that the requests can be answered one by one after both have been
  // sent.
  const answers: ((answer: Response) => void)[] = []
  const { reopen } = await openOrder(() => new Promise<Response>((resolve) => answers.push(resolve)))
  const order = reopen()
  const arrived = order.arrive()
  // Lets the limit for an answer pass: the order shows 'unanswered' while the first request is
  // still running.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(order.state).toBe('unanswered')
  const again = order.confirm()
  await until(() => expect(answers).toHaveLength(2))
  // This request is no longer the latest, but a confirmation counts from any of them. The refusal
  // that follows is from the latest one and still cannot replace it.
  answers[0]!(Response.json({ Status: '1', Data: 'ticket' }))
  await arrived
  answers[1]!(Response.json({ Status: '0', StatusDesc: 'Confirmed already' }))
  await again
  expect(order).toMatchObject({ state: 'confirmed', answer: { data: 'ticket' } })
})

// An answer on record is shown at once. A payment without an outcome is still running, so the user
// is asked, says no here, and everything stays as it was.
test.each<[what: string, change: Partial<Order>, isShown: boolean]>([
  ['has paid it', { outcome: paid, answer: { state: 'confirmed' } }, true],
  ['is just paying it', { outcome: undefined }, false],
])('another way to pay is not offered once another tab %s', async (_, change, isShown) => {
  const { reopen, local, shell, product } = await openOrder(() => success(null), {
    outcome: { kind: 'unpaid', text: '' },
  })
  const order = reopen()
  await order.arrive()
  noteOrder(local, 'flow1', change)
  const chosen = order.chooseAgain()
  await settled()
  shell.dialogs.questions[0]?.answer(false)
  await chosen
  expect(order.state).toBe(isShown ? 'confirmed' : 'unpaid')
  expect(product.chooseAgain).not.toHaveBeenCalled()
  // leavePayment would have cleared the start, so its presence shows that the payment was not
  // given up.
  expect(readOrder(local, 'flow1')!.startedAt).toBeTruthy()
})

test('a received payment is checked for itself, whatever was ordered for the same booking since', async () => {
  const outcome: PaymentOutcome = { kind: 'pending', paymentId: 'pay_1', text: '' }
  const { reopen, shell, local } = await openOrder(() => success(null), { outcome })
  const order = reopen()
  await order.arrive()
  await payBase(shell, 'hotel', {}, { Header: shell.GetHeader('flow2') })
  // Started a millisecond later, which makes 'flow2' the newer of two orders for one booking.
  noteOrder(local, 'flow2', { startedAt: Date.now() + 1 })
  orderView(order).step!.take()
  await until(() => expect(order.state).toBe('unpaid'))
  // The check has to go by the process id; going by the booking could have led to 'flow2'.
  expect(idOf(order.payment!)).toBe('flow1')
})

test.each(['RetryPayment', 'chooseAgain'] as const)(
  'what the agency has booked is not paid again: %s',
  async (step) => {
    const outcome: PaymentOutcome = { kind: 'unknown' }
    const { reopen, product, phone } = await openOrder(() => success(null), {
      outcome,
      mode: { isRedirect: true },
    })
    // findDue asks this for a payment already begun, before anything is paid or given up. The
    // answer 'confirmed' ends the order there, so both steps stop without opening a window.
    product.find = async () => ({ state: 'confirmed', data: 'ticket' })
    const order = reopen()
    await order.arrive()
    void order[step]()
    await until(() => expect(order.state).toBe('confirmed'))
    expect(phone.windows).toEqual([])
  },
)
