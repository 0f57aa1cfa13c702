/*
 * Plays an agent's visits to the top-up screen on a test client, from the typed amount to what is
 * paid, reported and told. Two ways run through it: an instant top-up, paid in a window or a
 * checkout, and a deposit made elsewhere that is just reported. `openTopup` opens the screen,
 * `fill` completes the instant form, and `payAndReturn` adds the payment and the way back. What
 * the phone keeps outlives a screen, so several tests open another one on the same client to see
 * whether a top-up is still picked up.
 */
import { expect, test } from 'vitest'
import { ordersOf } from '@/payment/find_orders'
import { endPayment } from '../../../standin/payment/payment_fixture'
import { agent, testClient, until, type TestClientOptions } from '../../../standin/test_client'
import { TopupRequestCtrl } from './TopupRequestCtrl'

const START = 'RetailerAccount/InstantTopupRequest'
const REPORT = 'RetailerAccount/CreateTopupRequest'

async function openTopup(options: TestClientOptions = {}) {
  const client = testClient({ signedIn: agent, ...options })
  /** Each opening starts the client afresh. */
  const open = async () => {
    // A new controller on the same shell loses what was typed but finds what was kept, as after a
    // restart.
    const screen = new TopupRequestCtrl(client.shell)
    await screen.start()
    return screen
  }
  return { ...client, open, screen: await open() }
}
type Client = Awaited<ReturnType<typeof openTopup>>

/** Fills in an instant top-up by net banking ("NB") or by card ("credit"). */
async function fill({ screen }: Client, code: string, amount = '1000') {
  // The tab comes first, and the payment modes are searched once PG_Mode is set: with an earlier
  // search the `!` below could hand undefined to ChangePGMode.
  screen.Tabselected_TopupRequest('Instant')
  const { instant } = screen
  await until(() => expect(instant.payment.PG_Mode).not.toBeNull())
  Object.assign(instant, { InstantAmount: amount, InstantRemarks: 'January' })
  const { AvailablePGMode } = instant.payment
  await instant.payment.ChangePGMode(AvailablePGMode.find(({ PaymentTypeCode }) => PaymentTypeCode === code)!)
  return instant
}

/** Pays by net banking, and comes back with what the payment server says. */
async function payAndReturn(client: Client, StatusDesc?: string) {
  const { phone, shell, agency } = client
  const instant = await fill(client, 'NB', '1000.5')
  // Not awaited, because the window has to be answered while the payment is still under way.
  void instant.InstantPayment()
  await until(() => expect(phone.windows).toHaveLength(1))
  // The reference is read from the kept order, so that the server's payment and the returned
  // result both name the top-up that was really begun.
  const txnid = ordersOf(shell)[0]!.base.BookRefNo
  const isPaid = StatusDesc === 'SUCCESS'
  if (isPaid) agency.world.pay(txnid, { id: txnid, amount: 1000.5, charge: 0, mode: 'HARBOUR' })
  // FAILED and PENDING both carry Status 2, so StatusDesc alone tells them apart; without a
  // StatusDesc no result comes back at all.
  const result = { Status: isPaid ? '1' : 2, StatusDesc, PayUResponse: { txnid } }
  await endPayment(client, StatusDesc ? result : undefined)
}

// The balance grows just for SUCCESS: 248,350.75 + 1,000.50 = 249,351.25.
test.each([
  ['SUCCESS', 'confirmed', 'paid', 249_351.25],
  ['FAILED', 'unpaid', 'unpaid', 248_350.75],
  ['PENDING', 'unpaid', 'pending', 248_350.75],
  [undefined, 'unpaid', 'unknown', 248_350.75],
])('a top-up that comes back with %s is told as such, once', async (StatusDesc, state, kind, balance) => {
  const client = await openTopup()
  await payAndReturn(client, StatusDesc)
  const { order } = (await client.open()).instant
  expect([order.state, order.payment!.outcome.kind]).toEqual([state, kind])
  const next = await client.open()
  // `told()` is spread into the list, so a message told once too often makes it longer than the
  // two expected values and fails the test.
  expect([next.instant.order.state, next.balance.value!.EffectiveBalance, ...client.told()]).toEqual([
    null,
    balance,
  ])
})

