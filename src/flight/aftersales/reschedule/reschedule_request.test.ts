/*
 * Drives the change of a booked ticket through its screens: the ticks in the history, the search,
 * the choice of a flight, the review of its cost, and the payment with its confirmation. The
 * helper changeTicket opens a booking with everybody and the given parts ticked, and its choose
 * goes on to the open review, so a test starts from whichever stage it needs. The outcome is read
 * from three places: the requests sent, the addresses opened, and the dialogs shown. The order of
 * calls matters, since a RescheduleCtrl is started only after SubmitTicketReschedule has found
 * flights. The table at the end needs no client and calls rescheduleFault on hand-made parts and
 * passengers.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { noAnswer } from '../../../../standin/answers'
import { endPayment, payElsewhere } from '../../../../standin/payment/payment_fixture'
import { agent, testClient, traveller, until, type TestClientOptions } from '../../../../standin/test_client'
import type { BookedFlight } from '../../../../standin/flight/booked_flight'
import { everythingOf, markParts } from '../../../../standin/flight/part_states'
import { TravelController } from '../../history/TravelController'
import { openOrders } from '@/payment/find_orders'
import { idOf } from '@/payment/orders'
import { serverDate } from '@/shell/dates'
import { unansweredChanges } from './reschedule_payment'
import { readReschedule } from './reschedule_record'
import { RescheduleCtrl } from './RescheduleCtrl'
import { rescheduleFault, type MovingPart } from './RescheduleRequest'
import type { TicketTraveller } from '../ticket_selection'

// The void keeps the result of stubGlobal from the hook, because vitest would run a returned
// function as a cleanup.
beforeEach(() => void vi.stubGlobal('scrollTo', () => {}))

/** A booking of the list with its reschedule open, everybody and the given parts ticked with their new days. */
async function changeTicket(
  reference: string,
  days: (string | undefined)[],
  options: TestClientOptions = {},
) {
  // The options are spread last, so a test that passes signedIn: agent replaces the traveller.
  const client = testClient({ signedIn: traveller, ...options })
  const screen = new TravelController(client.shell)
  await screen.start()
  await screen.OpenTicket(reference)
  const { reschedule } = screen
  // Both assertions rely on OpenTicket having been awaited: it is the ticket opened there that is
  // handed on.
  reschedule.openFor(screen.TicketData!, screen.selected!)
  for (const passenger of reschedule.passengers) passenger.Selected = true
  // Days go to parts by position. [undefined, '25/02/2027'] leaves the first part unticked with an
  // empty date and ticks the second; a part beyond the end of the list is left unticked too.
  reschedule.parts.forEach((part, index) =>
    Object.assign(part, { Selected: Boolean(days[index]), RescheduleDate: days[index] ?? '' }),
  )
  /** Finds flights and takes the first, up to the review of what that costs. */
  const choose = async () => {
    // Each call searches again and starts a controller of its own, so a test may choose twice on
    // one client, for two passengers or for two tabs.
    await reschedule.SubmitTicketReschedule()
    const opened = new RescheduleCtrl(client.shell)
    await opened.start()
    const { results, review, confirmation } = opened
    // The selection is not awaited. The open review is the signal to go on, and until repeats the
    // check until it holds.
    void results.picker.SelectFlight(results.run!.onward[0]!)
    await until(() => expect(review!.open).toBe(true))
    return { review: review!, payment: review!.payment, confirmation }
  }
  return { ...client, screen, reschedule, choose }
}

// The last two columns are the stored BookingType and the route of the first flight of each trip.
// DEMO14 with both days ticked gives a single trip, 'DEL GOI', because a special round trip holds
// its way back in the same flight. With the return alone ticked it becomes ONE_WAY, 'GOI DEL'.
test.each([
  ['DEMO16', ['05/02/2027'], undefined, ['MAA DEL']],
  ['DEMO14', ['20/02/2027', '25/02/2027'], 'SPECIALROUNDTRIP', ['DEL GOI']],
  ['DEMO14', [undefined, '25/02/2027'], 'ONE_WAY', ['GOI DEL']],
])('%s moved to %s finds flights for what was ticked', async (reference, days, type, routes) => {
  const { reschedule, local, address } = await changeTicket(reference, days)
  await reschedule.SubmitTicketReschedule()
  const found = await readReschedule(local)
  expect(found).toMatchObject({ RefNo: reference, InstaReschedule: true })
  expect(found!.BookingType).toBe(type)
  expect(found!.TripDetails.map(({ Flights }) => `${Flights[0]!.Origin} ${Flights[0]!.Destination}`)).toEqual(
    routes,
  )
  expect(address.opened).toEqual(['#flights/Reschedule=1'])
})

