import { expect, test } from 'vitest'
import { openOrders } from '@/payment/find_orders'
import { noteOrder, readOrder } from '@/payment/orders'
import { noAnswer, refused, success, supplierFailure } from '../../../standin/answers'
import type { Action } from '../../../standin/agency'
import { agent, traveller, until } from '../../../standin/test_client'
import { chosenFlights, payBooking, payByCard, type Client } from '../booking/booking_fixture'
import { readFlightBooking, writeFlightBooking, type FlightBooking } from '../flight_booking'
import { FlightConfirmationCtrl } from './FlightConfirmationCtrl'

const CARD = 'Credit Card'

/** Books and pays, as far as the address of the confirmation. */
async function payFlights(client: Client, { lastName = 'Rao', mode = CARD } = {}) {
  const { address } = client
  await payBooking(client, mode, lastName)
  if (mode === CARD) await payByCard(client)
  await until(() => expect(address.opened).toEqual(['#FlightConfirmation/refno=p1']))
  // Emptied so that later checks see only the addresses opened from the confirmation on.
  address.opened.length = 0
}

/** A client that has paid; the record of its booking holds `more`. */
async function paidClient(more: Partial<FlightBooking> = {}, actions: Record<string, Action> = {}) {
  const client = await chosenFlights({}, { actions })
  await payFlights(client)
  const booking = readFlightBooking(client.local, 'p1')!
  // Merged one level deeper than the rest, so that a test can add a single detail without losing
  // the reference and flags that the booking already holds.
  const BookingDetails = { ...booking.BookingDetails!, ...more.BookingDetails }
  writeFlightBooking(client.local, { ...booking, ...more, BookingDetails })
  return client
}

/** The client starts afresh at the confirmation. */
async function openConfirmation({ shell }: Client) {
  // A new controller starts with an empty `booking` and reads the record again, as after a reload.
  const screen = new FlightConfirmationCtrl(shell)
  await screen.start()
  return screen
}

const asked = (client: Client) => client.sent('FlightConfirmation/Booking').length

const WALLET = 'the wallet'

// `states` has one entry for each opening in turn. "Offline" and "Later" both end as pending, but
// only the first has an answer with ticket data, hence the kind "open" against none. "Turned"
// depends on the payment: after a gateway payment a refusal leaves the booking pending with the
// agency, while the wallet case stays unanswered.
test.each<[mode: string, name: string, states: string[], kind: string | undefined, asked?: number]>([
  [CARD, 'Rao', ['confirmed', 'confirmed'], 'full'],
  [CARD, 'Manual', ['confirmed', 'confirmed'], 'manual'],
  [CARD, 'Offline', ['pending', 'pending'], 'open'],
  [CARD, 'Later', ['pending', 'pending'], undefined],
  [CARD, 'Turned', ['pending', 'pending'], undefined],
  // The tickets are written, but the answer is lost.
  [CARD, 'Dropped', ['unanswered', 'confirmed'], 'full'],
  [WALLET, 'Rao', ['confirmed', 'confirmed'], 'full'],
  [WALLET, 'Later', ['pending', 'pending'], undefined],
  [WALLET, 'Dropped', ['unanswered', 'confirmed'], 'full'],
  // Without a session nothing has happened: it is asked for again.
  [WALLET, 'Turned', ['unanswered', 'unanswered'], undefined, 2],
])('paid by %s for %s: %j', async (mode, lastName, states, kind, times = 1) => {
  const client = await chosenFlights({}, mode === CARD ? {} : { signedIn: agent })
  await payFlights(client, { lastName, mode })
  for (const state of states) {
    const { order, ticketing } = await openConfirmation(client)
    expect(order.state).toBe(state)
    // Only money that came through a gateway is called received.
    expect(ticketing.isPaid).toBe(mode === CARD)
    // A guest logs in to look for the ticket.
    if (mode === CARD) client.signIn(traveller)
  }
  // A third opening, which is why the count below may grow once more.
  expect((await openConfirmation(client)).ticketing.result?.kind).toBe(kind)
  // One request normally stays one over all three openings. The wallet case without a session asks
  // at each: 2 after the loop, 3 after this last one.
  expect(asked(client)).toBe(times + Number(times > 1))
})

test('what the wallet cannot pay for is still reserved, and can be paid in another way', async () => {
  const client = await chosenFlights({}, { signedIn: agent })
  await payFlights(client, { mode: WALLET })
  // Set only after the booking went through, so the refusal comes when the confirmation asks for
  // the tickets.
  client.agency.world.pay = () => false
  const { order } = await openConfirmation(client)
  expect(order).toMatchObject({
    state: 'unpaid',
    payment: { outcome: { text: 'There is too little money in your wallet.' } },
  })
  // Not awaited yet: it goes on only after the question below is answered, so waiting here would
  // block the test.
  const chosen = order.chooseAgain()
  const { questions } = client.shell.dialogs
  await until(() => expect(questions).toMatchObject([{ text: expect.stringMatching('wallet') }]))
  questions[0]!.answer(true)
  await chosen
  expect(client.address.opened).toEqual(['#FlightBooking/refno=p1'])
  expect(openOrders(client.shell)).toHaveLength(1)
})

