/*
 * Drives the reschedule flow from the stored flights to the agency's confirmation, with a test
 * client whose server answers can be replaced by action name. `openReschedule` stores a ticket,
 * starts the screen and returns helpers that build on one another: `choose` reaches the review,
 * `pay` goes on to the payment window, and `back` ends that payment and opens the screen again. A
 * restart is a new controller on the same shell and storage, so what survives it must come from
 * there. The tests then look at the requests sent, the open orders, the dialogs and the addresses
 * opened.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { installAccount } from '@/account/install_account'
import type { PaymentResult } from '@/payment/payment_outcome'
import { openOrders } from '@/payment/find_orders'
import { memoryStore, writeRecord } from '@/platform/storage'
import { loadAirports } from '@/refdata/airports'
import { noAnswer, success, unauthorised } from '../../../../standin/answers'
import type { Actions } from '../../../../standin/agency'
import { handOverTicket } from '../../../../standin/flight/reschedule'
import { endPayment } from '../../../../standin/payment/payment_fixture'
import { testClient, traveller, until } from '../../../../standin/test_client'
import { RescheduleCtrl } from './RescheduleCtrl'
import { readReschedule, type RescheduledTicket } from './reschedule_record'
import { rescheduleRun } from './reschedule_run'

// Scrolling does nothing in these tests.
beforeEach(() => void vi.stubGlobal('scrollTo', () => {}))

/** A client with a ticket from the booking history, at the first address of its reschedule. */
async function openReschedule(ticket: Parameters<typeof handOverTicket>[1] = {}, actions: Actions = {}) {
  // `actions` replaces the agency's answer for the action names it contains.
  const client = testClient({ actions, signedIn: traveller })
  const { agency, address, shell, local } = client
  // Stored before the screen starts, since that is where the screen finds its flights. A test's
  // own settings come last and win over the limit of 5.
  await handOverTicket(local, { mostFlights: 5, ...ticket })
  /** The client restarts at an address. */
  const open = async (wanted: string) => {
    address.open(wanted)
    // Emptied before the controller starts, so that `opened` holds just the addresses the screen
    // itself goes to.
    address.opened.length = 0
    const screen = new RescheduleCtrl(shell)
    await screen.start()
    return screen
  }
  const screen = await open('#flights/Reschedule=1')
  const sent = (action: string) =>
    agency.calls.filter((call) => call.action === `FlightHistory/AirTicketReschedule${action}`)
  /** Takes the first flight of each direction, up to the review. */
  const choose = async ({ results, review } = screen) => {
    // Not awaited here; the waits below watch for the visible result instead.
    void results.picker.SelectFlight(results.run!.onward[0]!)
    // The return flight can be picked once the results have switched to that direction, and the
    // pair then needs `book()`. A single flight leads to the review without it.
    if (results.run!.tripType === 'ROUNDTRIP') {
      await until(() => expect(results.selectedTrip).toBe('return'))
      await results.picker.SelectFlight(results.run!.return[0]!)
      results.picker.book()
    }
    // `GetReschedulePenalty` raises `open` last, so the price or its refusal is in place by now.
    await until(() => expect(review!.open).toBe(true))
    return review!
  }
  /** The same, up to the payment window of a redirecting mode. */
  const pay = async () => {
    const review = await choose()
    void review.payment.ChangePGMode(
      review.payment.AvailablePGMode.find(({ PaymentTypeCode }) => PaymentTypeCode === 'NB')!,
    )
    // Not awaited, since the payment goes on in its own window; the window's appearance is the
    // sign to continue.
    void review.InsertRescheduleTrack()
    await until(() => expect(client.phone.windows).toHaveLength(1))
  }
  /** Back from the payment server, with its result or without. */
  const back = async (result?: Partial<PaymentResult>, wanted = '#flights/Reschedule=2') => {
    // Without a result the payment ends with nothing known about it. The screen is opened
    // afterwards, as after a real return.
    await endPayment(client, result)
    return open(wanted)
  }
  return { ...client, screen, open, sent, choose, pay, back }
}

/**
 * Status 1 ends as paid, while 2 is told apart by its description: "FAILED" becomes unpaid and
 * "PENDING" pending. The `id` of 7 turns up again in the confirmation's `Payment_Data`.
 */
const returned = (Status: number, StatusDesc = '') => ({ Status, StatusDesc, PayUResponse: { id: 7 } })