test('what the airline refuses online goes to the staff with the same ticks', async () => {
  const { reschedule, sent } = await changeTicket('DEMO18', ['13/02/2027'])
  await reschedule.SubmitTicketReschedule()
  expect(reschedule.ShowOfflineResBtn).toBe(true)
  // The refusal has set ShowOfflineResBtn, so the same call now sends InstaReschedule false. The
  // details must equal those of the first request, which shows that the refusal has not cleared
  // the ticks.
  await reschedule.SubmitTicketReschedule()
  const requests = sent('FlightHistory/AirTicketRescheduleSearch').map((body) => body.lobjAirTicketReschedule)
  expect(requests.map(({ InstaReschedule }) => InstaReschedule)).toEqual([true, false])
  expect(requests[1].AirTicketRescheduleDetails).toEqual(requests[0].AirTicketRescheduleDetails)
})

test('a consent to split the booking holds for one request', async () => {
  const { reschedule, shell, sent } = await changeTicket('DEMO18', ['14/02/2027'])
  for (let round = 0; round < 2; round++) {
    const submitted = reschedule.SubmitTicketReschedule()
    // The submission cannot be awaited yet, since it waits for the answer itself. Each turn of the
    // loop gives way to other tasks until the question is there.
    while (!shell.dialogs.questions.length) await new Promise((resolve) => setTimeout(resolve))
    shell.dialogs.questions[0]!.answer(true)
    await submitted
  }
  const requests = sent('FlightHistory/AirTicketRescheduleSearch')
  // Each round asks without consent first and repeats the request with it once the question is
  // answered. The third value would be true if the consent of the first round were kept.
  expect(requests.map((body) => body.lobjAirTicketReschedule.OkToReschedule)).toEqual([
    false,
    true,
    false,
    true,
  ])
})

// The last column is how often the confirmation is sent in all: once where the first one reached
// the agency, twice where it was cut off and had to be repeated.
test.each([
  ['was heard', 'DEMO28', '15/02/2027', 1],
  ['never arrived', 'DEMO28', '16/02/2027', 2],
  ['gave one of three a booking of their own', 'DEMO26', '15/01/2027', 1],
])('a change paid from the wallet whose order %s is found again, and paid once', async (...row) => {
  const [, reference, day, times] = row
  // Only the row whose day starts with 16 loses its confirmation; in the others the call goes
  // through to the usual answer.
  let isCutOff = day.startsWith('16')
  const client = await changeTicket(reference, [day], {
    signedIn: agent,
    actions: {
      'FlightHistory/AirTicketRescheduleConfirmation': (call, usual) => (isCutOff ? noAnswer() : usual(call)),
    },
  })
  const { reschedule, shell, address, agency, sent, choose } = client
  const balance = () => agency.world.balance(agent.user.RetailerId!)
  const before = balance()
  /** The client restarts where it was led last. */
  const open = async () => {
    const screen = new RescheduleCtrl(shell)
    await screen.start()
    return screen
  }
  // Only place 0 gives true here, so the first passenger moves alone and the others stay.
  reschedule.passengers.forEach((passenger, place) => (passenger.Selected = !place))
  const { review, payment, confirmation } = await choose()
  payment.ChangePrepaid()
  await review.InsertRescheduleTrack()
  expect(confirmation.order.state).toBe('unanswered')
  // From here on confirmations get through again, so the second attempt of the cut-off row can
  // succeed.
  isCutOff = false

  // Loaded again, and asked for once more from the ticket.
  await open()
  const path = `#flights/Reschedule=2&refno=${idOf(openOrders(shell)[0]!)}`
  expect(address.opened.at(-1)).toBe(path)
  // Opening the reschedule of this ticket again must lead to the change that is still unanswered,
  // not to a fresh choice that could be paid a second time.
  reschedule.openFor(reschedule.record, reschedule.pnr)
  expect(address.opened.at(-1)).toBe(path)
  const again = (await open()).confirmation
  // The process number has survived the restart, and the count that follows shows that merely
  // opening the screen sends no further confirmation.
  expect([again.order.state, again.ProcessNo]).toEqual(['unanswered', 'RS1001'])
  expect(sent('FlightHistory/AirTicketRescheduleConfirmation')).toHaveLength(1)
  vi.setSystemTime(Date.now() + 5 * 60_000)
  void again.order.confirm()
  await until(() => shell.dialogs.questions[0]!.answer(true))
  expect(sent('FlightHistory/AirTicketRescheduleConfirmation')).toHaveLength(times)
  // The balance has gone down by 4290.5 once. A change paid twice would have taken 8581.
  expect(balance()).toBeCloseTo(before - 4290.5)
  const departures = agency.world.bookings
    .ofOwner('flight', { retailer: agent.user.RetailerId })
    .flatMap(({ booked }) => booked.flights.map(({ TravelDate }) => TravelDate))
  // Counts the flights on the new day over all flight bookings of the agent, so a passenger who
  // was split off into a booking of their own is found as well, and a change made twice would show
  // as 2.
  expect(departures.filter((date) => date === serverDate(day))).toHaveLength(1)
  expect(unansweredChanges(client.shell)).toEqual([])
})

