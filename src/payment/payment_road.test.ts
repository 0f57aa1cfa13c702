/*
 * Drives InitiatePayment with a test client whose phone, dialogs and booking server the tests
 * steer, and reads the effect from windows, checkouts, opened addresses, messages and the order
 * 'flow1'. A payment that needs the user is started without awaiting it and then moved on by
 * closing its window, answering its checkout or answering a question; awaited first, it would
 * never end. payBase has to come before, since pay throws without an order on record. Another tab
 * is played by writing to the same storage while a payment waits.
 */
import { describe, expect, test, vi } from 'vitest'
import { payBase } from '../../standin/payment/payment_fixture'
import { testClient } from '../../standin/test_client'
import type { PaymentOutcome } from './payment_outcome'
import { readPaymentOutcome } from './payment_result'
import { isBegun, isOpen, noteOrder, readOrder, type Order } from './orders'
import type { PaymentBase } from './payment_base'
import { readRecord, writeRecord } from '@/platform/storage'
import type { Shell } from '@/shell/shell'
import { noAnswer, refused, success } from '../../standin/answers'
import { isNotBought, isStillDue } from './earlier_payments'
import { OpenPayU } from './gateways/hosted_gateway'
import { InitiatePayment } from './payment_road'

/**
 * A base made with this goes to the agency's payment server and shows up in phone.windows. Without
 * it the booking server is asked by Payment/Initiate, and a payment it accepts shows up in
 * phone.checkouts.
 */
const redirect = { isRedirect: true }

