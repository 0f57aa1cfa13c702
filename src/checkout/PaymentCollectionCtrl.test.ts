/*
 * Drives the payment-link controller from an opened address to the payment window and back, with a
 * simulated agency whose answers and amounts the tests change on the way. Every helper of
 * openClient works on the same client, while open makes a new controller per address, so a later
 * screen has only the shared shell to learn of an earlier attempt from. For that reason pay has to
 * run before back, which takes the reference from the first open order.
 */
import { expect, test } from 'vitest'
import { openOrders } from '@/payment/find_orders'
import { refused, success, supplierFailure, unauthorised } from '../../standin/answers'
import { endPayment } from '../../standin/payment/payment_fixture'
import { settled, testClient, until, type TestClientOptions } from '../../standin/test_client'
import { PaymentCollectionCtrl } from './PaymentCollectionCtrl'

/** A client at payment links, which restarts at every address. */
function openClient(options?: TestClientOptions) {
  const client = testClient(options)
  const { shell, address, agency, phone } = client
  const open = async (path: string) => {
    address.open(`#PaymentCollection${path}`)
    // Emptied so that a test finds here only the addresses opened after this one.
    address.opened.length = 0
    const screen = new PaymentCollectionCtrl(shell)
    await screen.start()
    return screen
  }
  const openLink = (refNo: string) => open(`/refno=${refNo}&Mobile=9840000001`)
  /** Pays by net banking, as far as the payment server's window. */
  const pay = async (refNo: string) => {
    const screen = await openLink(refNo)
    // start does not wait for InitPG, so the modes may still be missing when it returns.
    await until(() => expect(screen.payment.AvailablePGMode).not.toEqual([]))
    void screen.payment.ChangePGMode(
      screen.payment.AvailablePGMode.find(({ PaymentTypeCode }) => PaymentTypeCode === 'NB')!,
    )
    // Not awaited: the window is the sign to go on. CallPayment checks isChosen at once, so the
    // mode has to be picked before it.
    void screen.CallPayment()
    await until(() => expect(phone.windows).toHaveLength(1))
    return screen
  }
  /** Back from the payment server, with its result or without. */
  const back = async (Status?: number) => {
    const { BookRefNo = '' } = openOrders(shell)[0]?.base ?? {}
    const payment = { id: 'order_1', amount: 4820.5, charge: 0, mode: 'HARBOUR' }
    // The stored BookRefNo keeps the case it was opened with, so "late0001" is paid at the agency
    // as "LATE0001".
    if (Status === 1) agency.world.pay(BookRefNo.toUpperCase(), payment)
    await endPayment(client, Status ? { Status, StatusDesc: Status === 1 ? '' : 'FAILED' } : undefined)
    // An address without a reference: start then looks for the order alone and does not ask what
    // is due.
    return open('')
  }
  const recorded = () => agency.calls.filter(({ action }) => action === 'Payment/UpdatePaymentResponse')
  return { ...client, openLink, pay, back, recorded }
}

// After the reference come the questions asked, the windows in all with the first attempt's, and
// the amount of the order left open. MORE0001 has gone up by 100 to 4920.5, which needs consent;
// for TWIN0001 nothing is due, so its order is forgotten and has no amount.
test.each([
  ['PAYS0001', 0, 2, 4820.5],
  ['MORE0001', 1, 2, 4920.5],
  ['TWIN0001', 0, 1, undefined],
])('another attempt to pay %s pays what is due by now', async (refNo, questions, windows, paid) => {
  const { pay, back, phone, shell } = openClient()
  const { dialogs } = shell
  await pay(refNo)
  const screen = await back(2)
  expect(screen.failure).toBeTruthy()
  void screen.order.RetryPayment()
  // The retry shows one thing first: a question, a message or a second window. slice(1) leaves out
  // the window of the failed attempt.
  await until(() =>
    expect([...dialogs.questions, ...dialogs.messages, ...phone.windows.slice(1)]).toHaveLength(1),
  )
  expect(dialogs.questions).toHaveLength(questions)
  dialogs.questions[0]?.answer(true)
  await until(() => expect(phone.windows).toHaveLength(windows))
  expect(openOrders(shell)[0]?.base.TotalAmount).toBe(paid)
})

test('a link that was paid elsewhere after a failure here is found out when it is opened', async () => {
  const { pay, back, openLink, shell } = openClient()
  await pay('TWIN0001')
  await back(2)
  const screen = await openLink('TWIN0001')
  expect(screen).toMatchObject({ order: { state: null }, info: null, ReferenceNo: '' })
  expect(shell.dialogs.messages[0]!.text).toBe('Requested data not found for the given details')
  expect(openOrders(shell)).toEqual([])
})

test('what another tab is just paying is not forgotten, though nothing is due any more', async () => {
  const { pay, openLink, agency, shell } = openClient()
  await pay('PAYS0001')
  // Takes away this tab's own mark, so that the stored order counts as another tab's;
  // tellNothingDue spares an order that is being paid elsewhere.
  shell.platform.run.remove('OrderOfTab')
  agency.world.pay('PAYS0001', { id: 'order_1', amount: 4820.5, charge: 0, mode: 'HARBOUR' })
  expect((await openLink('PAYS0001')).order.state).toBeNull()
  expect(openOrders(shell)).toHaveLength(1)
})