test('a change that was never made is not taken for that of a namesake', async () => {
  let isCutOff = false
  const client = await changeTicket('DEMO26', ['05/02/2027'], {
    signedIn: agent,
    actions: {
      'FlightHistory/AirTicketRescheduleConfirmation': (call, usual) => (isCutOff ? noAnswer() : usual(call)),
    },
  })
  const { reschedule, shell, sent } = client
  const [first, second] = reschedule.passengers
  // With equal names, the change made for the first passenger looks like an answer to the second
  // one's order if only names are compared.
  second!.PassengerName = first!.PassengerName
  const move = async (mover: TicketTraveller) => {
    reschedule.passengers.forEach((one) => (one.Selected = one === mover))
    const { review, payment, confirmation } = await client.choose()
    payment.ChangePrepaid()
    // Not awaited, because the caller still has to answer the question that the first payment
    // raises.
    void review.InsertRescheduleTrack()
    return confirmation
  }
  await move(first!)
  await until(() => shell.dialogs.questions[0]!.answer(true))
  // Set after the first change has been confirmed, so only the second one is lost.
  isCutOff = true
  const { order } = await move(second!)
  await until(() => expect(order.state).toBe('unanswered'))
  vi.setSystemTime(Date.now() + 5 * 60_000)
  await order.confirm()
  // Two confirmations were sent, one for each passenger. Asking again neither takes the first
  // passenger's change for the missing one nor sends a third request.
  expect([order.state, sent('FlightHistory/AirTicketRescheduleConfirmation').length]).toEqual([
    'unanswered',
    2,
  ])
})

test('one ticket of a round trip is not moved past the other, as long as that is flown', async () => {
  const { reschedule, shell, address } = await changeTicket('DEMO16', ['20/02/2027'])
  await reschedule.SubmitTicketReschedule()
  // The 20th lies past the other ticket's flight on the 7th, so the request stops at a notice.
  expect(shell.dialogs.notices).toMatchObject([
    { text: 'You also fly on Sun, 07 Feb 2027. Choose a day that fits, or change that flight first.' },
  ])
  // Once everybody's ticket on the other PNR is cancelled, that flight no longer limits the day.
  // The same submission then passes, and the single address opened shows that the first attempt
  // led nowhere.
  for (const passenger of reschedule.record.AirPNRDetails[1]!.PAXTicketDetails)
    passenger.TicketStatus = 'Cancelled'
  await reschedule.SubmitTicketReschedule()
  expect(address.opened).toEqual(['#flights/Reschedule=1'])
})

test('a new flight that lands after the next one has left is not taken', async () => {
  const { reschedule, shell, sent } = await changeTicket('DEMO14', ['15/02/2027'])
  await reschedule.SubmitTicketReschedule()
  const screen = new RescheduleCtrl(shell)
  await screen.start()
  const { results } = screen
  void results.picker.SelectFlight(results.run!.onward[0]!)
  // The new flight clashes with the one that stays, which is found as soon as it is selected. No
  // penalty is asked for, so the review is never reached.
  await until(() => expect(shell.dialogs.messages).toHaveLength(1))
  expect(shell.dialogs.messages[0]!.text).toMatch(/^One of your flights departs before the arrival/)
  expect(sent('FlightHistory/AirTicketReschedulePenalty')).toEqual([])
})