// Three things stand in the way of a second payment: the promise kept for the shell, payAlone
// between tabs, and the order's record, which pay reads before it takes anything.
describe('a second payment for the same booking', () => {
  test('is the first one while that is under way', async () => {
    const { shell, phone } = testClient()
    const base = await payBase(shell, 'visa', redirect)
    const payment = InitiatePayment(shell, base)
    expect(InitiatePayment(shell, base)).toBe(payment)
    // Nothing was awaited since the call: the way to the window runs without a pause, so other
    // tests can take phone.windows[0] at once.
    expect(phone.windows).toHaveLength(1)
    expect(shell.root.paying).toBe('begun')
    phone.windows[0]!.close()
    await payment
    expect(shell.root.paying).toBe('')
  })

  test('gives the back key back when it ends: until then the key asks before it cancels', async () => {
    const { shell, address, phone } = testClient()
    const back = vi.fn()
    shell.onBack(back)
    const payment = InitiatePayment(shell, await payBase(shell, 'visa', redirect))
    // The first pass answers no, and the window must still be open when the second begins. That
    // one answers yes, which lets the payment end.
    for (const yes of [false, true]) {
      expect(phone.windows[0]!.open).toBe(true)
      shell.goBack()
      phone.questions.pop()!.answer(yes)
      // Gives the code that waits for the answer its turn before the window is looked at again.
      await Promise.resolve()
    }
    await payment
    expect([back.mock.calls.length, address.opened.length]).toEqual([0, 1])
    shell.goBack()
    expect(back).toHaveBeenCalledOnce()
  })

  test('begins only when the user knows that nothing was debited', async () => {
    const { shell, phone } = testClient()
    const base = await payBase(shell, 'visa', redirect)
    // Closed without a result, this payment leaves the order begun and its outcome unknown, the
    // state in which the user is asked.
    const first = InitiatePayment(shell, base)
    phone.windows[0]!.close()
    await first

    const second = InitiatePayment(shell, base)
    shell.dialogs.questions[0]!.answer(false)
    expect(await second).toEqual({ kind: 'unknown' })
    expect(phone.windows).toHaveLength(1)

    void InitiatePayment(shell, base)
    shell.dialogs.questions[0]!.answer(true)
    await expect.poll(() => phone.windows.length).toBe(2)
  })

  const paid: PaymentOutcome = { kind: 'paid', data: '', text: '' }
  // Each row has the words for the title, what the other tab writes, and the function that asks
  // the user. All three functions have to look at the record again after the answer.
  test.each<[string, Partial<Order>, (shell: Shell, base: PaymentBase) => Promise<unknown>]>([
    ['pays it', { outcome: paid }, InitiatePayment],
    ['pays it', { outcome: paid }, (shell) => isStillDue(shell, 'flow1', 'one of it')],
    [
      'pays it',
      { outcome: paid },
      (shell) => isNotBought(shell, { flow: 'visa', purchase: 'one of it', processId: 'flow2' }),
    ],
    ['has begun to pay it anew', { startedAt: 5 }, InitiatePayment],
  ])(
    'does not begin when another tab %s while the user is asked: then that is shown',
    async (_, change, begin) => {
      const { shell, phone, address, local } = testClient()
      const base = await payBase(shell, 'visa', redirect)
      noteOrder(local, 'flow1', { startedAt: 1 })
      const begun = begin(shell, base)
      // Written between question and answer, so the order that was read earlier is out of date. In
      // the last row it differs just in startedAt, 5 instead of 1, and that has to be enough.
      noteOrder(local, 'flow1', change)
      shell.dialogs.questions[0]!.answer(true)
      expect((await begun) || false).toBeFalsy()
      expect([phone.windows.length, address.opened]).toEqual([0, [base.ReturnURL]])
    },
  )

  test('waits until no other tab takes one for the same', async () => {
    const { shell, phone, told, local } = testClient()
    const base = await payBase(shell, 'visa', redirect)
    const { alone } = shell.platform
    // Behaves as if another tab held the lock: the action is never run, just what is to happen
    // otherwise.
    shell.platform.alone = async (_name, _action, otherwise) => otherwise()
    await InitiatePayment(shell, base)
    expect([phone.windows.length, told().length, isBegun(readOrder(local, 'flow1')!)]).toEqual([0, 1, false])
    // Nor is the user asked about a payment that the other tab is just taking.
    noteOrder(local, 'flow1', { startedAt: 1 })
    // The order counts as begun now, which would raise the question in take. payAlone does not run
    // take, so there is none.
    await InitiatePayment(shell, base)
    expect(await isNotBought(shell, { flow: 'visa', purchase: 'one of it' })).toBe(false)
    expect(shell.dialogs.questions).toEqual([])
    // Makes the order unbegun again. Otherwise the last attempt would stop at the question and
    // open no window.
    noteOrder(local, 'flow1', { startedAt: undefined })
    shell.platform.alone = alone
    void InitiatePayment(shell, base)
    await expect.poll(() => phone.windows.length).toBe(1)
  })

  test('never begins once money was received', async () => {
    const { shell, phone, address } = testClient({
      actions: { 'Payment/RazorOrder': () => noAnswer() },
    })
    const base = await payBase(shell, 'visa')
    void InitiatePayment(shell, base)
    await payByCard(phone)
    await expect.poll(() => address.opened).toHaveLength(1)
    // The lost check left the charge pending, which counts as received. showReceived therefore
    // ends this attempt before a gateway is asked, hence one checkout and the same address twice.
    await InitiatePayment(shell, base)
    expect(phone.checkouts).toHaveLength(1)
    expect(address.opened).toEqual([base.ReturnURL, base.ReturnURL])
  })

  test('nor without room to keep track of it', async () => {
    const { shell, phone, local } = testClient()
    const base = await payBase(shell, 'visa', redirect)
    // Has to follow payBase, which puts the order on record. From here beginPaying fails, and
    // payAtServer stops before it opens the window.
    local.write = () => false
    await InitiatePayment(shell, base)
    expect(phone.windows).toHaveLength(0)
    expect(shell.dialogs.messages).toHaveLength(1)
  })
})

/**
 * Pays in the open checkout. It polls first because the checkout appears after the booking
 * server's answer to Payment/Initiate. Later checks look for 'pay_1' as the payment's number.
 */
async function payByCard(phone: ReturnType<typeof testClient>['phone']) {
  await expect.poll(() => phone.checkouts.length).toBe(1)
  const { options, answer } = phone.checkouts[0]!
  answer({
    paid: true,
    razorpay_order_id: options.order_id,
    razorpay_payment_id: 'pay_1',
    razorpay_signature: `signed_${options.order_id}`,
  })
}