test('a client that is closed while it waits, or opened twice, asks once', async () => {
  // A promise that never settles stands for an answer that the client does not live to see.
  const client = await paidClient({}, { 'FlightConfirmation/Booking': () => new Promise(() => {}) })
  // Neither opening can be awaited, as the one that asks would wait without end. Both start before
  // any answer, so this also covers two tabs at the same moment.
  void openConfirmation(client)
  void openConfirmation(client)
  await until(() => expect(asked(client)).toBe(1))
  expect((await openConfirmation(client)).order.state).toBe('unanswered')
  expect(asked(client)).toBe(1)
  // Home leads back to it until it is known how it stands.
  expect(openOrders(client.shell)).toHaveLength(1)
})

test('a tab whose payment failed shows the tickets that another one has paid for', async () => {
  const client = await paidClient()
  const unpaid = { kind: 'unpaid', text: '' } as const
  const { outcome } = readOrder(client.local, 'p1')!
  // The good outcome is put aside and replaced by a failed one, to be restored below as if another
  // tab had paid.
  noteOrder(client.local, 'p1', { outcome: unpaid })
  const { order, ticketing } = await openConfirmation(client)
  expect(order.state).toBe('unpaid')
  noteOrder(client.local, 'p1', { outcome })
  await openConfirmation(client)
  // The first tab still holds its unpaid state; the retry has to notice the tickets instead of
  // paying again, so the count of requests stays at 1.
  await order.RetryPayment()
  expect([order.state, ticketing.result?.kind, asked(client)]).toEqual(['confirmed', 'full', 1])
})

test('a payment that failed is made again, and only then tickets are asked for', async () => {
  const client = await chosenFlights()
  await payBooking(client, 'Net Banking')
  await until(() => expect(client.phone.windows).toHaveLength(1))
  // Closing the gateway's window without paying is what makes this payment fail.
  client.phone.windows[0]!.close()
  await until(() => expect(client.address.opened).toHaveLength(1))
  const { order } = await openConfirmation(client)
  // Zero requests: tickets must not be asked for while the order is unpaid.
  expect([order.state, asked(client)]).toEqual(['unpaid', 0])
  void order.RetryPayment()
  await until(() => expect(client.shell.dialogs.questions).toHaveLength(1))
  client.shell.dialogs.questions[0]!.answer(true)
  // The second window belongs to the new payment, which starts only after the question was
  // answered with yes.
  await until(() => expect(client.phone.windows).toHaveLength(2))
})

// The reason comes from the insurer's `Error_Desc` if there is one ("KYC"), else from the text of
// the answer ("No"); without either the list is empty and its first entry undefined.
test.each<[string, Action, string, string | undefined]>([
  [
    'issued',
    () => success({ PolicyDetails: [{ Policy_Number: 'P1', Policy_Download_URL: 'javascript:alert(1)' }] }),
    'issued',
    undefined,
  ],
  ['pending', () => supplierFailure({ Error_Desc: 'KYC' }), 'pending', 'KYC'],
  ['refused', () => refused('No'), 'pending', 'No'],
  ['not answered', () => noAnswer(), 'pending', undefined],
])('an insurance that is %s does not change what is said of the flight', async (_, action, state, reason) => {
  const details = { InsBooking_RefNo: 'IN1' } as FlightBooking['BookingDetails']
  const client = await paidClient(
    { BookingDetails: details },
    { 'FlightConfirmation/CreateInsurance': action },
  )
  const { ticketing } = await openConfirmation(client)
  // The flight is confirmed without waiting for the policy, which is requested in the background,
  // so the test has to wait for it here.
  await until(() => expect(ticketing.insurance.waiting).toBe(false))
  const { order, ticketing: again } = await openConfirmation(client)
  expect([order.state, again.insurance.state, again.insurance.reason[0]]).toEqual([
    'confirmed',
    state,
    reason,
  ])
  // The policy's address is no web address and comes out undefined, which `toEqual` treats as
  // absent; the number is still shown.
  expect(again.insurance.policies).toEqual(state === 'issued' ? [{ number: 'P1' }] : [])
  expect(client.sent('FlightConfirmation/CreateInsurance')).toHaveLength(1)
  // The gateway's answer is of no use any more.
  expect(again.booking!.PaymentDetails).toMatchObject({ PaymentData: '', PaymentStatus: 1 })
})