test('whoever of a booking moves next pays for that, also after a checkout that was closed', async () => {
  const client = await changeTicket('DEMO26', ['05/02/2027'], { signedIn: agent })
  const { screen, reschedule, shell, phone, sent, choose, agency } = client
  const amount = () => agency.world.bookings.find('DEMO26', 'flight')!.amount
  const before = amount()
  for (const mover of [0, 1]) {
    reschedule.passengers.forEach((passenger, place) => (passenger.Selected = place === mover))
    const { review, payment } = await choose()
    // Only the first mover begins with a UPI checkout and closes it. The same review is then paid
    // from the prepaid balance, which must work without choosing the flight again.
    if (!mover) {
      await payment.ChangePGMode(payment.AvailablePGMode.find(({ PaymentType }) => PaymentType === 'UPI')!)
      const closed = review.InsertRescheduleTrack()
      await until(() => phone.checkouts[0]!.answer({ paid: false, description: 'Closed' }))
      await until(() => shell.dialogs.messages[0]!.close())
      await closed
    }
    payment.ChangePrepaid()
    void review.InsertRescheduleTrack()
    await until(() => shell.dialogs.questions[0]!.answer(true))
    // One confirmation for each mover so far: the closed checkout has sent none.
    expect(sent('FlightHistory/AirTicketRescheduleConfirmation')).toHaveLength(mover + 1)
  }
  // Whoever stays has paid no more.
  expect(amount()).toBe(before)
  await screen.GetHistory()
  const listed = screen.TicketHistory.value!.filter(({ Refno }) => /^BV|DEMO26/.test(Refno))
  // The moved passengers may be listed under references of their own, so the entries are added up:
  // the old amount plus two changes at 4290.5, which is 8581 more.
  expect(listed.reduce((sum, entry) => sum + entry.amount!, 0)).toBeCloseTo(before + 2 * 4290.5)
})

test.each<[string, (booked: BookedFlight) => void]>([
  ['cancelled', (booked) => markParts(booked, everythingOf(booked), 'Cancelled')],
  ['moved', ({ flights }) => (flights[0]!.Segments[0]!.Departure_DateTime = '03/01/2027 06:00')],
])('no change is paid for a ticket that was %s meanwhile', async (_, change) => {
  const client = await changeTicket('DEMO28', ['20/02/2027'], { signedIn: agent })
  const { shell, agency, sent, address } = client
  const { review, payment } = await client.choose()
  payment.ChangePrepaid()
  // The booking changes at the agency after the review has opened, so only a check made at the
  // moment of paying can notice it.
  change(agency.world.bookings.find('DEMO28', 'flight')!.booked)
  const decided = review.InsertRescheduleTrack()
  await until(() => shell.dialogs.messages[0]!.close())
  await decided
  expect(address.opened.at(-1)).toBe('#History?ticket=DEMO28')
  // No track was inserted, so the attempt ended before any payment, and the traveller was led to
  // the ticket in the history instead.
  expect(sent('FlightHistory/AirTicketRescheduleInsertTrack')).toEqual([])
})

test('one tab at a time moves a ticket, whichever flights it has chosen', async () => {
  const client = await changeTicket('DEMO28', ['20/02/2027'], { signedIn: agent })
  const { platform } = client.shell
  // Both choices are complete before either is paid, as with two tabs open on the same ticket.
  const [first, second] = [await client.choose(), await client.choose()]
  for (const { payment } of [first, second]) payment.ChangePrepaid()
  const held: string[] = []
  // Notes the name of each lock that the first payment takes and lets its action run.
  platform.alone = (name, action) => (held.push(name), action())
  void first.review.InsertRescheduleTrack()
  // Refuses exactly the names noted before, as if the first tab still held them. The second
  // payment is turned away only if its lock has the same name, so the name must not depend on the
  // flights chosen.
  platform.alone = async (name, action, otherwise) => (held.includes(name) ? otherwise() : action())
  await second.review.InsertRescheduleTrack()
  expect(client.told()).toEqual([expect.stringMatching(/paid in another window/)])
  await until(() => expect(first.confirmation.order.state).toBe('confirmed'))
  expect(client.sent('FlightHistory/AirTicketRescheduleInsertTrack')).toHaveLength(1)
})