describe('the card checkout', () => {
  // Currency, amount due and amount the checkout must get. INR and IDR are multiplied by 100, so
  // 4820.35 becomes 482035; JPY has no smaller unit and stays 5000; KWD has three decimals, so
  // 12.5 becomes 12500.
  test.each([
    ['INR', 4820.35, 482035],
    ['IDR', 500_000, 50_000_000],
    ['JPY', 5000, 5000],
    ['KWD', 12.5, 12_500],
  ])(
    'takes %s %d in the smallest unit, whatever country is selected since',
    async (currency, TotalAmount, amount) => {
      const { shell, phone } = testClient()
      shell.root.CountryCurrency = currency
      const base = await payBase(shell, 'flight', {}, { TotalAmount })
      // Changed after the base was made: a checkout that took the currency from the shell now
      // would ask for SGD.
      shell.root.CountryCurrency = 'SGD'
      void InitiatePayment(shell, base)
      await expect.poll(() => phone.checkouts[0]?.options).toMatchObject({ amount, currency })
    },
  )

  test('writes a flight’s result into its booking', async () => {
    const { shell, phone, address, local } = testClient()
    // The flight's own record, kept beside the order. Its Issuer has to narrow the checkout to
    // that bank's credit cards, and its status 0 has to become 1.
    writeRecord(local, 'FO_flow1', { Issuer: 'HDFC', PaymentDetails: { PaymentStatus: 0 } })
    const payment = InitiatePayment(shell, await payBase(shell, 'flight'))
    await expect.poll(() => phone.checkouts.length).toBe(1)
    expect(phone.checkouts[0]!.options.config).toMatchObject({
      display: {
        blocks: { code: { instruments: [{ method: 'card', types: ['credit'], issuers: ['HDFC'] }] } },
      },
    })
    await payByCard(phone)
    await payment
    expect(address.opened).toEqual(['#FlightConfirmation/refno=flow1'])
    expect(readRecord(local, 'FO_flow1')).toMatchObject({
      PaymentDetails: { PaymentStatus: 1, PaymentStatusDesc: 'SUCCESS', PaymentData: expect.any(String) },
    })
  })

  // Each row gives the flow, the addresses opened, the number of messages and whether the order
  // stays open. In these rows the flight alone moves to a failure screen; the others tell the
  // failure where the payment began.
  test.each([
    ['flight', ['#paymentfailure?refno=flow1'], 0, true],
    ['visa', [], 1, true],
    // It stays due.
    ['link', [], 1, true],
    // Another attempt orders anew.
    ['services', [], 1, false],
    ['reschedule', [], 1, false],
    ['addOn', [], 1, false],
    ['topUp', [], 1, false],
  ] as const)('cancelled for a %s opens %j', async (flow, opened, messages, isLeftOpen) => {
    const { shell, phone, address, local } = testClient()
    const payment = InitiatePayment(shell, await payBase(shell, flow))
    await expect.poll(() => phone.checkouts.length).toBe(1)
    phone.checkouts[0]!.answer({ paid: false, description: 'Cancelled by user' })
    await payment
    expect(address.opened).toEqual(opened)
    expect(shell.dialogs.messages).toHaveLength(messages)
    const order = readOrder(local, 'flow1')!
    // A cancelled charge does not count as begun, so another try on the same order is not held up
    // by the question about a debit.
    expect([isBegun(order), isOpen(order)]).toEqual([false, isLeftOpen])
  })

  test('tells the payment’s number when the phone has no room for the result', async () => {
    const { shell, phone, address, local } = testClient({
      actions: {
        'Payment/RazorOrder': () => {
          // From now on there is nothing left to cancel.
          expect(shell.root.paying).toBe('received')
          return success({ Filler3: '1', Filler4: 'captured', Filler5: 'OK' })
        },
      },
    })
    const payment = InitiatePayment(shell, await payBase(shell, 'topUp'))
    await expect.poll(() => phone.checkouts.length).toBe(1)
    // Storage fails from here, once the checkout is open: settlePayment cannot keep the result,
    // and tellUnkept gives the payment's number as the message's detail.
    local.write = () => false
    await payByCard(phone)
    await expect.poll(() => shell.dialogs.messages[0]?.detail).toBe('pay_1')
    expect(address.opened).toEqual([])
    shell.dialogs.messages[0]!.close()
    await payment
    expect(await readPaymentOutcome(shell, 'topUp')).toMatchObject({ outcome: { kind: 'paid' } })
  })

  test('keeps a charge whose check was lost, and repeats the check until it is answered', async () => {
    // While this is false the check is refused. The status stays empty, so RazorValidateOrder
    // gives pending and returns before settlePayment would drop the proof that a repeated check
    // needs.
    let isReachable = false
    const { shell, phone, agency, address } = testClient({
      actions: {
        'Payment/RazorOrder': () =>
          isReachable ? success({ Filler3: '1', Filler4: 'captured', Filler5: 'OK' }) : refused('Busy'),
      },
    })
    void InitiatePayment(shell, await payBase(shell, 'hotel'))
    await payByCard(phone)
    await expect.poll(() => address.opened).toEqual(['#HotelConfirmation'])
    const checked = async () => (await readPaymentOutcome(shell, 'hotel'))!.outcome
    expect(await checked()).toEqual({ kind: 'pending', paymentId: 'pay_1', text: 'Busy' })
    isReachable = true
    expect(await checked()).toEqual({ kind: 'paid', paymentId: 'pay_1', data: 'captured', text: 'OK' })
    // One check comes from the payment and one from each of the two readings. They carry the same
    // Payment_ID: the card is charged once.
    const requests = agency.calls.filter(({ action }) => action === 'Payment/RazorOrder')
    expect(requests.map(({ body }) => body.Payment_ID)).toEqual(['pay_1', 'pay_1', 'pay_1'])
  })

  test('a second charge for what another tab has had confirmed meanwhile has it confirmed no second time', async () => {
    const { shell, phone, address, local } = testClient()
    void InitiatePayment(shell, await payBase(shell, 'hotel'))
    await expect.poll(() => phone.checkouts.length).toBe(1)
    // settlePayment clears endedAt unless the record has an answer. Were it cleared here, the
    // second charge would open the confirmed order again.
    const confirmed = { answer: { state: 'confirmed' }, endedAt: Date.now() }
    noteOrder(local, 'flow1', { outcome: { kind: 'paid', data: '', text: '' }, ...confirmed })
    await payByCard(phone)
    await expect.poll(() => address.opened).toEqual(['#HotelConfirmation'])
    expect(readOrder(local, 'flow1')).toMatchObject(confirmed)
  })
})