// The columns after the origin are the hosts of the pixels, in order, and the number of
// conversions posted through the server.
test.each<[string, Partial<FlightBooking>, string[], number]>([
  ['nobody', {}, ['affiliate.example'], 0],
  [
    'Wego',
    { wego_click_id: 'W1', WegoIMGStr: 'https://wego.example/?id=^transaction_ID^&status=^status^' },
    ['wego.example', 'affiliate.example'],
    0,
  ],
  ['Skyscanner', { skyscanner_click_id: 'S1' }, ['affiliate.example'], 1],
])('%s is told once of the sale to a traveller whom it sent', async (partner, origin, hosts, posted) => {
  const client = await paidClient(partner === 'nobody' ? {} : { MetaSearchFlag: 1, ...origin })
  const { pixels } = (await openConfirmation(client)).ticketing
  expect(pixels.map((address) => new URL(address).host)).toEqual(hosts)
  // Pixels are filled only when an answer to this client's own ticket request is taken, so a later
  // opening, which finds the booking answered, has none.
  expect((await openConfirmation(client)).ticketing.pixels).toEqual([])
  const conversions = client.sent('FlightConfirmation/S2SSkyscannerPixel')
  expect(conversions).toHaveLength(posted)
  if (posted)
    expect(conversions[0]!.events[0]).toMatchObject({
      currency: 'INR',
      route_type: 'one-way',
      payment_method: 'credit card',
      legs: expect.stringMatching(/^(\w{3},\w{3},[\dT:-]{19}\+00:00,[\dT:-]{19}\+00:00\|)+$/),
    })
})

test('the ticket is saved as a PDF and sent', async () => {
  const client = await paidClient()
  const screen = await openConfirmation(client)
  await screen.OpenTicket()
  const { tickets } = screen
  expect(tickets.ticket).toMatchObject({ reference: screen.ticketing.result!.PNR, status: undefined })
  await tickets.save()
  // The file is named after the booking's origin and destination codes.
  expect([...client.phone.files.keys()]).toEqual(['Download/DEL-BOM.pdf'])
  tickets.openForm('mail')
  await tickets.send()
  expect(client.sent('Trading/Shareicket')).toMatchObject([
    { Email: 'asha@example.com', Subject: 'DEL - BOM | 15, Feb, 2027', ProductID: 1, Type: 'T' },
  ])
  expect(client.told()).toEqual(['Email Sent Successfully !'])
})

test('an agent adds a markup to the chosen PNR; 0 is an amount, nothing is none', async () => {
  const client = await chosenFlights({}, { signedIn: agent })
  await payFlights(client, { mode: 'the wallet' })
  const screen = await openConfirmation(client)
  await screen.OpenTicket()
  const { tickets } = screen
  tickets.openForm('markup')
  expect(tickets.Fee_Amount).toBe('0')
  // An emptied field is stopped with a message, whereas the "0" it starts with would count as an
  // amount.
  tickets.Fee_Amount = ''
  await tickets.send()
  expect(client.told()).toEqual(['Please Enter Your Fee Amount'])
  tickets.Fee_Amount = '250'
  await tickets.send()
  // The list must match in length too, so this also shows that the empty field sent nothing.
  expect(client.sent('FlightHistory/FeeUpdation')).toMatchObject([
    { MarkupTable: [{ MarkupAmount: 250, Supplier_RefNo: screen.ticketing.result!.PNR }] },
  ])
  expect(tickets.open).toBe(false)
})

test('a policy that an ended session kept back is issued after the login', async () => {
  let isLoggedIn = false
  const client = await paidClient(
    { BookingDetails: { InsBooking_RefNo: 'IN1' } as FlightBooking['BookingDetails'] },
    {
      'FlightConfirmation/CreateInsurance': () =>
        isLoggedIn ? success({ PolicyDetails: [] }) : refused('', '100'),
    },
  )
  const { insurance } = (await openConfirmation(client)).ticketing
  // The first request ends with the session's refusal; only then does `again` do anything, using
  // the order kept from that request.
  await until(() => expect(insurance.loginMissing).toBe(true))
  isLoggedIn = true
  insurance.again()
  // An empty list of policies still counts as issued, since the state follows the success of the
  // answer.
  await until(() => expect(insurance.state).toBe('issued'))
})

test('a booking that is confirmed in part says which flight is missing', async () => {
  const client = await chosenFlights({ tripType: 'ROUNDTRIP', returnDate: '20/02/2027' })
  await payFlights(client, { lastName: 'Partly' })
  const { missingFlights } = await openConfirmation(client)
  // Only the return trip is missing. Its route is read from its own segments, so it runs from
  // Mumbai to Delhi, and the confirmed onward flight is not listed.
  expect(missingFlights).toEqual([expect.stringMatching(/^Mumbai – Delhi, \w{3}, \d\d \w{3}$/)])
})