// The other agent looks first on purpose: if that visit closed the top-up, its owner would find
// null instead of 'unpaid' afterwards.
test('only the agent who has begun a top-up is told how it has ended', async () => {
  const client = await openTopup()
  const { shell } = client
  await payAndReturn(client)
  const seen = async () => (await client.open()).instant.order.state
  shell.root.UserInfo = { ...agent.user, CustomerMobile: '9840000099' }
  expect(await seen()).toBeNull()
  shell.root.UserInfo = agent.user
  expect(await seen()).toBe('unpaid')
})

test('two taps register and pay one top-up, with the charge of what is paid', async () => {
  const client = await openTopup()
  const { sent, phone, shell } = client
  const instant = await fill(client, 'credit')
  // Changed after the mode was chosen for 1000, so the charge has to be worked out anew before
  // anything is paid.
  instant.InstantAmount = '2000'
  void instant.InstantPayment()
  void instant.InstantPayment()
  // That charge was not on show yet.
  await until(() => expect(shell.dialogs.questions).toHaveLength(1))
  expect(shell.dialogs.questions[0]!.text).toMatch('2,036.00')
  shell.dialogs.questions[0]!.answer(true)
  await until(() => expect(phone.checkouts).toHaveLength(1))
  // One expected entry also means one request: toMatchObject compares the length of arrays, so a
  // second registration by the second tap would fail here.
  expect(sent(START)).toMatchObject([{ RequestType: 1, Amount: 2000, GatewayCharges: 36 }])
  // The checkout counts in hundredths of a rupee: (2000 + 36) × 100 = 203,600.
  expect(phone.checkouts[0]!.options.amount).toBe(203_600)
})

test('a wallet is filled in rupees, whatever country is selected', async () => {
  const client = await openTopup()
  Object.assign(client.shell.root, { SelectedCountry: 'SG', CountryCurrency: 'SGD' })
  void (await fill(client, 'credit')).InstantPayment()
  await until(() => expect(client.phone.checkouts).toHaveLength(1))
  expect(client.phone.checkouts[0]!.options.currency).toBe('INR')
})

test('a cancelled checkout is told at once, keeps the form, and is not told again', async () => {
  const client = await openTopup()
  const { phone, told } = client
  const instant = await fill(client, 'credit')
  // The promise is kept and awaited after the answer; awaiting it here would wait for a checkout
  // that nobody has answered yet.
  const paid = instant.InstantPayment()
  await until(() => expect(phone.checkouts).toHaveLength(1))
  phone.checkouts[0]!.answer({ paid: false, description: 'Cancelled by user' })
  await paid
  expect([instant.busy, instant.InstantAmount, ...told()]).toEqual([false, '1000', 'Cancelled by user'])
  expect((await client.open()).instant.order.state).toBeNull()
})

test('another attempt is a top-up of its own, once it is sure that nothing was debited', async () => {
  const client = await openTopup()
  const { phone, shell, sent } = client
  await payAndReturn(client)
  const { instant } = await client.open()
  void instant.order.RetryPayment()
  await until(() => expect(shell.dialogs.questions).toHaveLength(1))
  // Still the first attempt's request: nothing new is registered while the question is open.
  expect(sent(START)).toHaveLength(1)
  shell.dialogs.questions[0]!.answer(true)
  await until(() => expect(phone.windows).toHaveLength(2))
  // Nothing was typed on this second screen, so the amount and the remark must come from what was
  // kept of the first attempt.
  expect(sent(START)[1]).toMatchObject({ Amount: 1000.5, Remarks: 'January' })
})

