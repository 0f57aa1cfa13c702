import { expect, test } from 'vitest'
import { ordersOf } from '@/payment/find_orders'
import { noAnswer, refused } from '../../../../standin/answers'
import { linkData } from '../../../../standin/flight/add_on_actions'
import { endPayment } from '../../../../standin/payment/payment_fixture'
import { testClient, traveller, until, type TestClientOptions } from '../../../../standin/test_client'
import { AddOnCtrl } from './AddOnCtrl'
import { GotoPostAddon } from './add_on_link'

/** A client that follows links to a booking for three, there and back, and pays for what it chooses. */
function openClient(options: TestClientOptions = {}) {
  const client = testClient({ signedIn: traveller, ...options })
  const { shell, address, agency, phone } = client
  const open = async (path: string) => {
    address.open(`#/${path}`)
    // A new controller on the same shell, as after a reload, so an order is found again only
    // through what the shell or the agency kept.
    const screen = new AddOnCtrl(shell)
    await screen.start()
    return screen
  }
  // The extra parameter shows that readArrival cuts the link's data off at the first "&".
  const openLink = (text: string) => open(`addON/val?${linkData(text)}&utm=x`)
  const pay = async (screen: AddOnCtrl, ids = ['QP']) => {
    // The screen's start does not wait for the payment modes, so they may arrive after it has
    // finished.
    await until(() => expect(screen.payment.AvailablePGMode).not.toEqual([]))
    const netBanking = screen.payment.AvailablePGMode.find(({ PaymentTypeCode }) => PaymentTypeCode === 'NB')!
    void screen.payment.ChangePGMode(netBanking)
    for (const plan of screen.vas.VASResponse) {
      if (ids.includes(plan.Id)) screen.vas.SelectedVAS(plan)
      for (const field of plan.Fields) field.Val = field.TypeDesc === 'Email' ? 'a@b.com' : '9840000001'
    }
    // Not awaited, because BlockVas itself waits for the outcome of the payment that back ends
    // later.
    void screen.BlockVas()
    await until(() => expect(phone.windows).toHaveLength(1))
    return ordersOf(shell)[0]!.base
  }
  /** Comes back from the payment server, which has the money or not. */
  const back = async (
    base: Awaited<ReturnType<typeof pay>>,
    Status: number,
    path = base.ReturnURL.slice(1),
  ) => {
    const payment = { id: 'order_1', amount: Number(base.TotalAmount), charge: 0, mode: 'HARBOUR' }
    if (Status === 1) agency.world.pay(base.BookRefNo, payment)
    await endPayment(client, { Status, StatusDesc: Status === 1 ? '' : 'FAILED' })
    return open(path)
  }
  return { ...client, open, openLink, pay, back }
}

// Either answer leaves open what the booking has. Taken for an empty list, it would put issued
// add-ons on offer again; FetchVAS returns null instead, which becomes "failed".
test.each([
  ['a lost answer', noAnswer],
  ['an ended session', () => refused('', '100')],
])('after %s about what the booking has, nothing is sold to it twice', async (_, answer) => {
  const { openLink } = openClient({ actions: { 'FlightHistory/VasRequres': answer } })
  expect((await openLink('DEMO16|all')).state).toBe('failed')
})

// Plans follow the link's order and ignore case. Spaces are not trimmed, so " QP" matches no plan
// and only WC remains; "XX" matches none either, and an empty selection counts as "had".
test.each([
  ['DEMO16|all', 'choosing', ['QP', 'BG', 'WC']],
  ['DEMO16|wc,QP', 'choosing', ['WC', 'QP']],
  ['DEMO16|wc, QP', 'choosing', ['WC']],
  ['DEMO16|XX', 'had', []],
  ['NOBODY|all', 'failed', []],
])('a link for "%s"', async (text, state, plans) => {
  const screen = await openClient().openLink(text)
  expect([screen.state, screen.vas.VASResponse.map(({ Id }) => Id)]).toEqual([state, plans])
})

test('an address without a link’s data leads home', async () => {
  const { open, address } = openClient()
  // The text after "?" is empty, so there is neither a link nor a payment, and no unfinished order
  // to fall back on.
  await open('addON/val?')
  expect(address.opened.at(-1)).toBe('#home')
})