test('the flights of a ticket are handed over, however many there are', async () => {
  const local = memoryStore()
  // No limit on the flights here: the full list has to fit in storage.
  await handOverTicket(local)
  const record = await readReschedule(local)
  expect(record).toMatchObject({ RefNo: 'BV7731', AirlinePNR: 'AB12CD', InstaReschedule: true })
  expect(record!.TripDetails[0]!.Flights.length).toBeGreaterThan(300)
  expect(local.read('RescheduleFlightObject')!.length).toBeLessThan(1_000_000)

  // A record written as plain JSON can be read as well.
  const few = { ...record!, TripDetails: [{ Flights: record!.TripDetails[0]!.Flights.slice(0, 2) }] }
  writeRecord(local, 'RescheduleFlightObject', few)
  expect(await readReschedule(local)).toEqual(few)
  // None of these texts offers a flight to choose, and each must read as null instead of failing.
  for (const text of ['', 'null', 'undefined', '{"TripDetails":[]}', '{"TripDetails":[{"Flights":[]}]}']) {
    local.write('RescheduleFlightObject', text)
    expect(await readReschedule(local)).toBeNull()
  }
  // A good record is put back first, so the null below shows that a failed write leaves no older
  // flights behind.
  writeRecord(local, 'RescheduleFlightObject', few)
  expect(await handOverTicket({ ...local, write: () => false }, { mostFlights: 5 })).toBe(false)
  expect(await readReschedule(local)).toBeNull()
})

// The columns are the number of directions, the stored booking type, the trip type expected and
// whether a return date is expected.
test.for<[1 | 2, RescheduledTicket['BookingType'], string, boolean]>([
  [1, undefined, 'ONE_WAY', false],
  [1, 'ONE_WAY', 'ONE_WAY', false],
  [2, undefined, 'ROUNDTRIP', true],
  [2, 'SPECIALROUNDTRIP', 'SPECIALROUNDTRIP', true],
])('%i directions of a booking type %s are shown as %s', async ([ways, BookingType, tripType, hasReturn]) => {
  const local = memoryStore()
  // The day is fixed because the flight dates follow from it: 35 days on is 14/02/2027, and 40
  // days on is 19/02/2027.
  await handOverTicket(local, { ways, BookingType, mostFlights: 5 }, new Date('2027-01-10'))
  const pricing = { signedIn: true, currencySymbol: '₹', maxDiscountCap: 50 }
  const run = rescheduleRun((await readReschedule(local))!, await loadAirports(), pricing)
  expect(run).toMatchObject({
    tripType,
    travelType: 'DOMESTIC',
    complete: true,
    criteria: {
      legs: [{ from: { Value: 'DEL' }, to: { Value: 'BOM' }, date: '14/02/2027' }],
      returnDate: hasReturn ? '19/02/2027' : '',
      adults: 2,
    },
  })
  expect(run.onward.length).toBeGreaterThan(0)
  // A special round trip has a return date but no separate list of return flights.
  expect(run.return.length > 0).toBe(tripType === 'ROUNDTRIP')
})

test('both flights of a round trip are priced together, on the account of the ticket', async () => {
  const { screen, shell, choose, sent } = await openReschedule({ ways: 2 })
  expect(shell.root.ModuleName).toBe('Reschedule Flight')
  const review = await choose()
  const { onward, return: back } = screen.results.run!
  const [{ body, header }] = sent('Penalty') as [ReturnType<typeof sent>[number]]
  // These come from the ticket's record, through `sender`, and not from the page's own process.
  expect(header).toMatchObject({
    ProcessId: 'history1',
    RetailerId: 'RTIN00007',
    SubRetailerId: 'RTIN0000701',
  })
  // One request carries both flights, the onward one first.
  expect(body.lobjAirTicketRescheduleGetPenalty).toMatchObject({
    AirRepriceRequests: [onward[0]!, back[0]!].map(({ Flight_Key, SelectedFare: { Fare_Id } }) => ({
      Flight_Key,
      Fare_Id,
    })),
    ForceOfflineReschedule: false,
    AirlinePNR: 'AB12CD',
  })
  expect(review.TotalPenalty).toBe(4290.5)
  // Something is due but no payment mode was chosen, so `confirm` has to stop before `trackNumber`
  // puts a request on record.
  await review.InsertRescheduleTrack()
  expect(shell.dialogs.notices).toMatchObject([{ text: 'Please Select Payment Mode' }])
  expect(sent('InsertTrack')).toHaveLength(0)
})