// Covers an empty field, zero in two spellings and a lone point, for both ways of topping up.
test.each(['', '0', '0.00', '.'])('nothing is paid or reported for an amount of %j', async (amount) => {
  const client = await openTopup()
  const { screen, sent } = client
  const instant = await fill(client, 'NB', amount)
  await instant.InstantPayment()
  expect(instant.faults).toEqual([{ field: 'InstantAmount', text: 'Please Enter Instant Amount' }])
  screen.Tabselected_TopupRequest('Other')
  Object.assign(screen.offline.deposit, { Amount: amount, Remarks: 'Rent' })
  await screen.offline.SubmitTopup()
  expect(screen.offline.faults).toEqual([{ field: 'Amount', text: 'Please enter Other Amount' }])
  expect([...sent(START), ...sent(REPORT)]).toEqual([])
})

test('a net transfer is reported with its bank, account and day', async () => {
  const { screen, sent, told } = await openTopup()
  const { offline } = screen
  screen.Tabselected_TopupRequest('Nettransfer')
  // Submitted while still incomplete. If this sent a report, it would be the first one, and the
  // comparison of `sent(REPORT)[0]` below would fail.
  await offline.SubmitTopup()
  expect(offline.faults.map(({ text }) => text)).toContain('Please select Net Transfer Bank Name')
  offline.dates.Nettransfer = '05/03/2026'
  const typed = { BankConfirmationNumber: 'NEFT1', AccountNumber: '77', Amount: '250', Remarks: 'Rent' }
  // One choice holds bank and account, joined by "~"; the report carries them as two fields.
  const Deposited = 'Harbour Bank~50200012345678'
  Object.assign(offline.deposit, { ...typed, BankName: '2', PayableAt: 'Imran', Deposited })
  await offline.SubmitTopup()
  const { Header, ...report } = sent(REPORT)[0]!
  expect(Header).toBeDefined()
  // Checked apart, since toEqual pays no heed to the order of keys.
  expect(Object.keys(report).slice(-4)).toEqual(['SubPaymentMode', 'PaymentMode', 'Remarks', 'Username'])
  // The two leading parts of the date change places: 05/03/2026 on the screen goes out as
  // 03/05/2026.
  expect(report).toEqual({
    ...typed,
    RetailerType: 'R',
    BankName: '2',
    DateofTransaction: '03/05/2026',
    PayableAt: 'Imran',
    DepositedBank: 'Harbour Bank',
    DepositedAccountNumber: '50200012345678',
    SubPaymentMode: '1',
    PaymentMode: 'NETTRANSFER',
    Username: 'Imran',
  })
  expect(told()).toEqual(['Topup Request created and sent for the Approvel Process'])
  // A report that got through empties the amount but leaves the date as it was.
  expect([offline.deposit.Amount, offline.dates.Nettransfer]).toEqual(['', '05/03/2026'])
})

test.each(['Cheque', 'Cash', 'Other'] as const)('a deposit by %s is reported', async (way) => {
  const { screen, told } = await openTopup()
  const { offline } = screen
  screen.Tabselected_TopupRequest(way)
  const [account] = offline.lists.Deposited!.value!
  // Each way has fields of its own, so they are filled from the list. '1' will do as a text and as
  // an amount; the account has options and is chosen from those on offer.
  for (const { name, options } of offline.fields)
    if (name !== 'DateofTransaction' && !options) offline.deposit[name] = '1'
  offline.deposit.Deposited = account!.value
  await offline.SubmitTopup()
  expect(told()).toEqual(['Topup Request created and sent for the Approvel Process'])
})

// The remark typed in sets the rows apart, and the last column is what Amount holds afterwards:
// '250' stays for the first three and is emptied for 'Failed'.
test.each([
  ['Refused', 'This deposit has been reported already', '250'],
  ['Silent', expect.stringContaining('do not know whether this has reached us'), '250'],
  ['Odd', 'Internal Server Error.', '250'],
  ['Failed', 'Updation Failed', ''],
])('a report that ends with %j says so', async (Remarks, text, left) => {
  const { screen, told } = await openTopup()
  const { offline } = screen
  screen.Tabselected_TopupRequest('Other')
  Object.assign(offline.deposit, { Amount: '250', Remarks })
  await offline.SubmitTopup()
  expect([offline.deposit.Amount, ...told()]).toEqual([left, text])
})