test('a received payment is found again whatever the letter case, and entered until nothing is due', async () => {
  const { pay, back, openLink, recorded, shell, phone } = openClient()
  await pay('late0001')
  expect((await back(1)).order.state).toBe('unanswered')
  expect(openOrders(shell)).toHaveLength(1)
  const screen = await openLink('LATE0001')
  expect(screen.order.state).toBe('confirmed')
  // One entry for each arrival. The payment is entered again, but not charged again, hence the
  // single window below.
  expect(recorded()).toHaveLength(2)
  expect(openOrders(shell)).toEqual([])
  expect(phone.windows).toHaveLength(1)
})

// A refusal alone does not settle it: recordPayment asks what is due. BUSY0001 still owes, so it
// stays open with the agency's text; TWIN0001 owes nothing and counts as confirmed.
test.each([
  ['BUSY0001', 'unanswered', 'The reference is in use', 1],
  ['TWIN0001', 'confirmed', undefined, 0],
])('when the entry of %s is refused, it counts what is due', async (refNo, state, text, open) => {
  const { pay, back, shell } = openClient()
  await pay(refNo)
  const { order } = await back(1)
  expect(order.state).toBe(state)
  expect(order.answer).toMatchObject(text ? { text } : {})
  expect(openOrders(shell)).toHaveLength(open)
})

test.each([refused('', '100'), unauthorised(), supplierFailure(null)])(
  'a refused entry is open as long as nobody says what is due (%j)',
  async (silence) => {
    let due: object = success({ Table: [{ Amount: 4820.5, CusName: 'Asha', Email: '' }] })
    const actions = {
      'Payment/GetPaymentLinkInfo': () => due as Response,
      'Payment/UpdatePaymentResponse': () => refused('The reference is in use'),
    }
    const { pay, back, shell } = openClient({ actions })
    await pay('PAYS0001')
    // Changed only now, because payDue asks for the amount again before the window opens and pay
    // would wait in vain.
    due = silence
    expect((await back(1)).order.state).toBe('unanswered')
    expect(openOrders(shell)).toHaveLength(1)
  },
)

// Zero means that nothing is due, but an unreadable or absent amount must not pass for zero, or an
// unpaid reference would look paid.
test.each<[Amount: unknown, read: number | undefined, told: string[]]>([
  ['1,234.50', 1234.5, []],
  [0, undefined, ['Requested data not found for the given details']],
  ['0.00', undefined, ['Requested data not found for the given details']],
  ['on request', undefined, ['Please Try Again']],
  [null, undefined, ['Please Try Again']],
])('an amount due of %j is read as %j', async (Amount, read, told) => {
  const actions = { 'Payment/GetPaymentLinkInfo': () => success({ Table: [{ Amount }] }) }
  const { openLink, shell } = openClient({ actions })
  expect((await openLink('PAYS0001')).info?.Amount).toBe(read)
  expect(shell.dialogs.messages.map(({ text }) => text)).toEqual(told)
})

test('the amount is in rupees, whatever country is selected', async () => {
  const { pay, shell } = openClient()
  Object.assign(shell.root, { CountryCurrency: 'SGD', SelectedCountry: 'SG' })
  await pay('PAYS0001')
  expect(openOrders(shell)[0]!.base).toMatchObject({ CurrencyCode: 'INR', TotalAmount: 4820.5 })
})

test('after a closed window another mode can be chosen, once nothing was debited', async () => {
  const { pay, back, openLink, shell, address } = openClient()
  await pay('PAYS0001')
  const { order } = await back()
  expect(order).toMatchObject({ state: 'unpaid', payment: { outcome: { kind: 'unknown' } } })
  const other = await openLink('PAYS0001')
  // Closes the order on this screen only; the stored one can still be given up from the first
  // screen.
  other.clearForm()
  expect(other).toMatchObject({ order: { state: null }, info: null })
  // Awaited only after the answer, since chooseAgain waits for its question.
  const chosen = order.chooseAgain()
  await settled()
  shell.dialogs.questions[0]!.answer(true)
  await chosen
  expect(address.opened).toEqual(['#PaymentCollection/refno=PAYS0001&Mobile=9840000001'])
  expect((await openLink('PAYS0001')).info).not.toBeNull()
  expect(openOrders(shell)).toEqual([])
})

test('an amount that has changed since the link was opened is asked about before it is paid', async () => {
  const { openLink, agency, phone, shell } = openClient()
  const opened = await openLink('PAYS0001')
  await until(() => expect(opened.payment.AvailablePGMode).not.toEqual([]))
  // payDue notes the total before it awaits settle, so a charge arriving later would count as a
  // change as well.
  await opened.payment.ChangePGMode(
    opened.payment.AvailablePGMode.find(({ PaymentTypeCode }) => PaymentTypeCode === 'NB')!,
  )
  agency.world.bookings.find('PAYS0001')!.amount += 100
  const tapped = opened.CallPayment()
  await until(() => expect(shell.dialogs.questions).toHaveLength(1))
  // Declining stops this attempt, yet info already holds the new amount: the next tap compares
  // 4920.5 with 4920.5 and asks nothing.
  shell.dialogs.questions[0]!.answer(false)
  await tapped
  expect(phone.windows).toEqual([])
  // From then on it is on show.
  void opened.CallPayment()
  await until(() => expect(phone.windows).toHaveLength(1))
  expect(openOrders(shell)[0]!.base.TotalAmount).toBe(4920.5)
})