// `isPriced` turns down all three: the first two lack the key, and the third has a key but neither
// a fee nor a penalty. As the answers count as successes, not refusals, the review stays shut.
test.each([
  ['no price', success(null), 'Please Try Again'],
  ['an empty price', success({}), 'Please Try Again'],
  [
    'a price without amounts',
    success({ AirTicketReschedulePenaltyResponse_Key: 'AB12CD-{}', Flights: [] }),
    'Please Try Again',
  ],
])('%s offers no change', async (_, answer, told) => {
  const { screen, shell } = await openReschedule(
    {},
    { 'FlightHistory/AirTicketReschedulePenalty': () => answer },
  )
  const { results, review } = screen
  void results.picker.SelectFlight(results.run!.onward[0]!)
  await until(() => expect(shell.dialogs.state.provider?.error.Error_Desc).toEqual(told))
  expect(review!.open).toBe(false)
})

test('a login that is wanted first is offered before any change', async () => {
  const { screen, shell } = await openReschedule(
    {},
    { 'FlightHistory/AirTicketReschedulePenalty': () => unauthorised() },
  )
  installAccount(shell)
  void screen.results.picker.SelectFlight(screen.results.run!.onward[0]!)
  await until(() => expect(shell.dialogs.questions).toMatchObject([{ ok: 'Login' }]))
  // A plain refusal would have opened the review with the offline way. That it stays shut shows
  // that a missing login is not taken for one.
  expect(screen.review!.open).toBe(false)
})

// With nothing to pay, the request gets as far as `InsertTrack` without a payment mode. A success
// without a `ProcessNo` keeps the review open.
test('an empty answer to "CONFIRM" is told, and can be tried again', async () => {
  const { choose, shell } = await openReschedule(
    { AirlinePNR: 'NOFEE1' },
    { 'FlightHistory/AirTicketRescheduleInsertTrack': () => success(null) },
  )
  const review = await choose()
  await review.InsertRescheduleTrack()
  expect([review.open, shell.dialogs.state.provider?.error.Error_Desc]).toEqual([true, 'Please Try Again'])
})

test('a change that was paid at a gateway is confirmed, and forgotten only once the agency has answered', async () => {
  // Flipped halfway through: the first confirmation gets no answer, the second one does.
  let isReachable = false
  const { open, pay, back, sent, shell, address } = await openReschedule(
    { RefNo: 'DEMO18' },
    { 'FlightHistory/AirTicketRescheduleConfirmation': () => (isReachable ? success(null) : noAnswer()) },
  )
  await pay()
  const [paying] = openOrders(shell)
  expect(paying!.base).toMatchObject({
    TotalAmount: 4290.5,
    TransactionType: 2,
    ReturnURL: '#flights/Reschedule=2',
    PaymentBiller: '13$40$6E',
    PGInfo: { isRedirect: true },
  })
  expect((await back(returned(1))).confirmation.order.state).toBe('unanswered')
  // The order stays open, because the money is paid and the agency has not yet answered.
  expect(openOrders(shell)).toHaveLength(1)

  isReachable = true
  // Opened again, it waits for a tap.
  const { confirmation } = await open('#flights/Reschedule=2')
  expect([confirmation.order.state, confirmation.ProcessNo]).toEqual(['unanswered', 'RS1001'])
  // Still one: opening the screen again sent nothing by itself.
  expect(sent('Confirmation')).toHaveLength(1)
  vi.setSystemTime(Date.now() + 5 * 60_000)
  // Not awaited, because a question has to be answered before the client goes home.
  void confirmation.order.confirm()
  await until(() => shell.dialogs.questions[0]!.answer(true))
  await until(() => expect(address.opened).toEqual(['#home']))
  expect(openOrders(shell)).toEqual([])
  const confirmations = sent('Confirmation')
  expect(confirmations).toHaveLength(2)
  // The second try must repeat the first one: the same process, track number, amount and payment
  // data. The process is that of the payment, unlike a change without a gateway, which uses the
  // ticket's.
  for (const { body, header } of confirmations) {
    expect(header).toMatchObject({ ProcessId: paying!.base.Header.ProcessId, RetailerId: 'RTIN00007' })
    expect(body).toMatchObject({
      lobjAirTicketRescheudleConfirmationRequest: {
        ProcessNo: 'RS1001',
        AirTicketReschedulePenaltyResponse_Key: expect.stringMatching(/^AB12CD-/),
      },
      Payment_Mode: 'Payment_Gateway',
      Payment_Data: '{"id":7}',
      Amount: 4290.5,
      Booking_RefNo: 'DEMO18',
    })
  }
})