describe('the booking server’s answer to a checkout payment', () => {
  // The server's own text is passed on, and a standard one takes its place where it is empty. An
  // order that names no known gateway ends like a refusal, as there is no checkout to open.
  test.each([
    ['a refusal with a text', () => refused('Closed today'), 'Closed today'],
    ['a refusal without one', () => refused(''), 'Please Try Again'],
    ['no answer', () => noAnswer(), 'Please Try Again'],
    ['an order of no known gateway', () => success({ Filler1: '{"HashRequest":{}}' }), 'Please Try Again'],
  ])('%s is told, and nothing has begun', async (_, answer, text) => {
    const { shell, local } = testClient({ actions: { 'Payment/Initiate': answer } })
    expect(await InitiatePayment(shell, await payBase(shell, 'visa'))).toMatchObject({ kind: 'unpaid' })
    expect(shell.dialogs.messages.map((message) => message.text)).toEqual([text])
    expect(isBegun(readOrder(local, 'flow1')!)).toBe(false)
  })

  test('names the product of a wallet top-up', async () => {
    const { shell, agency } = testClient()
    void InitiatePayment(shell, await payBase(shell, 'topUp'))
    await expect
      .poll(() => agency.calls[0]?.body)
      .toMatchObject({
        Header: { ProductID: 10 },
        BillerID: 0,
        SupplierID: 0,
        SubBillerCode: '0',
      })
  })

  // The test client's booking server answers Payment/Initiate with pending for a payer with this
  // address. Other payers get an order for a checkout.
  const waiting = { CustomerEmail: 'wait@brellavon.example' }

  test('pending marks a flight and leads to its booking', async () => {
    const { shell, local } = testClient()
    writeRecord(local, 'FO_flow1', { BookingDetails: { Status: 0 }, PaymentDetails: {} })
    const outcome = await InitiatePayment(shell, await payBase(shell, 'flight', {}, waiting))
    expect(outcome).toMatchObject({ kind: 'pending' })
    expect(readRecord(local, 'FO_flow1')).toEqual({
      BookingDetails: { Status: 2 },
      PaymentDetails: { PaymentStatus: 2 },
    })
    expect(shell.dialogs.state.provider).toMatchObject({
      redirect: { path: 'FlightConfirmation/refno=flow1', caption: 'Ok' },
    })
  })

  test.each([
    ['pending', waiting],
    ['an order', {}],
  ])('%s changes nothing once another tab knows that it was paid', async (_, payer) => {
    const outcome = { kind: 'paid', data: '', text: '' } as const
    // The other tab's result is written while Payment/Initiate is under way, after pay has looked
    // at the record. It has to be noticed when the answer comes: pending may not replace paid, and
    // an order may not open a checkout.
    const { shell, local, phone } = testClient({
      actions: {
        'Payment/Initiate': (call, usual) => (noteOrder(local, 'flow1', { outcome }), usual(call)),
      },
    })
    await InitiatePayment(shell, await payBase(shell, 'visa', {}, payer))
    expect(readOrder(local, 'flow1')).toMatchObject({ outcome })
    expect(phone.checkouts).toEqual([])
  })

  // The visa payment starts on another screen and is offered its confirmation. The link payment is
  // already on its PaymentCollection screen, so there is no path to offer.
  test.each([
    ['visa', '#visa', 'VisaConfirmation/refno=flow1'],
    ['link', '#PaymentCollection/refno=REF1', undefined],
  ] as const)('pending for a %s paid at %s leads to %s', async (flow, screen, path) => {
    const { shell, address } = testClient()
    address.open(screen)
    await InitiatePayment(shell, await payBase(shell, flow, {}, waiting))
    expect(shell.dialogs.state.provider?.redirect?.path).toBe(path)
    expect((await readPaymentOutcome(shell, flow, 'flow1'))!.outcome.kind).toBe('pending')
  })
})