test('the button of a ticket opens a link that sells every add-on', async () => {
  const { shell, address, open } = openClient()
  await GotoPostAddon(shell, 'DEMO16')
  const screen = await open(address.opened[0]!.slice(1))
  expect(screen.vas.VASResponse).toHaveLength(3)
})

test('add-ons are ordered, paid and issued once, and then no longer offered', async () => {
  const { openLink, pay, back, open, sent } = openClient()
  // Two adults and a child, on both flights.
  const base = await pay(await openLink('DEMO16|all'), ['QP', 'WC'])
  // One add-on costs 49 once, the other 50 for each of three travellers on two flights: 49 + 300 =
  // 349.
  expect(base).toMatchObject({ TotalAmount: 49 + 6 * 50, ModuleID: 24, TravelType: 'DOMESTIC' })
  // This address carries no reference, so the screen takes it from the unfinished order.
  const screen = await back(base, 1, 'AddOn')
  expect([screen.order.state, screen.ticketing.BookingRefNo]).toEqual(['confirmed', 'DEMO16'])
  // Loaded again, or opened by the agency's own link.
  expect((await open(base.ReturnURL.slice(1))).order.state).toBe('confirmed')
  // Without a "|" the second part defaults to "1", which leads to issuing instead of choosing.
  expect((await openLink(base.BookRefNo)).order.state).toBe('confirmed')
  expect(sent('FlightHistory/VasTicketing')).toHaveLength(1)
  expect((await openLink('DEMO16|all')).vas.VASResponse.map(({ Id }) => Id)).toEqual(['BG'])
})

test.each([
  ['an unpaid payment', 2, 'a@b.com', 'unpaid', 0],
  ['a supplier that refuses', 1, 'later@b.com', 'pending', 1],
  ['a lost answer', 1, 'dropped@b.com', 'unanswered', 1],
])('after %s', async (_, Status, email, state, asked) => {
  const { openLink, pay, back, sent } = openClient()
  const first = await openLink('DEMO16|all')
  first.EmailID = email
  const { order } = await back(await pay(first), Status)
  expect([order.state, sent('FlightHistory/VasTicketing').length]).toEqual([state, asked])
  if (state !== 'unanswered') return
  // The add-ons were issued all the same: nothing is sent twice.
  await order.confirm()
  // The second confirm finds every entry issued and returns before VasTicketing, so the count
  // stays at 1.
  expect([order.state, sent('FlightHistory/VasTicketing').length]).toEqual(['confirmed', 1])
})

test('a link for add-ons that nobody has paid claims no payment', async () => {
  const client = openClient()
  const { openLink, pay } = client
  const { BookRefNo } = await pay(await openLink('DEMO16|all'))
  await endPayment(client)
  const { order } = await (await openClient()).openLink('NOBODY')
  expect(order.state).toBe('refused')
  // The unpaid order is closed and handed over anew with a total of 0, so hasPaid is false and the
  // text leaves out the sentence about money received.
  const other = await openLink(BookRefNo)
  expect(other.order.answer).toMatchObject({ state: 'pending', text: expect.not.stringContaining('Payment') })
})

test('what is missing is said before anything is ordered', async () => {
  const { openLink, sent, shell } = openClient()
  const screen = await openLink('DEMO16|all')
  await until(() => expect(screen.payment.AvailablePGMode).not.toEqual([]))
  await screen.BlockVas()
  void screen.payment.ChangePGMode(screen.payment.AvailablePGMode[0]!)
  await screen.BlockVas()
  screen.vas.SelectedVAS(screen.vas.VASResponse[0]!)
  // Mode and amount are now there, so the plan's empty field stops the order; it is reported in
  // faults, and the dialogs stay at two.
  await screen.BlockVas()
  expect(shell.dialogs.notices.map(({ text }) => text)).toEqual([
    'Please Select Payment Mode',
    'Please Select Addon Service',
  ])
  expect(screen.vas.faults[0]!.text).toBe('Please Enter MOBILE NUMBER - QUILLPOST ALERTS')
  expect(sent('FlightHistory/VasTempBooking')).toEqual([])
})