// The last two cases both lack a result; they differ in the address at which the client comes
// back.
test.each([
  ['failed', returned(2, 'FAILED'), undefined, 'unpaid'],
  ['is pending', returned(2, 'PENDING'), undefined, 'pending'],
  ['was left without a result', undefined, undefined, 'unknown'],
  ['was cut off by a restart', undefined, '#flights/Reschedule=1', 'unknown'],
])('a payment that %s is told, and nothing is confirmed', async (_, result, address, kind) => {
  const client = await openReschedule()
  await client.pay()
  let back = await client.back(result, address)
  // The screen may send the client on to another address; the test follows it there, as a browser
  // would.
  if (client.address.opened.length) back = await client.open(client.address.opened[0]!)
  expect(back.confirmation.order).toMatchObject({ state: 'unpaid', payment: { outcome: { kind } } })
  expect(client.sent('Confirmation')).toEqual([])
  // The flights can be chosen from again.
  const again = await client.open('#flights/Reschedule=1')
  expect(again.results.run!.onward.length).toBeGreaterThan(0)
})

test('a refusal is told with its reason, and the payment is not asked for again', async () => {
  const { pay, back, local } = await openReschedule({ AirlinePNR: 'REFUSE' })
  await pay()
  // Refused by the agency but still paid: the two states are kept apart.
  expect((await back(returned(1))).confirmation.order).toMatchObject({
    state: 'refused',
    answer: { error: { Error_Desc: 'The airline did not accept the change.' } },
    payment: { outcome: { kind: 'paid' } },
  })
  // Once the agency has answered, the stored flights are gone.
  expect(local.keys()).not.toContain('RescheduleFlightObject')
})

test('an old price is not paid: the flights are priced anew', async () => {
  const { pay, back, phone, address, shell } = await openReschedule()
  await pay()
  const { confirmation } = await back(returned(2, 'FAILED'))
  // 16 minutes are enough for the price to count as too old.
  const now = Date.now() + 16 * 60_000
  shell.platform.now = () => new Date(now)
  const retried = confirmation.order.RetryPayment()
  // `RetryPayment` waits until its message is closed, so it can be awaited only after that.
  await until(() => shell.dialogs.messages[0]!.close())
  await retried
  // The one window is that of the first payment; the retry opened none.
  expect(phone.windows).toHaveLength(1)
  expect(address.opened).toEqual(['#flights/Reschedule=1'])
})

test('flights that somebody else has chosen are not shown', async () => {
  const { screen, address } = await openReschedule({ owner: '9840000099' })
  // The stored owner differs from the signed-in traveller, so no review is built and the client
  // goes to the history.
  expect([screen.review, address.opened]).toEqual([null, ['#History']])
})

test('"CONFIRM" asks for an old price anew, and shows it', async () => {
  const { choose, sent, shell } = await openReschedule()
  const review = await choose()
  // Chooses the wallet, so that a payment mode is set and the age of the price is what stops the
  // first try.
  review.payment.ChangePrepaid()
  const now = Date.now() + 16 * 60_000
  shell.platform.now = () => new Date(now)
  // Asks for the price again and returns without a track. The new price carries the moved clock's
  // time, so the second call goes through.
  await review.InsertRescheduleTrack()
  expect([sent('Penalty').length, sent('InsertTrack').length, review.open]).toEqual([2, 0, true])
  await review.InsertRescheduleTrack()
  expect(sent('InsertTrack')).toHaveLength(1)
})

test.each([false, true])(
  'the wallet pays after a payment without a known end only when the traveller is sure, who is asked once: %s',
  async (isSure) => {
    const { pay, back, open, choose, sent, shell } = await openReschedule()
    await pay()
    // No result, so the end of the first payment stays unknown and the next attempt has to ask.
    await back()
    const review = await choose(await open('#flights/Reschedule=1'))
    review.payment.ChangePrepaid()
    // Not awaited yet, as it hangs on the question. Just one answer is given, so a second question
    // would keep `decided` from settling.
    const decided = review.InsertRescheduleTrack()
    await until(() => shell.dialogs.questions[0]!.answer(isSure))
    await decided
    // A yes closes the review and sends the confirmation; a no leaves it open with nothing sent.
    expect(review.open).toBe(!isSure)
    expect(sent('Confirmation')).toHaveLength(isSure ? 1 : 0)
  },
)