// Each row gives the address shown last and what happens between the failed payment and the retry.
test.each<[string, string, (client: Awaited<ReturnType<typeof changeTicket>>) => void]>([
  [
    'was cancelled',
    '#History?ticket=DEMO18',
    ({ shell, agency }) => {
      const { booked } = agency.world.bookings.find('DEMO18', 'flight')!
      markParts(booked, everythingOf(booked), 'Cancelled')
      void until(() => shell.dialogs.messages[0]!.close())
    },
  ],
  ['another tab has paid to move', '#flights/Reschedule=2', ({ shell }) => payElsewhere(shell)],
])('a payment that failed is not tried again for a ticket that %s meanwhile', async (_, shown, change) => {
  const client = await changeTicket('DEMO18', ['20/02/2027'])
  const { shell, phone, address } = client
  const { review, payment } = await client.choose()
  await payment.ChangePGMode(payment.AvailablePGMode.find(({ PaymentTypeCode }) => PaymentTypeCode === 'NB')!)
  void review.InsertRescheduleTrack()
  await until(() => expect(phone.windows).toHaveLength(1))
  await endPayment(client, { Status: 2, StatusDesc: 'FAILED' })
  address.open('#flights/Reschedule=2')
  const back = new RescheduleCtrl(shell)
  await back.start()
  // Happens after the returned screen has started, so the retry has to check the ticket anew and
  // cannot rely on what was loaded.
  change(client)
  await back.confirmation.order.RetryPayment()
  // The count of windows stays at 1: the retry has opened no second payment page.
  expect([phone.windows.length, address.opened.at(-1)]).toEqual([1, shown])
})

/** A flight at noon of the 8th, or of another day on which it stays. */
const part = (RescheduleDate: string, Selected = true, TravelDate = '08/05/2027', Status = 'Live') => {
  const Departure_DateTime = `${serverDate(TravelDate)} 12:00`
  const segments = [{ Segment_Id: 1, Status, Departure_DateTime }]
  // Holds only the fields these cases need, hence the cast. The new day doubles as Flight_Id, so
  // parts without one share an empty id.
  return { Flight_Id: RescheduleDate, segments, TravelDate, Selected, RescheduleDate } as MovingPart
}
const staying = (TravelDate: string, Status?: string) => part('', false, TravelDate, Status)
/**
 * The type serves as the id as well, so two adults in one case have the same PassengerID.
 */
const person = (PaxType: string, Selected = true, Status = 'Live') =>
  ({ PassengerID: PaxType, PaxType, Selected, Status }) as TicketTraveller

// An empty text means that nothing is missing. Days are compared along the journey: 12/05 before a
// flight that stays on 10/05 is refused, while the same day passes, and a cancelled flight does
// not count. A missing second date is called the return date when there are two parts, but not
// when there are three.
test.each([
  [[part('12/05/2027')], [person('Adult')], ''],
  [[part('', false), part('10/05/2027')], [person('Adult')], ''],
  [
    [part('12/05/2027'), part('10/05/2027')],
    [person('Adult')],
    'Selected return reschedule date is lesser than ongoing reschedule date',
  ],
  [[part('')], [person('Adult')], 'Please choose a new travel date before proceeding.'],
  [
    [part('12/05/2027'), part('')],
    [person('Adult')],
    'Please choose a new travel return date before proceeding.',
  ],
  [
    [part('12/05/2027'), staying('13/05/2027'), part('')],
    [person('Adult')],
    'Please choose a new travel date before proceeding.',
  ],
  [
    [part('12/05/2027'), staying('10/05/2027')],
    [person('Adult')],
    'You also fly on Mon, 10 May 2027. Choose a day that fits, or change that flight first.',
  ],
  [[part('10/05/2027'), staying('10/05/2027')], [person('Adult')], ''],
  [[part('12/05/2027'), staying('10/05/2027', 'Cancelled')], [person('Adult')], ''],
  [[part('12/05/2027')], [person('Adult', false)], 'Please Select Segment and Passenger To Reschedule'],
  [
    [part('12/05/2027')],
    [person('Adult'), person('Infant', false)],
    'One infant should be Associated with One Adult',
  ],
  // A cancelled infant needs nobody, and another one may stay with an adult who cannot change.
  [[part('12/05/2027')], [person('Adult'), person('Infant', false, 'Cancelled')], ''],
  [[part('12/05/2027')], [person('Adult'), person('Adult', false, 'Confirmed'), person('Infant', false)], ''],
])('what is missing in a request is said (%#)', (parts, passengers, text) => {
  expect(rescheduleFault(parts, passengers)).toBe(text)
})