// '0' is an answer as well: '1' means paid, any other status unpaid, and just an empty one leaves
// the charge pending.
test.each([
  ['0', 'unpaid'],
  ['1', 'paid'],
])('a charge that the booking server answers with "%s" is %s', async (Filler3, kind) => {
  const answer = () => success({ Filler3, Filler4: '', Filler5: '' })
  const { shell, phone, local } = testClient({ actions: { 'Payment/RazorOrder': answer } })
  void InitiatePayment(shell, await payBase(shell, 'hotel'))
  await payByCard(phone)
  await expect.poll(() => readOrder(local, 'flow1')!.outcome?.kind).toBe(kind)
})

// The rejected call does not say whether the card was charged, and calling it unpaid would invite
// a second payment. The outcome is returned instead of null, so the user stays on the screen.
test('a checkout that breaks may have taken the money', async () => {
  const { shell, phone } = testClient()
  phone.openCardCheckout = () => Promise.reject(new Error('Plug-in'))
  expect(await InitiatePayment(shell, await payBase(shell, 'hotel'))).toMatchObject({ kind: 'unknown' })
})

test.each([
  ['SUCCESS', 'paid'],
  ['PENDING', 'pending'],
  ['FAILED', 'unpaid'],
  ['CANCEL', 'cancelled'],
  [undefined, 'unknown'],
])('the hosted checkout’s %s means %s', async (txnStatus, kind) => {
  // Calls back at once: with a status through responseHandler, without one through catchException,
  // which says nothing about the money and so means unknown.
  const launch = (_: unknown, on: Parameters<NonNullable<Window['bolt']>['launch']>[1]) =>
    txnStatus ? on.responseHandler({ response: { txnStatus } }) : on.catchException({})
  vi.stubGlobal('window', { bolt: { launch } })
  expect(await OpenPayU({} as never, {} as never)).toMatchObject({ kind })
  vi.unstubAllGlobals()
})

test('an order for a checkout names the biller before the supplier', async () => {
  const { shell, sent } = testClient()
  void InitiatePayment(shell, await payBase(shell, 'hotel', {}, { PaymentBiller: '7$8$9' }))
  // '7$8$9' is split at the dollar signs: 7 and 8 arrive as numbers, the last part stays text.
  await expect
    .poll(() => sent('Payment/Initiate')[0])
    .toMatchObject({ BillerID: 7, SupplierID: 8, SubBillerCode: '9' })
})