test.each([
  ['nothing is due', 'NOFEE1', 0, 0],
  ['the wallet pays', 'AB12CD', 4290.5, 8],
])('without a gateway, when %s, the change is confirmed at once', async (_, AirlinePNR, Amount, fields) => {
  const { choose, sent, shell, address } = await openReschedule({ AirlinePNR })
  const review = await choose()
  // An amount of 0 needs no payment mode.
  if (Amount) review.payment.ChangePrepaid()
  // Two calls in a row, like a double tap: `doOnce` must let a single request through.
  void review.InsertRescheduleTrack()
  void review.InsertRescheduleTrack()
  await until(() => shell.dialogs.questions[0]!.answer(true))
  await until(() => expect(address.opened).toEqual(['#home']))
  expect(sent('InsertTrack')).toHaveLength(1)
  const [{ body, header }] = sent('Confirmation') as [ReturnType<typeof sent>[number]]
  // Without a gateway the confirmation runs under the ticket's own process.
  expect(header.ProcessId).toBe('history1')
  expect(body).toMatchObject({ Payment_Mode: 'PrePaid_Money', Amount, PaymentGatewayFee: 0 })
  expect(Object.keys(body.Payment_Gateway ?? {})).toHaveLength(fields)
})

// "NOWEB1" is refused online, so the request goes to the staff. They act on each one, hence the
// warning against sending it twice when the answer is lost.
test('a request to the agency’s staff may have arrived although its answer is lost', async () => {
  const { choose, told } = await openReschedule(
    { AirlinePNR: 'NOWEB1' },
    { 'FlightHistory/AirTicketRescheduleInsertTrack': noAnswer },
  )
  const review = await choose()
  await review.SubmitOfflineReschedule()
  await review.InsertRescheduleTrack()
  expect(told()).toEqual([expect.stringContaining('Please ask us before you send it again.')])
})

test('a ticket that cannot be changed online goes to the agency’s staff', async () => {
  const { choose, sent, shell, address } = await openReschedule({ AirlinePNR: 'NOWEB1' })
  const review = await choose()
  // The review is open without a price: this is the state that offers the offline way.
  expect(review.penalty).toBeNull()
  await review.SubmitOfflineReschedule()
  review.RescheduleReason = 'After six'
  void review.InsertRescheduleTrack()
  // The notice that the request was received has to be acknowledged before the client goes home.
  await until(() => shell.dialogs.questions[0]!.answer(true))
  await until(() => expect(address.opened).toEqual(['#home']))
  const forced = sent('Penalty').map(
    ({ body }) => body.lobjAirTicketRescheduleGetPenalty.ForceOfflineReschedule,
  )
  // The first request asks for an instant change, the second forces the offline one.
  expect(forced).toEqual([false, true])
  // An offline request has `PaymentMode` 1 as well, although nothing is paid.
  expect(sent('InsertTrack')[0]!.body.lobjAirTicketInsertRescheduleTrackRequest).toMatchObject({
    RescheduleRemarks: 'After six',
    PaymentMode: 1,
  })
  expect(sent('Confirmation')).toEqual([])
})

test.each([
  ['https://app.example/index.html', 'INR'],
  ['https://app.example/index.html?currency=AED', 'AED'],
  ['https://app.example/index.html?lang=EN', 'INR'],
])('%s is shown in %s', async (address, currency) => {
  const { open, shell } = await openReschedule()
  // Set beforehand, so the cases without a `currency` in the address show that the value is left
  // alone.
  shell.root.CountryCurrency = 'INR'
  const screen = await open(`${address}#flights/Reschedule=1`)
  expect(shell.root.CountryCurrency).toBe(currency)
  expect(screen.results.run).not.toBeNull()
})

test('a change is paid in the currency of its ticket, whatever country is selected', async () => {
  const { pay, shell } = await openReschedule()
  // Changed after the ticket was opened and before it is paid, so the order would show it if the
  // selected country had a say.
  Object.assign(shell.root, { SelectedCountry: 'SG', CountryCurrency: 'SGD' })
  await pay()
  expect(openOrders(shell)[0]!.base).toMatchObject({ CurrencyCode: 'INR', CountryCode: 'IN' })
})
